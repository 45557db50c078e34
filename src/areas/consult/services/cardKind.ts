import { ConsultCardType } from '@/api/consult'

/** The name and style of a consultation card in lists of records, by its `ConsultCardType`. */
export const describeConsultCardType = (cardType: number) =>
  cardType === ConsultCardType.platform
    ? ({ card: 'platform', kind: '平台咨询卡' } as const)
    : ({ card: 'personal', kind: '个人咨询卡' } as const)

/** The status of a phone call that wasn't answered. */
const MISSED = -1
/** Returns the kind of consultation card and the state that stand at the top of a phone call's record. */
export const getCallRecordHeader = ({ cardType, status }: { cardType: number; status: number }) => ({
  ...describeConsultCardType(cardType),
  ...(status === MISSED
    ? ({ state: '咨询未接听', tone: 'missed' } as const)
    : ({ state: '咨询完成', tone: 'done' } as const)),
})
