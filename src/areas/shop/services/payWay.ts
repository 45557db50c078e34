/** How a shop's edition is paid; a bank transfer is reported afterwards. */
export const PayWay = { wechat: 1, transfer: 2 } as const
export type PayWay = (typeof PayWay)[keyof typeof PayWay]
