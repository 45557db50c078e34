import { CardType } from '@/api/consult'

/** How records name a consultation card, by its `CardType`. */
export const cardKind = (cardType: number) =>
  cardType === CardType.platform
    ? ({ card: 'platform', kind: '平台咨询卡' } as const)
    : ({ card: 'personal', kind: '个人咨询卡' } as const)

/** The status of a call that nobody has answered. */
const MISSED = -1
/** The head of a call's record. */
export const callHead = ({ cardType, status }: { cardType: number; status: number }) => ({
  ...cardKind(cardType),
  ...(status === MISSED
    ? ({ state: '咨询未接听', tone: 'missed' } as const)
    : ({ state: '咨询完成', tone: 'done' } as const)),
})
