import type { DynamicsDay, DynamicsEntry } from '@/api/card'

/** The files of an entry by the end of their addresses: a video, the frame cut out of it as its cover, and pictures. */
export function mediaOf({ workImg, productResources }: Pick<DynamicsEntry, 'workImg' | 'productResources'>) {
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
  { kind: 'works', text: ['发布了', '次作品'], has: (type: number) => type === 3 },
  { kind: 'new', text: ['发布了', '个新服务'], has: (type: number) => type === 0 },
  { kind: 'sold', text: ['卖出了', '个服务'], has: (type: number) => type !== 3 && type !== 0 },
] as const

/** What somebody did on one day, by kind. */
export const groupsOf = ({ dynamics }: DynamicsDay) =>
  kinds
    .map(({ kind, text, has }) => {
      const entries = (dynamics ?? [])
        .filter(({ type }) => has(type))
        .flatMap(({ userDynamicsList }) => userDynamicsList ?? [])
      return { kind, title: text.join(` ${entries.length} `), entries }
    })
    .filter(({ entries }) => entries.length)

export type DynamicsKind = (typeof kinds)[number]['kind']

/** A work exists with the status 0 or 5; a service is gone with the status 0, or when it is deleted. */
export const isGone = (kind: DynamicsKind, { status, isDelete }: DynamicsEntry) =>
  kind === 'works' ? Number(status) !== 0 && Number(status) !== 5 : status === 0 || isDelete === 1
