import { ago } from '../clock'
import type { Service } from './catalogue'
import { createService, createSampleProduct } from './productSamples'

/** The names of further sample products of the lawyers' shop, in addition to the products in `catalogue.ts`. */
const lawProducts =
  '律师函起草与发送 买卖合同起草 房屋租赁合同审查 劳动合同范本定制 保密协议起草 竞业限制协议审查 员工手册合规审查 公司章程起草 股东协议审查 投资协议审查 商标侵权维权 著作权登记代办 应收账款催收 离职补偿协商 工伤赔偿咨询 交通事故赔偿 婚前财产协议 遗嘱起草见证 民间借贷诉讼 消费维权投诉 仲裁答辩状代写 企业法律顾问（按月） 隐私政策起草 用户协议起草 加盟合同审查 采购合同审查'
const otherShops: [storeId: number, city: string, category: string, cover: string, names: string][] = [
  [302, '上海市', '财税', 'chart', '公司注册代办 增值税申报 个税汇算辅导 高新企业认定 财务制度搭建 发票合规检查'],
  [303, '杭州市', '影像', 'film', '会议全程跟拍 形象照拍摄 菜品摄影 短视频剪辑（十条） 航拍素材拍摄'],
  [304, '深圳市', '设计', 'poster', '宣传册设计 展架设计 名片设计 插画定制 表情包设计 菜单设计'],
  [305, '南京市', '教育', 'contract', '述职报告修改 演讲稿撰写 简历精修 作文陪练（八次）'],
]
const colours = ['blue', 'teal', 'sand', 'violet', 'ink']
/** The user id of a member of the lawyers' shop. He has published some of its products, and does the work for some. */
export const PRODUCT_EXECUTOR_ID = 1303

export function createFurtherSampleServices(): Service[] {
  const all = [[301, '杭州市', '法律', 'contract', lawProducts] as const, ...otherShops].flatMap(
    ([storeId, city, category, cover, names]) =>
      names.split(' ').map((name, index) => ({ storeId, city, category, cover, name, indexInShop: index })),
  )
  return all.map(({ storeId, city, category, cover, name, indexInShop }, index) => {
    const price = [99, 168, 260, 399, 680, 1200][(indexInShop * 5 + storeId) % 6]!
    const executorId = storeId === 301 && indexInShop % 6 === 4 ? PRODUCT_EXECUTOR_ID : null
    const productExecutor = { executorId, commissionAmount: null, commissionPercentage: executorId && 10 }
    return createService(
      createSampleProduct(name, `${cover}-${colours[indexInShop % 5]}`, price, { category, city }, { productExecutor }),
      {
        productId: 5101 + index,
        storeId,
        category,
        city,
        sold: indexInShop % 5,
        createTime: ago(234 - index * 5),
        ...(storeId === 301 && indexInShop > 21 && { publisher: PRODUCT_EXECUTOR_ID }),
      },
    )
  })
}
