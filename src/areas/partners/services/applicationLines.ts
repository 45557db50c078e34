import { AuditResult, type CityApplication } from '@/api/partners/programme'
import { removeMissingLines, type RecordLine } from '@/components/money/recordLine'
import { copyText } from '@/utils/phone/copyText'
import { formatPrice } from '@/utils/text/money'
import { formatRowTime } from '@/utils/text/time'

/** Returns the lines that describe an application for partner cities. Optional facts without a value get no line. */
export function describeCityApplication(row: CityApplication): RecordLine[] {
  const { phoneNumber } = row
  const optionalLine = (label: string, value?: string, ...more: [] | [() => unknown, string]): RecordLine | false =>
    !!value && [label, value, ...more]
  return removeMissingLines(
    ['申请人：', row.realName || row.nickName || ''],
    ['金额：', formatPrice(row.amount)],
    ['支付方式：', row.payTypeName ?? ''],
    ['支付渠道：', row.payChannelName ?? ''],
    optionalLine('银行卡号：', row.cardNumber),
    optionalLine('联系方式：', phoneNumber, () => copyText(phoneNumber!), '复制'),
    ['申请城市：', (row.address ?? []).join('、')],
    ['创建时间：', formatRowTime(row.creteTime)],
    optionalLine('支付时间：', formatRowTime(row.payTime)),
    optionalLine('审核时间：', formatRowTime(row.editTime)),
    row.auditResult === AuditResult.refused && optionalLine('拒绝原因：', row.auditExamine),
  )
}
