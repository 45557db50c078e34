/** How records name a consultation card: 0 is the platform's. */
export const cardKind = (cardType: number) =>
  cardType === 0
    ? ({ card: 'platform', kind: '平台咨询卡' } as const)
    : ({ card: 'personal', kind: '个人咨询卡' } as const)

/** The head of a call's record. */
export const callHead = ({ cardType, status }: { cardType: number; status: number }) => ({
  ...cardKind(cardType),
  ...(status === -1
    ? ({ state: '咨询未接听', tone: 'missed' } as const)
    : ({ state: '咨询完成', tone: 'done' } as const)),
})
