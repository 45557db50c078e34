/** How records name a consultation card: 0 is the platform's. */
export const cardKind = (cardType: number) =>
  cardType === 0
    ? ({ card: 'platform', kind: '平台咨询卡' } as const)
    : ({ card: 'personal', kind: '个人咨询卡' } as const)

export const useStates: Record<number, string> = { 1: '未消费', 2: '未消费完', 3: '已消费完' }
