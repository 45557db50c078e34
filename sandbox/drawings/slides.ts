/** A title page as PPT templates show it; the name's number picks colours and layout. */
export function slide(name: string) {
  const number = Number(/\d+/.exec(name)?.[0] ?? 0)
  const hue = (212 + number * 67) % 360
  const dark = `hsl(${hue} 62% 32%)`
  const pale = `hsl(${hue} 70% 94%)`
  const layouts = [
    `<rect width="640" height="360" fill="${pale}"/><rect width="236" height="360" fill="${dark}"/><circle cx="236" cy="180" r="92" fill="hsl(${hue} 72% 62%)"/>`,
    `<rect width="640" height="360" fill="${dark}"/><path d="M640 60V360H300Z" fill="hsl(${hue} 66% 48%)"/><path d="M640 200V360H460Z" fill="${pale}"/>`,
    `<rect width="640" height="360" fill="${pale}"/><path d="M0 300Q160 220 320 290T640 260V360H0Z" fill="hsl(${hue} 66% 58%)"/><path d="M0 330Q200 270 360 325T640 305V360H0Z" fill="${dark}"/>`,
  ]
  const [x, ink] = [
    [340, dark],
    [48, '#fff'],
    [48, dark],
  ][number % 3]!
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 640 360" width="640" height="360">${layouts[number % 3]}<g font-family="system-ui,sans-serif" fill="${ink}"><text x="${x}" y="150" font-size="50" font-weight="700">工作汇报</text><text x="${x}" y="194" font-size="22" opacity=".75">2026 · 第${(number % 4) + 1}季度</text></g></svg>`
}
