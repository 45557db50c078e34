/** How the user pays for his shop's edition. A bank transfer takes place outside of the app, and he reports it afterwards. */
export const PayWay = { wechat: 1, transfer: 2 } as const
export type PayWay = (typeof PayWay)[keyof typeof PayWay]
