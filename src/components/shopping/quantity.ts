/** Corrects the number of pieces that the buyer has typed to one that he can buy. `reason` tells him why the number was changed. */
export function correctQuantity(typed: number | string, stock: number) {
  const quantity = Math.floor(Number(typed) || 0)
  if (quantity < 1) return { quantity: 1, reason: '购买数量最少为1' }
  if (quantity > stock) return { quantity: Math.max(stock, 1), reason: '购买数量不能大于库存' }
  return { quantity, reason: quantity === Number(typed) ? '' : '购买数量只能是整数' }
}
