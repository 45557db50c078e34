import type { PromotedServiceInfo } from '@/api/partners/members'
import type { Poster } from '@/utils/files/drawPoster'
import { formatPrice } from '@/utils/text/money'

export const BRAND_NAME = 'Yondrel'
const RED = '#e2460a'
const GREY = '#999999'
const WIDTH = 375

/** Describes the poster of a service, with its picture, its figures and the QR code that opens it. */
export function createServicePoster(
  info: Partial<PromotedServiceInfo>,
  { src, bigImg, title }: { src: string; bigImg: string; title: string },
): Poster {
  const figures = [
    { label: '预估每单赚', value: formatPrice(info.commission), colour: '#333333', strong: RED },
    { label: '佣金率', value: `${info.commissionRate || 0}%`, colour: '#333333', strong: '#333333' },
    { label: '售价', value: formatPrice(info.price), colour: RED, strong: RED },
  ]
  const column = WIDTH / figures.length
  return {
    width: WIDTH,
    height: 942,
    background: '#f7f8fc',
    boxes: [
      { x: 0, y: 365, width: WIDTH, height: 76, colour: '#ffffff', radius: 20 },
      ...[1, 2].map(index => ({ x: column * index, y: 383, width: 1, height: 40, colour: GREY })),
      { x: 0, y: 456, width: WIDTH, height: 96, colour: '#ffffff' },
      { x: 15, y: 471, width: 32, height: 18, colour: RED, radius: 3 },
      { x: 53.5, y: 471.5, width: 58, height: 17, colour: GREY, radius: 3, frame: true },
    ],
    pictures: [
      { src: bigImg, x: 0, y: 0, width: WIDTH, height: 350 },
      { src, x: 0, y: 567, width: WIDTH, height: WIDTH },
    ],
    texts: [
      ...figures.flatMap(({ label, value, colour, strong }, index) => [
        { text: label, x: column * index, y: 381, size: 13, colour, width: column, centred: true },
        { text: value, x: column * index, y: 404, size: 18, colour: strong, width: column, centred: true, bold: true },
      ]),
      { text: 'Hot', x: 15, y: 474, size: 12, colour: '#ffffff', width: 32, centred: true },
      { text: BRAND_NAME, x: 53.5, y: 474, size: 12, colour: RED, width: 58, centred: true },
      { text: title, x: 15, y: 500, size: 16, colour: '#333333', width: WIDTH - 30, bold: true },
    ],
  }
}
