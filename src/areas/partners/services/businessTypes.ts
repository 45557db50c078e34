import type { FilterField } from '@/components/filters/useFilter'

/** No condition, in filters where 0 is one of the choices. */
export const ALL = -1
export const unlessAll = (id: number) => (id === ALL ? null : id)

/** What was sold. */
export const businessField: FilterField = {
  key: 'orderType',
  kind: 'choice',
  always: true,
  label: '业务类型',
  options: [
    { id: ALL, value: '全部' },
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
/** `atOnce`: the list is sorted anew with the tap. */
export const sortField = (label: string, atOnce = false): FilterField => ({
  key: 'timeSort',
  kind: atOnce ? 'sort' : 'choice',
  label,
  options: [
    { id: 0, value: '降' },
    { id: 1, value: '升' },
  ],
})
/** Opened for the shops' part, a ledger asks for this type of product until another one is chosen. */
export const SHOP_PRODUCTS = 3
