/** Shortens a large number for the screen: 14500 becomes "1.5w". */
export function shortenNumber(total = 0) {
  const steps: [number, string][] = [
    [100000000, '亿'],
    [10000, 'w'],
  ]
  const step = steps.find(([size]) => total > size)
  return step ? `${(Math.round((total / step[0]) * 10) / 10).toFixed(1)}${step[1]}` : String(total)
}
