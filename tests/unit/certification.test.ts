import { expect, test } from 'vitest'
import { toRegionFields } from '@/areas/account/addresses/useAddressForm'
import { useCertification } from '@/services/shops/certification'
import { findIdNumberFault } from '@/utils/text/idNumber'
import { phone } from './uni'

test.each([
  ['11010519491231002X', ''],
  ['11010519491231002x', ''],
  ['110105194912310021', '您输入的身份证号有误'],
  ['10010519491231002X', '您的身份证地区不正确'],
  ['110105200002290018', '您输入的身份证号有误'], // 2000 was a leap year, so the date exists, and only the check digit is wrong
  ['110105200102290018', '身份证上的出生日期不正确'],
  ['1101051949123100', '您输入的身份证长度或格式错误'],
  ['110105X9491231002X', '您输入的身份证长度或格式错误'],
  ['110105491231002', ''],
])('checking the ID number %s reports "%s"', (number, fault) => expect(findIdNumberFault(number)).toBe(fault))

test('when a new region has no county or street, those of the previous region are removed', () => {
  expect(toRegionFields([{ code: '33', name: '浙江省' }, { code: '3301', name: '杭州市' }, null])).toMatchObject({
    addressCity: '杭州市',
    addressCounty: '',
    addressStreet: '',
    addressStreetId: '',
  })
})

test('a certified owner may buy a shop although his certification could not be loaded at first', async () => {
  const { load, mayBuy } = useCertification('open')
  phone.answer = () => ({ errMsg: 'request:fail' })
  await load()
  expect(await mayBuy(4)).toBe(false)
  expect([phone.toasts, phone.modals]).toEqual([['网络错误，请稍后重试'], []])

  const certified = { authenticationStatus: 1, enterpriseAuthenticationStatus: 2 }
  phone.answer = () => ({ data: { code: 200, data: certified } })
  expect(await mayBuy(4)).toBe(true)
})
