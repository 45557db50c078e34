/** An assistant's answer as its owner judges it. */
export interface TrainedAnswer {
  id?: string | number
  /** Where it comes from. */
  messageType?: string | number
  trainType?: string | number
  trainText?: string
}

const SOURCES: Record<string, string> = {
  3: 'AI',
  11: '个人QA',
  12: '个人知识库',
  13: '个人信息库',
  21: '通用QA',
}
const NOT_TRAINED = [0, 1, 2, 4, 5, 14]

/** Where an answer comes from; nothing for those that cannot be trained, such as what a person has typed. */
export const sourceOf = ({ messageType }: TrainedAnswer) =>
  messageType == null || NOT_TRAINED.includes(Number(messageType)) ? '' : (SOURCES[messageType] ?? '通用知识库')
