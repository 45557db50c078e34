/** Returns a duration as text: "0分05秒" for 5 seconds. */
export const formatDuration = (seconds: number) =>
  `${Math.floor(seconds / 60)}分${String(seconds % 60).padStart(2, '0')}秒`
