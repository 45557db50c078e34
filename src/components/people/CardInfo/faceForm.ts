import type { BusinessCard } from '@/api/card'
import { isEmail, isMobileNumber } from '@/utils/text/text'

export type CardTextField = 'name' | 'position' | 'workUnit' | 'mobile' | 'email' | 'detailAddress'
interface FaceInput {
  placeholder: string
  max?: number
  digits?: boolean
  isValid?: (text: string) => boolean
}
const INPUTS: Record<CardTextField, FaceInput> = {
  name: { placeholder: '必填姓名', max: 7, isValid: Boolean },
  position: { placeholder: '选填：职业/职位/头衔等' },
  workUnit: { placeholder: '选填：企业或机构单位名称' },
  mobile: { placeholder: '必填手机号', max: 11, digits: true, isValid: isMobileNumber },
  email: { placeholder: '必填电子邮箱', isValid: isEmail },
  detailAddress: { placeholder: '必填选择地址', isValid: Boolean },
}

/**
 * Returns the props of the input for one text on the front of a business card: the text, its placeholder and its limits. `wrong` is true
 * while the text is missing or invalid.
 */
export function getCardTextInput(card: Partial<BusinessCard>, name: CardTextField) {
  const { isValid: isRight, ...input } = INPUTS[name]
  const text = card[name] ?? ''
  return { ...input, text, editable: true, wrong: !!isRight && !isRight(text) }
}

/** Returns all fields that can be edited on the front of a business card, including the user's changes. */
export function getEditableCardFields(card: Partial<BusinessCard>, changed: Partial<BusinessCard>) {
  const { headImg, name, position, workUnit, mobile, email, detailAddress, longitude, latitude } = card
  const texts = { headImg, name, position, workUnit, mobile, email, detailAddress }
  return {
    ...Object.fromEntries(Object.entries(texts).map(([field, text]) => [field, text ?? ''])),
    longitude: longitude ?? 0,
    latitude: latitude ?? 0,
    ...changed,
  } as Partial<BusinessCard>
}
