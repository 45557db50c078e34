/** How records name a consultation card: 0 is the platform's. */
export const cardKind = (cardType: number) =>
  cardType === 0
    ? ({ card: 'platform', kind: '平台咨询卡' } as const)
    : ({ card: 'personal', kind: '个人咨询卡' } as const)
