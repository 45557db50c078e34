import { showFile } from '@/utils/files/openDocument'

export async function openInvoiceFile(url?: string) {
  if (!url) throw new Error('获取发票失败')
  await showFile(url, '发票')
}
