import { expect, test } from 'vitest'
import { readSharedCardQuery } from '@/areas/consult/sharedCard/shareOf'
import { normalizeConsultCard } from '@/areas/consult/services/consultCard'

test.each([
  ['the card package', { id: 31, userId: 1004, name: '林知远', surplusTime: 125 }, { hours: 2, minutes: 5 }],
  [
    'the cards for one professional',
    { id: 9, consultCardId: 31, userId: 1002, productUserId: 1004, businessCardName: '林知远', surplusTime: 0 },
    { hours: 0, minutes: 0 },
  ],
  ['a shared card', { id: 31, userId: 1004, userName: '林知远', surplusTime: -5 }, { hours: 0, minutes: 0 }],
])('%s is read with the same fields as the others: id, professional and remaining time', (_, card, time) => {
  expect(normalizeConsultCard(card)).toMatchObject({ id: 31, userId: 1004, name: '林知远', ...time })
})

test.each([
  [{ key: 'k1', cardId: '31', shareFrom: 'app' }],
  [{ scene: 'key%3Dk1%26cardId%3D31' }],
  [{ scene: 'key=k1&cardId=31', key: 'old' }],
])('a shared card is found by its link or by its QR code: %o', query => {
  expect(readSharedCardQuery(query)).toEqual({ key: 'k1', cardId: '31' })
})
