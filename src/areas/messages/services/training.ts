/** An answer of the user's assistant, with the user's rating of it. */
export interface TrainedAnswer {
  id?: string | number
  /** A number for the source of the answer, such as AI or the user's own data. See `SOURCES`. */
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

/** Returns where an answer comes from; '' for messages that can't be used for training, such as those that a person has typed. */
export const answerSourceOf = ({ messageType }: TrainedAnswer) =>
  messageType == null || NOT_TRAINED.includes(Number(messageType)) ? '' : (SOURCES[messageType] ?? '通用知识库')
