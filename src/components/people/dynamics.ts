import { UserNewsType, type DynamicsDay, type DynamicsEntry } from '@/api/card'

/** Sorts the files of a user's activity by their file extension: a video, its cover, which is a frame of the video, and pictures. */
export function groupActivityFiles({ workImg, productResources }: Pick<DynamicsEntry, 'workImg' | 'productResources'>) {
  const media = { video: '', cover: '', pictures: [] as string[] }
  for (const url of workImg ?? productResources ?? []) {
    const ending = url.slice(url.lastIndexOf('.') + 1)
    if (ending === 'mp4') media.video = url
    else if (ending.includes('mp4')) media.cover = url
    else media.pictures.push(url)
  }
  return media
}

const kinds = [
  { kind: 'works', text: ['发布了', '次作品'], has: (type: number) => type === UserNewsType.works },
  { kind: 'new', text: ['发布了', '个新服务'], has: (type: number) => type === UserNewsType.newServices },
  {
    kind: 'sold',
    text: ['卖出了', '个服务'],
    has: (type: number) => type !== UserNewsType.works && type !== UserNewsType.newServices,
  },
] as const

/** Returns what a user did on one day, grouped by kind, such as published works. */
export const groupActivitiesOfDay = ({ dynamics }: DynamicsDay) =>
  kinds
    .map(({ kind, text, has }) => {
      const entries = (dynamics ?? [])
        .filter(({ type }) => has(type))
        .flatMap(({ userDynamicsList }) => userDynamicsList ?? [])
      return { kind, title: text.join(` ${entries.length} `), entries }
    })
    .filter(({ entries }) => entries.length)

export type ActivityKind = (typeof kinds)[number]['kind']

/** The values of `status` with which a work still exists. */
const LIVE_WORKS = [0, 5]
/** The `status` of a service that was taken off sale. For a deleted service, `isDelete` is 1. */
const GONE_SERVICE = 0
export const isRemovedEntry = (kind: ActivityKind, { status, isDelete }: DynamicsEntry) =>
  kind === 'works' ? !LIVE_WORKS.includes(Number(status)) : status === GONE_SERVICE || isDelete === 1
