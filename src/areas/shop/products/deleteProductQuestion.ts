import type { Question } from '@/utils/pages/confirm'

export const DELETE_PRODUCT_QUESTION: Question = {
  title: '提示',
  message: '确定要删除这个商品吗？',
  cancelTxt: '关闭',
  confirmTxt: '立即删除',
}
