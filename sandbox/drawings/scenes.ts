// Paintings and photographs. The words of a text decide which scene is drawn for it, and the number in the file name varies the drawing.
import fs from 'node:fs'
import { circle, createSeededDice, background, boldTextAt, heightFromRatio, path, rect, svg, type Dice } from './svg'

const [WIDTH, HEIGHT] = [600, 800]
const [INK, HAIR, SKIN, GOLD] = ['#2B3A42', '#33262A', '#F9DCC4', '#F2C879']
/**
 * Each picture uses one of these sets of colours. `pale` is for walls, `sky` and `glow` are for the sky, `main` is the strongest colour and
 * `deep` its shadow.
 */
const moods = [
  { pale: '#DDEFE4', sky: '#5DB7A6', glow: '#FFF4D6', main: '#3E8E72', deep: '#2B6D57' },
  { pale: '#FCE5D3', sky: '#F08A6B', glow: '#FFE9C9', main: '#E07A4F', deep: '#B85A34' },
  { pale: '#DFE6FB', sky: '#6FA3E8', glow: '#FDEBD3', main: '#4F6FDB', deep: '#3850AE' },
  { pale: '#F7D9D4', sky: '#8A7BD0', glow: '#FFD9C7', main: '#B8475A', deep: '#8A3046' },
]

const line = (d: string, colour: string, width: number) =>
  path(d, 'none', `stroke="${colour}" stroke-width="${width}" stroke-linecap="round"`)
/** `turn` is the rotation in degrees, around the middle of the oval or around another point. */
const oval = (x: number, y: number, width: number, height: number, fill: string, turn = 0, around = [x, y]) =>
  `<ellipse cx="${x}" cy="${y}" rx="${width}" ry="${height}" fill="${fill}" transform="rotate(${turn} ${around.join(' ')})"/>`
const many = (count: number, draw: (place: number) => string) =>
  Array.from({ length: count }, (_, n) => draw(n)).join('')
/** The outline of hills or waves. It ends at the lower edge of the picture. */
function ridge(dice: Dice, top: number, rise: number, steps = 5) {
  const step = WIDTH / steps
  const heights = Array.from({ length: steps + 1 }, () => top - dice(rise))
  const curve = heights.map((y, n) => `S${(n - 0.5) * step} ${y} ${n * step} ${y}`)
  return `M0 ${heights[0]}${curve.slice(1).join('')}V${HEIGHT}H0Z`
}
/** Several rows of hills. The nearest row is the darkest. */
const hills = (dice: Dice, colour: string, top = 400, rise = 130, count = 3) =>
  many(count, n => path(ridge(dice, top + n * 95, rise - n * 25, 4 + n), colour, `opacity="${0.3 + n * 0.2}"`))
const pine = (x: number, y: number, size: number, fill: string) =>
  path(`M${x} ${y - size}l${size * 0.24} ${size * 0.5}h${-size * 0.48}z`, fill) +
  path(`M${x} ${y - size * 0.75}l${size * 0.33} ${size * 0.65}h${-size * 0.66}z`, fill)
const flower = (x: number, y: number, r: number, fill: string) =>
  many(5, n => oval(x, y - r * 0.62, r * 0.42, r * 0.6, fill, n * 72, [x, y])) + circle(x, y, r * 0.2, '#F6C65B')
const house = (x: number, y: number, wall: string, tiles: string) =>
  rect(x, y, 100, 96, wall) +
  path(`M${x - 22} ${y + 4}q72-38 72-66 0 28 72 66z`, tiles) +
  rect(x + 36, y + 34, 28, 34, '#FFD98A', 4)
const lantern = (x: number, y: number) =>
  line(`M${x} 0V${y + 120}`, GOLD, 5) +
  rect(x - 28, y - 66, 56, 132, GOLD, 4) +
  oval(x, y, 66, 57, '#E5402F') +
  oval(x, y, 34, 57, '#F46A4B')
const lights = ['#FFD27A', '#7CE0F2', '#FF9FCB', 'none']
const twigs = '60 650,150 606,214 530,286 460,284 380,276 300,292 226,360 440,430 380,500 340,566 308,490 436,566 458'
  .split(',')
  .map(place => place.split(' ').map(Number) as [number, number])

const scenes = {
  cat: (dice, { pale }) => {
    const [fur, dark] = [['#E58F4E', '#B9652C'] as const, ['#6C7A8C', '#48546A'] as const][dice(2)]!
    return (
      background('#fff', pale) +
      circle(300, 450, 250, '#fff', 0.5) +
      path(
        'M150 800C140 690 190 590 300 590S460 690 450 800ZM168 420l8-140q6-18 24-4l62 60h76l62-60q18-14 24 4l8 140z',
        fur,
      ) +
      path('M186 352l6-50 40 40zM414 352l-6-50-40 40zM288 498h24l-12 14z', '#F4B6A6') +
      oval(300, 460, 150, 130, fur) +
      line('M300 336v46M262 340l8 36M338 340l-8 36', dark, 12) +
      many(2, n => oval(240 + n * 120, 462, 17, 22, '#2B2B33') + circle(246 + n * 120, 454, 6, '#fff')) +
      line('M300 512q-4 22-28 20M300 512q4 22 28 20M150 490l-50-8M150 510l-48 8M450 490l50-8M450 510l48 8', dark, 5) +
      path('M222 596q78 44 156 0l-4 26q-74 38-148 0z', '#326AFB') +
      circle(300, 642, 16, '#F6C65B')
    )
  },
  dance: (_, { main }) =>
    background('#F3D9A8', '#D8965A') +
    circle(300, 330, 190, '#FBEBCB') +
    many(24, n => oval(300, 132, 9, 14, '#D08A5A', n * 15, [300, 330])) +
    line('M60 620C150 470 250 560 330 430S520 250 560 120', main, 26) +
    line('M40 300C150 220 220 420 330 400S520 470 570 640', '#E3A23C', 20) +
    path('M290 320C350 330 372 400 352 460S300 600 190 660C240 590 236 520 246 460S250 330 290 320Z', '#B4472F') +
    line('M262 340C220 360 190 330 150 280M318 350C370 350 390 300 420 250', SKIN, 20) +
    circle(292, 276, 40, SKIN) +
    path('M250 274C244 214 342 212 334 276 316 250 280 244 250 274Z', HAIR) +
    circle(292, 212, 22, HAIR) +
    flower(292, 196, 15, '#FFF4DF'),
  lady: (_, { pale, main }) =>
    background('#FFFDF9', pale) +
    circle(300, 340, 220, '#fff', 0.65) +
    path('M196 470C150 300 190 190 300 190S450 300 404 470Z', HAIR) +
    path('M90 800C100 610 190 560 300 560S500 610 510 800Z', main) +
    path('M262 460h76v96q-38 50-76 0z', '#F4CDB0') +
    path('M244 560l56 92 56-92 34 18-90 150-90-150z', '#ffffffd9') +
    oval(300, 370, 94, 112, SKIN) +
    path(
      'M202 376C190 240 290 226 318 250 372 244 416 300 398 376 384 320 350 292 314 288 284 316 232 316 202 376Z',
      HAIR,
    ) +
    line('M244 366q18-10 34 0M322 366q18-10 34 0', HAIR, 6) +
    path('M280 432q20 14 40 0q-20 26-40 0z', '#C8505A') +
    many(2, n => circle(236 + n * 128, 408, 16, '#F3A79B', 0.5)) +
    circle(300, 178, 50, HAIR) +
    flower(366, 240, 34, '#fff') +
    flower(402, 282, 22, pale),
  feast: dice =>
    background('#C9261F', '#8E1417') +
    circle(300, 420, 250, '#E04A35', 0.45) +
    many(9, n => circle(40 + dice(520), 60 + dice(660), 3 + (n % 3) * 2, '#F8D58F', 0.8)) +
    lantern(92, 190) +
    lantern(508, 240) +
    path('M300 250L470 420 300 590 130 420Z', '#E5402F', `stroke="${GOLD}" stroke-width="8" stroke-linejoin="round"`) +
    boldTextAt(300, 486, 190, '#FBE3AE', ['福', '春', '喜', '吉'][dice(4)]!) +
    many(6, n => line(`M${n * 110 - 20} 800a66 66 0 0 1 132 0`, GOLD, 6) + circle(n * 110 + 46, 800, 34, GOLD, 0.5)),
  box: (_, { pale, main, deep }) =>
    background('#fff', pale) +
    circle(420, 200, 120, '#fff', 0.7) +
    oval(300, 640, 230, 34, `${deep}2e`) +
    path('M130 330l170 70v240l-170-70z', main) +
    path('M470 330l-170 70v240l170-70z', deep) +
    path('M130 330l170-66 170 66-170 70z', '#FFF0CF') +
    path('M205 361l170-68 34 13-170 69v237l-34-14z', '#ffffff8c') +
    path('M300 330c-70-10-96-76-56-86s52 40 56 86c4-46 16-96 56-86s14 76-56 86z', main) +
    `<g transform="skewY(-22) translate(0 158)">${boldTextAt(388, 560, 40, '#FFF0CF', '良品')}</g>`,
  food: dice =>
    background('#FFF4E3', '#F3D6B0') +
    circle(300, 440, 236, '#fff') +
    circle(300, 440, 204, '#EAF0F4') +
    circle(300, 440, 172, ['#F0B35A', '#E3825A', '#F4E3B5'][dice(3)]!) +
    many(5, n => line(`M${180 + n * 34} 400q30-40 60 0t60 0`, '#FBE8B8', 12)) +
    circle(350, 500, 56, '#fff') +
    circle(350, 500, 27, '#F8A531') +
    many(7, () => circle(200 + dice(120), 440 + dice(110), 9, '#5E9E52')) +
    path('M236 380c-30-40 20-80 60-52s-10 70-60 52z', '#C65A46') +
    line('M470 120l50 470M510 112l36 470', '#8E5B3A', 13) +
    line('M210 190q-24-40 0-70t0-70M290 180q-24-40 0-70t0-70', '#ffffffcc', 12),
  city: dice =>
    background('#1B1A4B', '#E0598B') +
    circle(150 + dice(300), 230, 92, '#FFD8B0') +
    many(30, () => circle(dice(600), dice(300), 2, '#fff', 0.7)) +
    many(9, n => rect(n * 70 - 6, 330 + dice(170), 56, HEIGHT, '#4A2E7C8c')) +
    many(6, n => {
      const [x, top] = [n * 104 - 12, 250 + dice(260)]
      const pane = (place: number) =>
        rect(x + 16 + (place % 3) * 24, top + 20 + Math.floor(place / 3) * 42, 13, 20, lights[dice(4)]!, 2)
      return rect(x, top, 98, HEIGHT, n % 2 ? '#231B4F' : '#2C2363') + many(16, pane)
    }) +
    rect(0, 716, WIDTH, 84, '#15112F') +
    line('M0 742h600', '#7CE0F2', 5) +
    line('M0 766h600', '#FF7CB8', 4),
  snow: dice =>
    background('#A9C4DD', '#F3F6FA') +
    circle(430, 190, 56, '#fff', 0.85) +
    hills(dice, '#fff', 380, 110, 2) +
    many(7, n => pine(30 + n * 92 + dice(30), 560 + dice(40), 110 + dice(90), n % 2 ? '#3F6273' : '#567F8C')) +
    path(ridge(dice, 620, 60), '#fff') +
    house(236, 550, '#8A5A45', '#D3E3F0') +
    many(46, n => circle(dice(600), dice(760), 2 + (n % 4), '#fff', 0.9)),
  blossom: (dice, { pale }) =>
    background('#FFFDF8', pale) +
    circle(420, 220, 110, '#fff', 0.8) +
    line(
      'M-20 690C130 640 190 520 290 480S470 330 620 300M290 480C300 380 260 320 290 230M430 380C470 440 520 450 580 460',
      '#5A4038',
      15,
    ) +
    twigs.map(([x, y]) => flower(x + dice(26) - 13, y + dice(36) - 24, 30 + dice(18), '#E8728A')).join('') +
    path('M372 344c10-52 70-62 96-24l40-14-26 40c-14 40-88 52-110-2zM376 360l-56 40 50-20z', '#3E7CA6') +
    path('M380 350c24 30 70 26 90 0-24 6-60 4-90 0z', '#F4D9A6') +
    circle(454, 326, 5, INK),
  desk: (dice, { pale, main, deep }) => {
    const tilt = dice(16) - 8
    const sheet = (angle: number, text: string) =>
      `<g transform="rotate(${angle} 300 430)">${rect(150, 224, 312, 424, `${deep}2e`, 10)}${rect(140, 210, 312, 424, '#fff', 10)}${text}</g>`
    const words =
      rect(172, 250, 130 + dice(60), 22, main, 6) +
      many(8, n => rect(172, 304 + n * 32, n === 3 || n === 7 ? 120 + dice(80) : 248, 10, '#D9DEE7', 5)) +
      line('M338 590q14-34 26-8t20-6 22 4 20-10', main, 5)
    return (
      background(pale, pale) +
      sheet(tilt + 9, '') +
      sheet(tilt, words) +
      `<g transform="rotate(${28 + dice(20)} 480 560)">${rect(470, 420, 18, 200, main, 9)}${path('M470 620h18l-9 30z', INK)}</g>` +
      circle(106, 150, 74, deep, 0.2) +
      circle(100, 142, 70, '#fff') +
      circle(100, 142, 54, deep) +
      circle(100, 142, 46, '#6B4630')
    )
  },
  room: (_, { pale, main }) =>
    background('#fff', pale) +
    rect(0, 610, WIDTH, 190, '#D2B48F') +
    rect(70, 150, 200, 250, '#fff', 10) +
    rect(84, 164, 172, 222, '#CFE6F5', 6) +
    path('M84 386V320q60-50 100-10t72-30v106z', '#9CC3A5') +
    line('M170 164v222M84 276h172', '#fff', 8) +
    rect(340, 190, 150, 110, '#fff', 8) +
    circle(415, 246, 32, '#F2B25C') +
    rect(130, 480, 300, 130, main, 34) +
    many(2, n => rect(100 + n * 290, 530, 70, 110, main, 26, 'stroke="#ffffff55" stroke-width="3"')) +
    rect(158, 560, 244, 70, '#ffffff33', 16) +
    rect(200, 500, 74, 66, '#FFF3DD', 12, 'transform="rotate(-8 237 533)"') +
    many(6, n => oval(530, 500, 17, 66, '#5E8F63', n * 24 - 60, [530, 590])) +
    path('M494 590h72l-10 78h-52z', '#fff') +
    oval(280, 720, 200, 32, '#ffffff80'),
  garden: dice =>
    background('#DDE8E1', '#F7F4EA') +
    rect(0, 130, WIDTH, 540, '#FBFAF5') +
    path('M-10 150Q300 70 610 150v26Q300 100-10 176z', '#3A4A52') +
    `<clipPath id="c"><circle cx="300" cy="400" r="200"/></clipPath><g clip-path="url(#c)">${rect(90, 190, 420, 420, '#CFE3DE')}${hills(dice, '#4F8A7A', 400, 90, 2)}${rect(90, 540, 420, 90, '#A9D0D4')}${house(330, 444, '#F5EBDD', '#6A3E34')}</g>` +
    path('M94 400a206 206 0 1 0 412 0 206 206 0 1 0-412 0z', 'none', 'stroke="#3A4A52" stroke-width="14"') +
    line('M60 690C70 560 110 520 90 420M84 560q40-10 50-50M80 500q-30-14-34-50', '#5A6B4C', 10) +
    many(12, () => oval(40 + dice(110), 400 + dice(150), 22, 8, '#6C9A57', dice(80) - 40)) +
    rect(0, 670, WIDTH, 130, '#C9CDBF') +
    many(6, n => oval(n * 118 + 10, 720 + (n % 2) * 26, 54, 14, '#E9E9DF')),
  sea: (dice, { sky, glow }) =>
    background(sky, glow) +
    circle(200 + dice(200), 400, 74, '#FFF6E0', 0.95) +
    many(3, n => oval(90 + n * 190, 150 + (n % 2) * 70, 92, 15, '#ffffff73')) +
    rect(0, 470, WIDTH, 330, '#2E7AA8') +
    many(9, n => oval(250 + dice(120), 492 + n * 22, 92 - n * 8, 4, '#ffffff73')) +
    hills(dice, '#A9D6E8', 700, 30, 2) +
    path('M470 470l16-170h40l16 170z', '#fff') +
    path('M482 372h48l4 38h-56zM478 272l28-34 28 34z', '#D9503F') +
    rect(484, 270, 44, 34, '#FFD98A', 4) +
    path('M420 500q90-60 180-30v60H400z', '#3C4A5C') +
    path('M110 560h140l-26 42h-90z', '#7A3B2E') +
    path('M176 552V420l62 132zM168 552V450l-44 102z', '#fff'),
  harvest: dice =>
    background('#F7C873', '#FDF0D2') +
    circle(160 + dice(280), 300, 80, '#fff', 0.9) +
    hills(dice, '#D9762A', 430, 90) +
    house(380, 444, '#FBF3E4', '#A24E32') +
    path(ridge(dice, 600, 40), '#C46F22') +
    many(18, n => {
      const [x, top] = [n * 35 + dice(16), 560 + dice(80)]
      const grain = (k: number) => oval(x + (k % 2 ? 22 : 8), top + k * 13, 6, 11, '#F8DD94', k % 2 ? 24 : -24)
      return line(`M${x} 800Q${x + 8} 700 ${x + 16} ${top}`, '#F3CF7A', 5) + many(6, grain)
    }),
  village: dice =>
    background('#8EC5E8', '#FFF0D9') +
    many(3, n => oval(100 + n * 200, 140 + (n % 2) * 60, 74, 22, '#ffffffd9')) +
    hills(dice, '#5FB06C', 420, 110) +
    many(4, n => house(46 + n * 138, 480 + (n % 2) * 50, '#FFF6E6', moods[(n + dice(2)) % 4]!.main)) +
    path('M0 640Q300 560 600 650V800H0Z', '#63A870') +
    path('M250 800Q330 700 280 610h44Q400 700 380 800Z', '#F5E3BE') +
    many(9, () => flower(dice(600), 690 + dice(100), 13, ['#fff', '#F6A6B8', '#FFD36E'][dice(3)]!)),
  ink: dice =>
    background('#F4EFE4', '#DFE5E1') +
    circle(150 + dice(300), 190, 52, ['#D9503F', '#F2EBD7', '#C9D3D4'][dice(3)]!) +
    many(4, n => {
      const hill = path(ridge(dice, 380 + n * 95, 210 - n * 45, 5 + n), INK, `opacity="${0.16 + n * 0.17}"`)
      return hill + oval(dice(600), 420 + n * 95, 300, 26, '#F4EFE499')
    }) +
    path('M150 716h130l-24 22h-84z', INK) +
    line('M214 716v-58M430 150q14-14 26 0 12-14 26 0M480 196q10-10 20 0 10-10 20 0', INK, 5) +
    circle(214, 658, 9, INK) +
    rect(508, 620, 44, 44, '#C2402F', 6) +
    boldTextAt(530, 652, 28, '#fff', '山'),
  hills: (dice, { sky, glow, deep }) =>
    background(sky, glow) +
    circle(140 + dice(320), 250, 66, '#fff', 0.9) +
    hills(dice, deep, 420, 140) +
    many(6, n => pine(40 + n * 105 + dice(40), 760 + dice(30), 70 + dice(60), '#ffffff2e')),
} satisfies Record<string, (dice: Dice, mood: (typeof moods)[number]) => string>
type Scene = keyof typeof scenes

/** For each scene, the words in a text that lead to this scene. If several scenes fit, the first one is drawn. */
const sceneWords: Partial<Record<Scene, RegExp>> = {
  cat: /猫|宠物/,
  dance: /敦煌|飞天|舞/,
  lady: /仕女|肖像|头像|人像|请柬/,
  feast: /春节|福|开业|节日|海报|灯会|好运/,
  box: /包装|商品|礼盒|打包|主图|茶叶|产品/,
  food: /早餐|面|肉|栗子|可颂|吃|美食|菜/,
  city: /城|街|雨夜|赛博|霓虹|夜|灯火|广场|招牌|快闪/,
  snow: /雪|冬/,
  blossom: /花|鸟|春|梅|扎染|围巾/,
  desk: /书|学习|访谈|练习|需求|合同|签字|签约|约定|证据|违约|试用|合伙|开庭|清单|笔记|日记|公式|剪辑|配色|总结/,
  room: /客厅|工作室|白板|会议|书架|律所|同事|家居/,
  garden: /庭院|园|中式|古镇|老街|小筑/,
  sea: /(?<![云上])海|船|灯塔|浪|岛|鲸|泳|湖/,
  harvest: /麦|田|秋|乡|丰收|谷雨/,
  village: /童话|村|镇|绘本|屋|市集|开店|小店|木头|板凳|烧窑/,
  ink: /山|水墨|云|雾|松|鹿|溪|月/,
}
const names = Object.keys(scenes) as Scene[]
/**
 * Returns the scene for these texts. The first text that mentions a scene decides. The files with pictures of a scene are called
 * "sea-1.jpg", "sea-2.jpg" and so on.
 */
export const sceneFor = (...texts: string[]) =>
  texts.map(text => names.find(name => sceneWords[name]?.test(text))).find(Boolean) ?? 'hills'

const sceneIn = (name: string) => names.find(scene => name.startsWith(scene))
/**
 * Draws the picture "cat-12.png" or "cat-12-16x9.png". If the name contains no ratio, the picture is upright or square. A picture that is
 * not as tall as the drawing shows only a part of the drawing, a little above its middle.
 */
export function drawScene(name: string) {
  const sceneName = sceneIn(name)
  if (!sceneName) throw new Error(`no picture is called "${name}"`)
  const dice = createSeededDice(name)
  const drawing = scenes[sceneName](dice, moods[dice(4)]!)
  const height = heightFromRatio(name) || (dice(3) ? HEIGHT : WIDTH)
  return svg(WIDTH, height, drawing, 'slice', height < HEIGHT ? HEIGHT - 40 : HEIGHT)
}
/** Returns a film of a scene: in "sea-16x9.mp4", the camera moves over the picture "sea-16x9". */
export const filmOfScene = (name: string) =>
  fs.readFileSync(new URL(`clips/${sceneIn(name) ?? 'sea'}-${/\d+x\d+/.exec(name)?.[0] ?? '3x4'}.mp4`, import.meta.url))
