const LEVELS: [below: number, name: string][] = [
  [100, '信用一般'],
  [151, '信用良好'],
  [201, '信用优秀'],
  [Infinity, '信用极好'],
]
/** Returns the name of the level that a credit score belongs to. */
export const creditLevelOf = (rank: number) => LEVELS.find(([below]) => rank < below)![1]

export const SCORE_RULES = [
  '每个用户基础分：100；',
  '缴纳保证金增加：整个店下的成员全部增加40分；',
  '个人实名认证：40分；',
  '企业实名认证：整个店下的成员全部增加20分；',
  '身份特征；',
  '订单成交失败率,失败率越低得分越高;',
  '服务商品好评率,好评越高得分越高;',
  '纠纷/投诉率,投诉率越低得分越高;',
  '服务的顾客数量,顾客数量越多得分越高；',
  '3日发货率,3日内发货率越高得分越高；',
]
