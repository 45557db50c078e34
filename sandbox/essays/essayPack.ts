// The pack of credits for essays that AI writes. The buyer also gets books, by e-mail or by post.
import { queryShenLunProduct } from '@/api/essays/essay'
import type { PackSpecification } from '@/api/shopping/platformOrder'
import { answer } from '../answers'
import { offerPacks } from '../orders/platformOrder'
import { addPrepaidAiTexts, toolUses } from '../writing/toolUses'
import { dictionaryItemsByType } from '../funds/wallet'

const packs: PackSpecification[] = [
  { id: 9601, name: '初级包', price: 39.9, originalPrice: 99, quantity: 10 },
  { id: 9602, name: '中级包', price: 99, originalPrice: 299, quantity: 30 },
  { id: 9603, name: '高级包', price: 298, originalPrice: 998, quantity: 100 },
]
offerPacks('申论批改', packs, ({ quantity }, userId, times) => {
  addPrepaidAiTexts(0, userId, quantity! * times)
  toolUses.buyers.push(userId)
})
answer(queryShenLunProduct, () => [{ id: 96, productSpecifications: packs }])
dictionaryItemsByType.SHEN_LUN_CONFIG = [
  { text: 'entity_book_open', values: '1' },
  { text: 'entity_book_tips', values: '付款后3个工作日内寄出' },
]
