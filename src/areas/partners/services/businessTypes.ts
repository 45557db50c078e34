import type { FilterField } from '@/components/filters/useFilter'

/** The id of the option 全部, for filters where 0 is the id of another option. */
export const ALL_OPTION_ID = -1
export const convertAllOptionToNull = (id: number) => (id === ALL_OPTION_ID ? null : id)

/** The filter by the kind of business that a commission comes from. */
export const businessFilterField: FilterField = {
  key: 'orderType',
  kind: 'choice',
  always: true,
  label: '业务类型',
  options: [
    { id: ALL_OPTION_ID, value: '全部' },
    { id: 28, value: 'Drelby小店' },
    { id: 30, value: '团队账户' },
    { id: 29, value: '3D小宇宙' },
    { id: 31, value: 'AI助理包' },
    { id: 14, value: '平台VIP' },
    { id: 20, value: '积分充值' },
    { id: 23, value: 'AI申论' },
    { id: 0, value: '专业服务' },
  ],
}
/** `atOnce`: the list is sorted as soon as the user taps, not only when he closes the panel. */
export const sortField = (label: string, atOnce = false): FilterField => ({
  key: 'timeSort',
  kind: atOnce ? 'sort' : 'choice',
  label,
  options: [
    { id: 0, value: '降' },
    { id: 1, value: '升' },
  ],
})
/** The type of product that is selected first when the user comes from the figures of the shops. */
export const SHOP_PRODUCT_TYPE = 3
