// The platform's agreements and rules, as web pages
import { createWebPage } from '../writing/officeSite'

/** The first line of each agreement contains the last part of each of its URLs, and its title. Each other line is a clause. */
const agreements = `
# agreement userAgreement 用户服务协议
注册时请使用本人的手机号，并妥善保管密码；账号仅供本人使用。
您发布的内容归您所有，平台只在展示和推荐时使用。请勿发布违法或侵权的内容。
您可以随时在“设置”中注销账号；注销前请先处理完未结束的订单。
# privacy 隐私政策
我们收集手机号用于登录，收集位置用于推荐同城服务；您可以在系统设置中关闭定位。
订单中的姓名、电话和地址，只提供给完成这笔订单的服务商。
您可以查看、更正和删除自己的信息；注销后，除法律要求保留的以外，一律删除。
# potential 会员服务协议
会员自付款之日起生效，期满不自动续费。
使用次数在会员期内有效；次数包长期有效，用完为止。
虚拟服务开通后不支持退款；平台故障造成无法使用的，补足相应时长。
# partnershipAgreement 合伙人协议
合伙人凭专属邀请码推广，被邀请人付款后，佣金计入合伙人账户。
订单在售后期内退款的，对应佣金一并退回。
不得以虚假宣传或强制方式招募；违反的，平台可以终止合作。
# marginAgreement 保证金服务协议
保证金用于保障买家权益，可随时充值，余额在小店资金中查看。
经核实应由店主赔付而未赔付的，平台可以从保证金中先行支付。
关闭小店且没有未结束的订单后，可以申请退回全部余额。
# settleInService serviceSettleInAgreement 服务商入驻协议
入驻需完成实名认证；提供法律、财税等专业服务的，还需上传执业证明。
接单后请在约定时间内交付，变更内容或价格须经买家同意。
货款在买家确认后结算；有争议的部分，待处理完毕后结算。
# particularsRule serviceRules 服务商信息发布或出售管理细则
标题写明服务内容，价格写明包含哪些项目，图片须为本人所有或已获授权。
不得发布无法履行的服务，不得引导买家在平台外付款。
首次违规下架整改，重复违规暂停发布七天。
发布前请核对类目、价格与交付时间；发布后修改价格，只影响新的订单。
涉及资质的服务，证明过期前三十天请更新。
# goodFaithGuarantee 服务商诚信保障服务协议
加入保障的服务商承诺：描述属实、按时交付、不满意可以协商退款。
未履行承诺的，买家可以在交易完成后十五天内申请赔付。
# informationHandleRule 滥发信息处理规则
同一服务重复发布、标题堆砌无关词语、类目错放，均属滥发信息。
发现后先提醒修改；二十四小时内未修改的，予以下架。
# tradeRules 交易规则
买家下单付款后，货款由平台保管；服务完成并确认后，结算给服务商。
付款后服务商未接单的，可以直接取消；已开始服务的，由双方协商退款金额。
交付七天后未确认也未提出异议的，视为确认。
# disputeRules 纠纷处理规则
双方先在订单内协商，协商不成的，任何一方可以申请平台介入。
平台介入后，请在三天内提交聊天记录、文件等证据；逾期按已有证据判断。
# restassured 服务放心购保障计划管理规则
带有“放心购”标记的服务，未按约定交付可以全额退款。
退款申请提交后，服务商应当在四十八小时内答复。
# invitationRules 邀好友开店铺赢现金活动规则
好友通过您的邀请注册并开通小店，您可以获得现金奖励。
同一手机号、同一设备只计算一次；奖励在好友开店后入账。
# redPacket 红包活动规则
红包在下单时抵扣，每笔订单限用一个，不能兑换现金。
订单取消或全额退款后，未过期的红包退回账户。
# envelope 邀好友攒大红包活动规则
每邀请一位新用户，红包增加一份金额，攒够后即可领取。
活动期内有效；通过作弊获得的金额不予发放。
# AIagreement AI创作服务协议
您输入的文字和图片须不侵犯他人权利；生成的内容请自行核实后使用。
每次创作消耗积分，生成失败的，积分自动退回。
# agreement2D 二次元模型AI创作服务协议
该模型生成动漫风格的图片，不得用于仿冒他人作品或角色。
公开发布时，请保留“由AI生成”的标注。
# potentialAI 积分充值协议
积分用于平台内的AI创作和资料下载，充值后立即到账。
积分不能提现或转让；充值成功后不支持退款。
# contract 灵活用工合作协议
您以个人身份承接推广任务，与平台之间不构成劳动关系。
收入按月结算，税款由合作方代为申报缴纳；提现前请核对身份信息。`
  .split('\n# ')
  .slice(1)
  .map(text => text.split('\n'))

/** Returns the web page of an agreement. If no agreement has this address, the page tells the user to open the app on his phone. */
export function createAgreementPage(path: string) {
  const [head, ...clauses] = agreements.find(([head]) => head!.split(' ').includes(path.split('/').pop()!)) ?? []
  const title = head?.split(' ').pop() ?? '请在手机上打开'
  const lines = clauses.map((clause, place) => `<h2>第${'一二三四五'[place]}条</h2><p>${clause}</p>`)
  const end = clauses.length ? '如有疑问，可以在“反馈”中告诉我们。' : '在应用商店搜索“Yondrel”，安装后即可使用。'
  return createWebPage(title, `<main><h1>${title}</h1>${lines.join('')}<p>${end}</p></main>`)
}
