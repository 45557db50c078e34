import { describe, expect, it, vi } from 'vitest'
import { getLocation } from '@/utils/phone/location'

const phone = vi.hoisted(() => ({ isIos: false, message: '' }))
vi.mock('@/platform/system', () => ({ isIos: () => phone.isIos }))
vi.mock('@/platform/permissions', () => ({ requestPermission: () => Promise.resolve(true) }))
vi.mock('@/platform/plugins', () => ({ callIosPlugin: () => Promise.resolve({ value: '1' }) }))
vi.mock('@/platform/location', () => ({
  getPhonePosition: () => Promise.reject(new Error(`getLocation:fail getLocation:fail ${phone.message}`)),
}))

describe('when the phone can’t find its position, the user reads why', () => {
  it.each([
    [false, '[geolocation:12]缺少定位权限', '未打开手机定位服务'],
    [false, '获取定位权限失败', '未允许使用定位'],
    [true, '未开启位置服务', '未打开手机定位服务'],
    [true, '权限验证失败', '未允许使用定位'],
    [true, '不能获取到位置', '定位失败'],
  ])('iPhone: %s, %s', async (isIos, message, reason) => {
    Object.assign(phone, { isIos, message })
    await expect(getLocation()).rejects.toThrow(reason)
  })
})
