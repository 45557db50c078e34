import { AuditResult, type CityApplication } from '@/api/partners/programme'
import { recordLines, type RecordLine } from '@/components/money/recordLine'
import { copyText } from '@/utils/phone/copyText'
import { money } from '@/utils/text/text'
import { rowTime } from '@/utils/text/time'

/** The facts of an application for partner cities; what is missing has no line. */
export function applicationLines(row: CityApplication): RecordLine[] {
  const { phoneNumber } = row
  const known = (label: string, value?: string, ...more: [] | [() => unknown, string]): RecordLine | false =>
    !!value && [label, value, ...more]
  return recordLines(
    ['申请人：', row.realName || row.nickName || ''],
    ['金额：', `￥${money(row.amount)}`],
    ['支付方式：', row.payTypeName ?? ''],
    ['支付渠道：', row.payChannelName ?? ''],
    known('银行卡号：', row.cardNumber),
    known('联系方式：', phoneNumber, () => copyText(phoneNumber!), '复制'),
    ['申请城市：', (row.address ?? []).join('、')],
    ['创建时间：', rowTime(row.creteTime)],
    known('支付时间：', rowTime(row.payTime)),
    known('审核时间：', rowTime(row.editTime)),
    row.auditResult === AuditResult.refused && known('拒绝原因：', row.auditExamine),
  )
}
