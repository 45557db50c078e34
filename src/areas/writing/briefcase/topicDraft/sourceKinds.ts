/** What a text may draw on; 0 is everything. */
export const kinds = ['全部', '领导讲话', '党内法规', '规划', '要闻', '法律法规', '工作报告', '重大会议', '政策文件']

/** A tap on one of them: everything and single kinds exclude each other. */
export function toggleKind(chosen: number[], kind: number) {
  if (chosen.includes(kind)) return chosen.filter(other => other !== kind)
  return kind ? [...chosen.filter(Boolean), kind].sort((one, other) => one - other) : [0]
}
/** As the platform reads them. */
export const kindsText = (chosen: number[]) => chosen.filter(Boolean).join(',')
