/** The ways to pay for a shop. A bank transfer takes place outside of the app, and the user reports it afterwards. */
export const PayWay = { wechat: 1, transfer: 2 } as const
export type PayWay = (typeof PayWay)[keyof typeof PayWay]
