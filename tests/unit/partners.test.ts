import { expect, test } from 'vitest'
import { districtChoiceOf, WHOLE_CITY } from '@/areas/partners/components/CitySlots/citySlot'
import { createEmptyRealNameForm, findRealNameFormProblem } from '@/areas/partners/services/realName'
import { formatCommissionRate, partnerRoles } from '@/areas/partners/services/rights'

test('the form for a partner’s identity reports its problems from top to bottom', () => {
  const right = {
    ...createEmptyRealNameForm(),
    userName: '古丽·阿依',
    idCardNumber: '33010619900618002x',
    mobileNumber: '13800000001',
    emailAddress: 'a.b@c-d.com',
  }
  const table: [change: object, verified: boolean, text?: string][] = [
    [{}, false],
    [{ userName: '' }, false, '请输入姓名'],
    [{ userName: '李' }, false, '请输入正确的姓名'],
    [{ userName: 'Anna' }, false, '请输入正确的姓名'],
    [{ userName: 'Anna', idCardNumber: '' }, true],
    [{ idCardNumber: '' }, false, '请输入身份证号码'],
    [{ idCardNumber: '3301061990061800' }, false, '请输入正确的身份证号码'],
    [{ idCardNumber: '330106900618002' }, false],
    [{ mobileNumber: '' }, true, '请输入手机号'],
    [{ mobileNumber: '12800000001' }, true, '请输入正确的手机号码'],
    [{ emailAddress: '' }, true, '请输入邮箱'],
    [{ emailAddress: 'a@b' }, true, '请输入正确的邮箱地址'],
  ]
  for (const [change, verified, text] of table)
    expect(findRealNameFormProblem({ ...right, ...change }, verified)?.text, JSON.stringify(change)).toBe(text)
})

test('each role in the partner programme has its own rate for the same right', () => {
  const config = { acommission1: 1, acommission2: 2, acommission3: '3', acommission4: 0 }
  const shown = ([1, 2, 3] as const).map(standing =>
    partnerRoles[standing].rights.map(({ rate }) => formatCommissionRate(config, rate)),
  )
  expect(shown).toEqual([
    ['2%', '1%', '', '3%'],
    ['2%', '1%', '', '3%'],
    ['1%', '2%', '3%'],
  ])
})

test('the name of a partner city contains only the levels that were chosen', () => {
  const [province, city, district] = [
    { name: '浙江省', code: '33' },
    { name: '杭州市', code: '3301' },
    { name: '西湖区', code: '330106' },
  ]
  expect(districtChoiceOf([province, city, district])).toEqual({
    text: '浙江省-杭州市-西湖区',
    value: '33-3301-330106',
  })
  expect(districtChoiceOf([province, city, WHOLE_CITY])).toEqual({ text: '浙江省-杭州市', value: '33-3301' })
  expect(districtChoiceOf([province, null, undefined])).toEqual({ text: '浙江省', value: '33' })
})
