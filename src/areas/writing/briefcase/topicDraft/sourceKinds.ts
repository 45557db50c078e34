/** The kinds of sources on which a text can be based. The index 0 means all kinds. */
export const sourceKinds = [
  '全部',
  '领导讲话',
  '党内法规',
  '规划',
  '要闻',
  '法律法规',
  '工作报告',
  '重大会议',
  '政策文件',
]

/** Returns the chosen kinds of sources after a tap on one of them. 全部 and the single kinds exclude each other. */
export function toggleSourceKind(chosen: number[], kind: number) {
  if (chosen.includes(kind)) return chosen.filter(other => other !== kind)
  return kind ? [...chosen.filter(Boolean), kind].sort((one, other) => one - other) : [0]
}
/** Returns the chosen kinds of sources as the platform expects them. */
export const toSourceKindsText = (chosen: number[]) => chosen.filter(Boolean).join(',')
