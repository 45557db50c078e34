import { env } from '@/env'

const { resourcesUrl } = env.ALI_CLOUD.OSS
/** A picture that opens a panorama tour. If `tour` is false, a tap does nothing. */
const tile = (name: string, tour: string | false = name) => ({
  src: `${resourcesUrl}${name}.png`,
  url: tour && env.TOURS_URL + tour,
})
const numbered = (name: string, numbers: number[]) => numbers.map(number => tile(name + number))

/** The id of the product that sells the platform's 3D showrooms. The page of this product shows showrooms instead of pictures. */
export const SHOWROOM_PRODUCT_ID = 445
export const showrooms = {
  top: [tile('microcosmBigImg', false), tile('microcosmImg1')],
  groups: [
    { title: '展览展会', small: numbered('exhibition', [0, 1, 2, 3, 4, 5, 6, 7, 8, 9]) },
    { title: '艺术展会', small: numbered('art', [0, 1, 2, 3, 4, 6, 5, 7, 8, 9]), large: tile('artBigImg') },
    { title: '教育培训', small: [], large: tile('education') },
    { title: '企业营销', small: numbered('firm', [0, 1]), large: tile('firmBigImg', false) },
  ],
  notice: tile('microcosmNotice'),
}
