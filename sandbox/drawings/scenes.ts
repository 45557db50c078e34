// Paintings and photographs: each text has a scene that it speaks of, each number draws it a little differently.
import { circle, diceOf, fade, path, rect, svg, words, type Dice } from './brush'

const [WIDTH, HEIGHT] = [600, 800]
/** A drawn stroke. */
const line = (d: string, colour: string, width: number, opacity = 1) =>
  `<path d="${d}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" opacity="${opacity}"/>`
const oval = (x: number, y: number, width: number, height: number, fill: string, opacity = 1) =>
  `<ellipse cx="${x}" cy="${y}" rx="${width}" ry="${height}" fill="${fill}" opacity="${opacity}"/>`
/** One of some sets of colours. */
const pick = (dice: Dice, ...sets: string[]) =>
  sets[dice(sets.length)]!.split(' ') as [string, string, string, string, string]
const many = (count: number, draw: (place: number) => string) =>
  Array.from({ length: count }, (_, n) => draw(n)).join('')
const ground = (from: string, to: string) =>
  `<defs>${fade('g', from, to)}</defs>${rect(0, 0, WIDTH, HEIGHT, 'url(#g)')}`
/** The outline of a hill or a wave, down to the foot of the picture. */
function ridge(dice: Dice, top: number, rise: number, steps = 5) {
  const step = WIDTH / steps
  const heights = Array.from({ length: steps + 1 }, () => top - dice(rise))
  const curve = heights.slice(1).map((y, n) => {
    const [x, before] = [n * step, heights[n]!]
    return `C${x + step / 2} ${before} ${x + step / 2} ${y} ${x + step} ${y}`
  })
  return `M0 ${heights[0]}${curve.join('')}V${HEIGHT}H0Z`
}
const hills = (dice: Dice, colours: string[], top = 360, rise = 130) =>
  colours.map((colour, n) => path(ridge(dice, top + n * 100, rise - n * 18, 4 + (n % 2)), colour)).join('')
const pine = (x: number, y: number, size: number, fill: string) =>
  many(3, n =>
    path(
      `M${x} ${y - size * (1 - n * 0.24)}l${size * (0.2 + n * 0.07)} ${size * 0.42}h${-size * (0.4 + n * 0.14)}z`,
      fill,
    ),
  )
const flower = (x: number, y: number, r: number, fill: string) =>
  many(
    5,
    n =>
      `<ellipse cx="${x}" cy="${y - r * 0.62}" rx="${r * 0.42}" ry="${r * 0.6}" fill="${fill}" transform="rotate(${n * 72} ${x} ${y})"/>`,
  ) + circle(x, y, r * 0.2, '#F6C65B')
const roof = (x: number, y: number, width: number, height: number, wall: string, tiles: string, light = '#FFD98A') =>
  rect(x, y, width, height, wall) +
  path(
    `M${x - 22} ${y + 4}Q${x + width / 2} ${y - 34} ${x + width / 2} ${y - 62}Q${x + width / 2} ${y - 34} ${x + width + 22} ${y + 4}Z`,
    tiles,
  ) +
  rect(x + width / 2 - 14, y + height * 0.35, 28, 34, light, 4)

const [INK, PAPER] = ['#2B3A42', '#F4EFE4']

/** In the order in which a text is asked for them. */
const scenes: [name: string, about: RegExp, draw: (dice: Dice) => string][] = [
  [
    'cat',
    /猫|宠物/,
    dice => {
      const [back, fur, dark] = pick(
        dice,
        '#FBE6CF #E58F4E #B9652C',
        '#DDE9F4 #6C7A8C #48546A',
        '#E6EBD8 #F7F1E6 #D9C8AE',
      )
      const eye = (x: number) => oval(x, 372, 17, 22, '#2B2B33') + circle(x + 6, 364, 6, '#fff')
      return (
        ground('#fff', back) +
        circle(300, 360, 250, '#fff', 0.5) +
        path('M150 800C140 600 190 500 300 500S460 600 450 800Z', fur) +
        path('M168 330L176 190Q182 172 200 186L262 246ZM432 330L424 190Q418 172 400 186L338 246Z', fur) +
        path('M186 262l6-50 40 40zM414 262l-6-50-40 40z', '#F4B6A6') +
        oval(300, 370, 150, 130, fur) +
        line('M300 246v46M262 250l8 36M338 250l-8 36', dark, 12) +
        eye(240) +
        eye(360) +
        path('M288 408h24l-12 14z', '#D9776A') +
        line('M300 422q-4 22-28 20M300 422q4 22 28 20M150 400l-50-8M150 420l-48 8M450 400l50-8M450 420l48 8', dark, 5) +
        path('M222 506q78 44 156 0l-4 26q-74 38-148 0z', '#326AFB') +
        circle(300, 552, 16, '#F6C65B')
      )
    },
  ],
  [
    'dance',
    /敦煌|飞天|舞/,
    dice => {
      const sash = [
        ['#2F8F83', '#E3A23C'],
        ['#B4472F', '#3C7D99'],
      ][dice(2)]!
      return (
        ground('#F3D9A8', '#D8965A') +
        circle(300, 330, 190, '#FBEBCB') +
        circle(300, 330, 190, 'none') +
        many(
          24,
          n => `<path d="M300 118l10 26h-20z" fill="#B4472F" opacity=".45" transform="rotate(${n * 15} 300 330)"/>`,
        ) +
        line('M60 620C150 470 250 560 330 430S520 250 560 120', `${sash[0]}`, 26, 0.9) +
        line('M40 300C150 220 220 420 330 400S520 470 570 640', `${sash[1]}`, 20, 0.9) +
        path('M290 320C350 330 372 400 352 460S300 600 190 660C240 590 236 520 246 460S250 330 290 320Z', '#B4472F') +
        line('M262 340C220 360 190 330 150 280M318 350C370 350 390 300 420 250', '#F7DDBD', 20) +
        circle(292, 276, 40, '#F7DDBD') +
        path('M250 274C244 214 342 212 334 276 316 250 280 244 250 274Z', '#33262A') +
        circle(292, 212, 22, '#33262A') +
        flower(292, 196, 15, '#FFF4DF')
      )
    },
  ],
  [
    'lady',
    /仕女|肖像|头像|人像|请柬/,
    dice => {
      const [back, dress, hair] = pick(
        dice,
        '#F7D9D4 #B8475A #2E2530',
        '#D6E7E2 #2F7F79 #30272B',
        '#E5DDF3 #6E5BB5 #3A2E4A',
        '#FCE9C8 #D9823B #4B3327',
      )
      return (
        ground('#FFFDF9', back) +
        circle(300, 340, 220, '#fff', 0.65) +
        path('M196 470C150 300 190 190 300 190S450 300 404 470Z', hair) +
        path('M90 800C100 610 190 560 300 560S500 610 510 800Z', dress) +
        path('M262 460h76v96q-38 50-76 0z', '#F4CDB0') +
        path('M244 560l56 92 56-92 34 18-90 150-90-150z', '#fff', 'opacity=".85"') +
        oval(300, 370, 94, 112, '#F9DCC4') +
        path(
          'M202 376C190 240 290 226 318 250 372 244 416 300 398 376 384 320 350 292 314 288 284 316 232 316 202 376Z',
          hair,
        ) +
        line('M244 366q18-10 34 0M322 366q18-10 34 0', hair, 6) +
        path('M280 432q20 14 40 0q-20 26-40 0z', '#C8505A') +
        circle(236, 408, 16, '#F3A79B', 0.5) +
        circle(364, 408, 16, '#F3A79B', 0.5) +
        circle(300, 178, 50, hair) +
        flower(366, 240, 34, '#fff') +
        flower(402, 282, 22, back)
      )
    },
  ],
  [
    'feast',
    /春节|福|开业|节日|海报|灯会|好运/,
    dice => {
      const lantern = (x: number, y: number, r: number) =>
        line(`M${x} 0V${y - r}M${x} ${y + r}v60`, '#F2C879', 5) +
        `<ellipse cx="${x}" cy="${y}" rx="${r * 1.16}" ry="${r}" fill="#E5402F"/><ellipse cx="${x}" cy="${y}" rx="${r * 0.6}" ry="${r}" fill="#F46A4B"/>` +
        rect(x - r * 0.5, y - r - 8, r, 14, '#F2C879', 4) +
        rect(x - r * 0.5, y + r - 6, r, 14, '#F2C879', 4)
      const word = ['福', '春', '喜', '吉'][dice(4)]!
      return (
        ground('#C9261F', '#8E1417') +
        circle(300, 420, 250, '#E04A35', 0.45) +
        many(9, n => circle(40 + dice(520), 60 + dice(660), 3 + (n % 3) * 2, '#F8D58F', 0.8)) +
        lantern(92, 190, 54) +
        lantern(508, 240, 62) +
        `<rect x="180" y="300" width="240" height="240" rx="18" fill="#E5402F" stroke="#F2C879" stroke-width="8" transform="rotate(45 300 420)"/>` +
        words(300, 486, 190, '#FBE3AE', word, 'text-anchor="middle" font-weight="700"') +
        many(
          6,
          n =>
            line(`M${n * 110 - 20} 800a66 66 0 0 1 132 0z`, '#F2C879', 6) +
            circle(n * 110 + 46, 800, 34, '#F2C879', 0.5),
        )
      )
    },
  ],
  [
    'box',
    /包装|商品|礼盒|打包|主图|茶叶|产品/,
    dice => {
      const [back, front, side, ribbon] = pick(
        dice,
        '#DDEFE4 #3E8E72 #2B6D57 #F5DFA8',
        '#FCE5D3 #E07A4F #B85A34 #FFF3DD',
        '#DFE6FB #4F6FDB #3850AE #FFD9C2',
      )
      return (
        ground('#fff', back) +
        circle(420, 200, 120, '#fff', 0.7) +
        oval(300, 640, 230, 34, side, 0.18) +
        path('M130 330l170 70v240l-170-70z', front) +
        path('M470 330l-170 70v240l170-70z', side) +
        path('M130 330l170-66 170 66-170 70z', ribbon) +
        path('M205 361l170-68 34 13-170 69v237l-34-14z', '#fff', 'opacity=".55"') +
        path('M300 330c-70-10-96-76-56-86s52 40 56 86c4-46 16-96 56-86s14 76-56 86z', front) +
        words(
          388,
          560,
          40,
          ribbon,
          '良品',
          'text-anchor="middle" font-weight="700" transform="skewY(-22) translate(0 158)"',
        )
      )
    },
  ],
  [
    'food',
    /早餐|面|肉|栗子|可颂|吃|美食|菜/,
    dice => {
      const soup = ['#F0B35A', '#E3825A', '#F4E3B5'][dice(3)]!
      return (
        ground('#FFF4E3', '#F3D6B0') +
        circle(300, 440, 236, '#fff') +
        circle(300, 440, 204, '#EAF0F4') +
        circle(300, 440, 172, soup) +
        many(5, n => line(`M${180 + n * 34} 400q30-40 60 0t60 0`, '#FBE8B8', 12)) +
        circle(350, 500, 56, '#fff') +
        circle(350, 500, 27, '#F8A531') +
        many(7, () => circle(200 + dice(120), 440 + dice(110), 9, '#5E9E52')) +
        path('M236 380c-30-40 20-80 60-52s-10 70-60 52z', '#C65A46') +
        line('M470 120l50 470M510 112l36 470', '#8E5B3A', 13) +
        line('M210 190q-24-40 0-70t0-70M290 180q-24-40 0-70t0-70', '#fff', 12, 0.8)
      )
    },
  ],
  [
    'city',
    /城|街|雨夜|赛博|霓虹|夜|灯火|广场|招牌|快闪/,
    dice => {
      const block = (n: number, colour: string, width: number) => {
        const top = 250 + dice(260)
        return (
          rect(n * width - 12, top, width - 6, HEIGHT, colour) +
          many(16, place =>
            dice(3)
              ? rect(
                  n * width + 4 + (place % 3) * 24,
                  top + 20 + Math.floor(place / 3) * 42,
                  13,
                  20,
                  ['#FFD27A', '#7CE0F2', '#FF9FCB'][dice(3)]!,
                  2,
                  'opacity=".85"',
                )
              : '',
          )
        )
      }
      return (
        ground('#1B1A4B', '#E0598B') +
        circle(150 + dice(300), 230, 92, '#FFD8B0') +
        many(30, () => circle(dice(600), dice(300), 2, '#fff', 0.7)) +
        `<g opacity=".55">${many(9, n => rect(n * 70 - 6, 330 + dice(170), 56, HEIGHT, '#4A2E7C'))}</g>` +
        many(6, n => block(n, n % 2 ? '#231B4F' : '#2C2363', 104)) +
        rect(0, 716, WIDTH, 84, '#15112F') +
        line('M0 742h600', '#7CE0F2', 5) +
        line('M0 766h600', '#FF7CB8', 4, 0.8)
      )
    },
  ],
  [
    'snow',
    /雪|冬/,
    dice =>
      ground('#A9C4DD', '#F3F6FA') +
      circle(430, 190, 56, '#fff', 0.85) +
      hills(dice, ['#C9D9E8', '#DDE8F2'], 380, 110) +
      many(7, n => pine(30 + n * 92 + dice(30), 560 + dice(40), 110 + dice(90), n % 2 ? '#3F6273' : '#567F8C')) +
      path(ridge(dice, 620, 60), '#fff') +
      roof(236, 566, 110, 74, '#7A4B3A', '#fff') +
      many(46, n => circle(dice(600), dice(760), 2 + (n % 4), '#fff', 0.9)),
  ],
  [
    'blossom',
    /花|鸟|春|梅|扎染|围巾/,
    dice => {
      const [back, petal] = pick(dice, '#FBE7E6 #E8728A', '#E4ECF7 #8E6FC1', '#F7EFD9 #D65A4A')
      return (
        ground('#FFFDF8', back) +
        circle(420, 220, 110, '#fff', 0.8) +
        line(
          'M-20 690C130 640 190 520 290 480S470 330 620 300M290 480C300 380 260 320 290 230M430 380C470 440 520 450 580 460',
          '#5A4038',
          15,
        ) +
        many(15, n => {
          const [x, y] = [
            [60, 650],
            [150, 606],
            [214, 530],
            [286, 460],
            [284, 380],
            [276, 300],
            [292, 226],
            [360, 440],
            [430, 380],
            [500, 340],
            [566, 308],
            [490, 436],
            [566, 458],
            [110, 668],
            [330, 470],
          ][n]!
          return flower(x! + dice(26) - 13, y! + dice(36) - 24, 30 + dice(18), petal)
        }) +
        path('M372 344c10-52 70-62 96-24l40-14-26 40c-14 40-88 52-110-2z', '#3E7CA6') +
        path('M380 350c24 30 70 26 90 0-24 6-60 4-90 0z', '#F4D9A6') +
        circle(454, 326, 5, '#1d1d22') +
        path('M376 360l-56 40 50-20z', '#2F607F')
      )
    },
  ],
  [
    'desk',
    /书|学习|访谈|练习|需求|合同|签字|签约|约定|证据|违约|试用|合伙|开庭|清单|笔记|日记|公式|剪辑|配色|总结/,
    dice => {
      const [top, shade, mark, cup] = pick(
        dice,
        '#E9D8C3 #D6BFA3 #E07A4F #3E8E72',
        '#CFDDEB #B3C7DB #4F6FDB #E08A3C',
        '#D5E4D8 #B6CEBC #3F8B7A #D9503F',
        '#EAD6D8 #D8BABE #B85A6C #4F6FDB',
      )
      const tilt = dice(16) - 8
      const sheet = (turn: number, text: string) =>
        `<g transform="rotate(${turn} 300 430)">${rect(150, 224, 312, 424, shade, 10)}${rect(140, 210, 312, 424, '#fff', 10)}${text}</g>`
      return (
        ground(top, top) +
        sheet(tilt + 9, '') +
        sheet(
          tilt,
          rect(172, 250, 130 + dice(60), 22, mark, 6) +
            many(8, n => rect(172, 304 + n * 32, n === 3 || n === 7 ? 120 + dice(80) : 248, 10, '#D9DEE7', 5)) +
            path(
              'M338 590q14-34 26-8t20-6 22 4 20-10',
              'none',
              `stroke="${mark}" stroke-width="5" stroke-linecap="round"`,
            ),
        ) +
        `<g transform="rotate(${28 + dice(20)} 480 560)">${rect(470, 420, 18, 200, mark, 9)}${path('M470 620h18l-9 30z', '#3A3F4B')}</g>` +
        circle(106, 150, 74, shade) +
        circle(100, 142, 70, '#fff') +
        circle(100, 142, 54, cup) +
        circle(100, 142, 46, '#6B4630')
      )
    },
  ],
  [
    'room',
    /客厅|工作室|白板|会议|书架|律所|同事|家居/,
    dice => {
      const [wall, sofa, plant] = pick(
        dice,
        '#E9E2D6 #4F6FDB #5E8F63',
        '#DCE6E4 #E0885A #3F7F6C',
        '#EFE1DC #3F8B8B #7C9A4F',
      )
      return (
        ground('#fff', wall) +
        rect(0, 610, WIDTH, 190, '#D2B48F') +
        rect(70, 150, 200, 250, '#fff', 10) +
        rect(84, 164, 172, 222, '#CFE6F5', 6) +
        path('M84 386V320q60-50 100-10t72-30v106z', '#9CC3A5') +
        line('M170 164v222M84 276h172', '#fff', 8) +
        rect(340, 190, 150, 110, '#fff', 8) +
        circle(415, 246, 32, '#F2B25C') +
        rect(130, 480, 300, 130, sofa, 34) +
        rect(100, 530, 70, 110, sofa, 26, 'stroke="#ffffff55" stroke-width="3"') +
        rect(390, 530, 70, 110, sofa, 26, 'stroke="#ffffff55" stroke-width="3"') +
        rect(158, 560, 244, 70, '#ffffff33', 16) +
        rect(200, 500, 74, 66, '#FFF3DD', 12, 'transform="rotate(-8 237 533)"') +
        many(
          6,
          n =>
            `<ellipse cx="530" cy="500" rx="17" ry="66" fill="${plant}" transform="rotate(${n * 24 - 60} 530 590)"/>`,
        ) +
        path('M494 590h72l-10 78h-52z', '#fff') +
        oval(280, 720, 200, 32, '#fff', 0.5)
      )
    },
  ],
  [
    'garden',
    /庭院|园|中式|古镇|老街|小筑/,
    dice =>
      ground('#DDE8E1', '#F7F4EA') +
      rect(0, 130, WIDTH, 540, '#FBFAF5') +
      path('M-10 150Q300 70 610 150v26Q300 100-10 176z', '#3A4A52') +
      circle(300, 400, 206, '#3A4A52') +
      `<clipPath id="c"><circle cx="300" cy="400" r="192"/></clipPath><g clip-path="url(#c)">${rect(90, 190, 420, 420, '#CFE3DE')}${hills(dice, ['#9DBFB4', '#6F9E90'], 400, 90)}${rect(90, 540, 420, 90, '#A9D0D4')}${roof(330, 440, 100, 90, '#F5EBDD', '#6A3E34')}</g>` +
      line('M60 690C70 560 110 520 90 420M84 560q40-10 50-50M80 500q-30-14-34-50', '#5A6B4C', 10) +
      many(
        12,
        () =>
          `<ellipse cx="${40 + dice(110)}" cy="${400 + dice(150)}" rx="22" ry="8" fill="#6C9A57" transform="rotate(${dice(80) - 40} 90 480)"/>`,
      ) +
      rect(0, 670, WIDTH, 130, '#C9CDBF') +
      many(6, n => oval(n * 118 + 10, 720 + (n % 2) * 26, 54, 14, '#E9E9DF')),
  ],
  [
    'sea',
    /(?<![云上])海|船|灯塔|浪|岛|鲸|泳|湖/,
    dice => {
      const [sky, glow, water] = pick(
        dice,
        '#5C8FD6 #FCE3C5 #2E6AA8',
        '#4B4F93 #FFB48A #3A4A8C',
        '#7CC4CE #FDF3D8 #2C8C97',
      )
      return (
        ground(sky, glow) +
        circle(200 + dice(200), 400, 74, '#FFF6E0', 0.95) +
        many(3, n => oval(90 + n * 190, 150 + (n % 2) * 70, 92, 15, '#fff', 0.45)) +
        rect(0, 470, WIDTH, 330, water) +
        many(9, n => oval(250 + dice(120), 492 + n * 22, 92 - n * 8, 4, '#fff', 0.45)) +
        path(ridge(dice, 700, 30, 6), '#ffffff33') +
        path(ridge(dice, 750, 30, 5), '#ffffff44') +
        path('M470 470l16-170h40l16 170z', '#fff') +
        path('M482 372h48l4 38h-56z', '#D9503F') +
        rect(484, 270, 44, 34, '#FFD98A', 4) +
        path('M478 272l28-34 28 34z', '#D9503F') +
        path('M420 500q90-60 180-30v60H400z', '#3C4A5C') +
        path('M110 560h140l-26 42h-90z', '#7A3B2E') +
        path('M176 552V420l62 132zM168 552V450l-44 102z', '#fff')
      )
    },
  ],
  [
    'harvest',
    /麦|田|秋|乡|丰收|谷雨/,
    dice =>
      ground('#F7C873', '#FDF0D2') +
      circle(160 + dice(280), 300, 80, '#fff', 0.9) +
      hills(dice, ['#E7A34C', '#D9862F'], 430, 90) +
      roof(380, 440, 120, 90, '#FBF3E4', '#A24E32') +
      path(ridge(dice, 600, 40), '#C46F22') +
      many(18, n => {
        const x = n * 35 + dice(16)
        const top = 560 + dice(80)
        return (
          line(`M${x} 800Q${x + 8} 700 ${x + 16} ${top}`, '#F3CF7A', 5) +
          many(
            6,
            k =>
              `<ellipse cx="${x + 15 + (k % 2 ? 7 : -7)}" cy="${top + k * 13}" rx="6" ry="11" fill="#F8DD94" transform="rotate(${k % 2 ? 24 : -24} ${x + 15} ${top + k * 13})"/>`,
          )
        )
      }),
  ],
  [
    'village',
    /童话|村|镇|绘本|屋|市集|开店|小店|木头|板凳|烧窑/,
    dice =>
      ground('#8EC5E8', '#FFF0D9') +
      many(3, n => oval(100 + n * 200, 140 + (n % 2) * 60, 74, 22, '#fff', 0.85)) +
      hills(dice, ['#A8D5A2', '#7FBF87'], 420, 110) +
      many(4, n =>
        roof(
          46 + n * 138,
          480 + (n % 2) * 50,
          96,
          110,
          ['#FFF6E6', '#F7D4C2', '#E3ECF9', '#FBE6AE'][n]!,
          ['#D9503F', '#4F6FDB', '#E08A3C', '#3F8B7A'][(n + dice(4)) % 4]!,
        ),
      ) +
      path('M0 640Q300 560 600 650V800H0Z', '#63A870') +
      path('M250 800Q330 700 280 610h44Q400 700 380 800Z', '#F5E3BE') +
      many(9, () => flower(dice(600), 690 + dice(100), 13, ['#fff', '#F6A6B8', '#FFD36E'][dice(3)]!)),
  ],
  [
    'ink',
    /山|水墨|云|雾|松|鹿|溪|月/,
    dice =>
      ground(PAPER, '#DFE5E1') +
      circle(150 + dice(300), 190, 52, ['#D9503F', '#F2EBD7', '#C9D3D4'][dice(3)]!) +
      many(
        4,
        n =>
          path(ridge(dice, 380 + n * 95, 210 - n * 45, 5 + n), INK, `opacity="${0.16 + n * 0.17}"`) +
          oval(dice(600), 420 + n * 95, 300, 26, PAPER, 0.6),
      ) +
      path('M150 716h130l-24 22h-84z', INK) +
      line('M214 716v-50', INK, 5) +
      circle(214, 658, 9, INK) +
      line('M430 150q14-14 26 0 12-14 26 0M480 196q10-10 20 0 10-10 20 0', INK, 5) +
      rect(508, 620, 44, 44, '#C2402F', 6) +
      words(530, 652, 28, '#fff', '山', 'text-anchor="middle" font-weight="700"'),
  ],
  [
    'hills',
    /^/,
    dice => {
      const [sky, glow, ...layers] = [
        ['#6FA3E8', '#FDEBD3', '#8FB7C9', '#5E93A8', '#3B6E86'],
        ['#8A7BD0', '#FFD9C7', '#A98FCB', '#7A66AE', '#4F4489'],
        ['#5DB7A6', '#FFF4D6', '#8CCBA9', '#57A58A', '#2F7F70'],
        ['#F08A6B', '#FFE9C9', '#E89C83', '#B96A6C', '#7A4657'],
      ][dice(4)] as [string, string, ...string[]]
      return (
        ground(sky, glow) +
        circle(140 + dice(320), 250, 66, '#fff', 0.9) +
        hills(dice, layers, 420, 140) +
        many(6, n => pine(40 + n * 105 + dice(40), 760 + dice(30), 70 + dice(60), '#ffffff2e'))
      )
    },
  ],
]

/** What a text looks like: the name of a scene, to be followed by a number. The first text that speaks of one decides. */
export const sceneFor = (...texts: string[]) =>
  texts.map(text => scenes.find(([, about]) => about.test(text))![0]).find(name => name !== 'hills') ?? 'hills'

/** The picture under "cat-12.png"; a name without a scene has one by chance. Some are square, some upright. */
export function scene(name: string) {
  const dice = diceOf(name)
  const [, , draw] = scenes.find(([scene]) => name.startsWith(scene)) ?? scenes[dice(scenes.length)]!
  return dice(3) ? svg(WIDTH, HEIGHT, draw(dice)) : svg(WIDTH, WIDTH, draw(dice), 'slice', 130)
}
