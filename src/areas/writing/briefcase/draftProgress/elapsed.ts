/** Time passed in words: 5 s are "0分05秒". */
export const elapsed = (seconds: number) => `${Math.floor(seconds / 60)}分${String(seconds % 60).padStart(2, '0')}秒`
