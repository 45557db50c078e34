// The files of a shop, in folders. Each folder says which departments can read it or change it.
import * as calls from '@/api/team'
import { sameId, type Id } from '@/utils/text/id'
import { requireFound, pageOf, declarePostEndpoint, Refusal, matchesSearch } from '../answers'
import { storedFiles, type StoredFile } from '../files'
import { answerShopMemberRequest, answerShopMemberPageRequest, type Workplace as Shop } from '../shop/workplaces'
import { departmentsOf } from './team'
import { paintingPathsFor } from '../works/works'
import { ago, newestFirst, now } from '../clock'
import { createSandboxData } from '../sandboxData'

interface Entry extends Omit<calls.DiskEntry, 'haveDeletePermission'> {
  storeId: Id
  parentId: Id
  /** Only folders have rights. A file has the rights of its folder. */
  rights?: calls.DiskPermission[]
}
const forEverybody = (permission: 0 | 1): calls.DiskPermission[] => [{ groupId: 0, permission }]
const SIZES: Record<string, string> = { jpg: '842KB', png: '1.2MB', pdf: '3.4MB', docx: '56KB', xlsx: '128KB' }
const ICONS: Record<string, string> = { docx: 'word', doc: 'word', xlsx: 'excel', xls: 'excel', pdf: 'pdf' }
const extensionOf = (name: string) => name.split('.').pop()!.toLowerCase()
const kindOf = (name: string) => ({ jpg: 11, png: 12, jpeg: 13 })[extensionOf(name)] ?? 2

function entry(diskId: number, parentId: Id, filename: string, rights?: calls.DiskPermission[], url?: string): Entry {
  const base = { diskId, parentId, storeId: 301, filename, createTime: now().slice(0, 16) }
  if (rights) return { ...base, filetype: 0, rights }
  const filetype = kindOf(filename)
  return {
    ...base,
    filetype,
    url:
      url ?? (filetype === 2 ? `/files/disk/${encodeURIComponent(filename)}` : paintingPathsFor(filename, diskId)[0]),
    fileIcon: filetype === 2 ? `/files/yx/${ICONS[extensionOf(filename)] ?? 'other'}-file-icon.png` : undefined,
    fileSizeStr: SIZES[extensionOf(filename)] ?? '12KB',
  }
}
const folders = () => ({
  next: 8101,
  entries: [
    entry(8001, 0, '公司制度', forEverybody(0)),
    entry(8002, 0, '诉讼案卷', [
      { groupId: 1, permission: 1, groupName: '诉讼部' },
      { groupId: 3, permission: 0, groupName: '市场部' },
    ]),
    entry(8003, 0, '宣传资料', forEverybody(1)),
    entry(8010, 8001, '员工手册.pdf'),
    entry(8011, 8001, '考勤与请假制度.docx'),
    entry(8020, 8002, '2026年民事案件', forEverybody(1)),
    entry(8021, 8002, '起诉状模板.docx'),
    entry(8022, 8002, '证据清单.xlsx'),
    entry(8030, 8003, '门店海报.png'),
    entry(8031, 8003, '服务介绍长文案_最终确认版_市场部与诉讼部共同修订.docx'),
    ...Array.from({ length: 22 }, (_, index) => entry(8040 + index, 8003, `活动照片${index + 1}.jpg`)),
  ].map((entry, index) => ({ ...entry, createTime: ago(index + 1).slice(0, 16) })),
})
export const shopDisk = createSandboxData<ReturnType<typeof folders>>(folders)

const entriesOf = ({ storeId }: Shop) => shopDisk.entries.filter(entry => sameId(entry.storeId, storeId))
const entryOf = (shop: Shop, id: Id) => entriesOf(shop).find(({ diskId }) => sameId(diskId, id))
/**
 * Returns the right of a user in a folder: -1 none, 0 he can read it, 1 he can change it. He must be able to read all folders above it,
 * too.
 */
function rightIn(shop: Shop, userId: Id, folder: Id): -1 | 0 | 1 {
  if (!Number(folder)) return shop.shopkeeper ? 1 : 0
  const found = requireFound(entryOf(shop, folder), '该目录不存在', 4032)
  if (shop.shopkeeper) return 1
  if (rightIn(shop, userId, found.parentId) < 0) return -1
  const groups = departmentsOf(shop, userId)
  const ownRights = found.rights!.filter(({ groupId }) => !groupId || groups.some(({ id }) => sameId(id, groupId)))
  return ownRights.length ? (Math.max(...ownRights.map(({ permission }) => permission)) as 0 | 1) : -1
}
const mayRead = (shop: Shop, userId: Id, { diskId, parentId, filetype }: Entry) =>
  rightIn(shop, userId, filetype ? parentId : diskId) >= 0
/** The entries of a folder that a user can see. With `deep`, those of its subfolders, too. */
function contents(shop: Shop, userId: Id, folder: Id, deep = false): Entry[] {
  const visible = newestFirst(entriesOf(shop)).filter(
    entry => sameId(entry.parentId, folder) && mayRead(shop, userId, entry),
  )
  return deep
    ? visible.flatMap(entry => [entry, ...(entry.filetype ? [] : contents(shop, userId, entry.diskId, true))])
    : visible
}
const entryFor =
  (shop: Shop, userId: Id, origin = '') =>
  ({ storeId: _shop, parentId, rights: _rights, ...entry }: Entry): calls.DiskEntry => ({
    ...entry,
    url: entry.url?.startsWith('/') ? origin + entry.url : entry.url,
    haveDeletePermission: rightIn(shop, userId, parentId) > 0,
  })
const needRight = (shop: Shop, userId: Id, folder: Id) =>
  requireFound(rightIn(shop, userId, folder) > 0, '您没有该目录的编辑权限', 4030)

answerShopMemberRequest(calls.filesList, (shop, { parentId, ...query }, { userId }, origin) => {
  if (rightIn(shop, userId, parentId) < 0) return new Refusal(4031, '您没有该目录的查看权限')
  const rows = contents(shop, userId, parentId).map(entryFor(shop, userId, origin))
  return { havePermission: rightIn(shop, userId, parentId) > 0, pageBean: pageOf(rows, query) }
})
answerShopMemberPageRequest(calls.searchSonFilesList, (shop, { parentId, filename }, { userId }, origin) => {
  const found = contents(shop, userId, parentId, true).filter(entry => matchesSearch(filename, entry.filename))
  return found.map(entryFor(shop, userId, origin))
})
answerShopMemberRequest(
  calls.checkUserHavePermission,
  (shop, { parentId }, { userId }) => void needRight(shop, userId, parentId),
)
answerShopMemberRequest(calls.selectPermissionsByDiskId, (shop, { diskId }) => entryOf(shop, diskId)?.rights ?? [])
answerShopMemberRequest(calls.addCatalogue, (shop, { id, parentId, filename, userPermissionList }, { userId }) => {
  const found = id ? requireFound(entryOf(shop, id), '该文件不存在', 4032) : undefined
  needRight(shop, userId, found?.parentId ?? parentId)
  const rights = userPermissionList
  if (!found)
    shopDisk.entries.push({
      ...entry(shopDisk.next++, parentId, filename, rights ?? forEverybody(0)),
      storeId: shop.storeId,
    })
  else Object.assign(found, { filename }, rights && !found.filetype && { rights })
})
answerShopMemberRequest(calls.haveSonDiskOrFile, (shop, { diskId }) =>
  entriesOf(shop).some(({ parentId }) => sameId(parentId, diskId))
    ? new Refusal(415, '', '该目录下还有文件，删除后不可恢复，确定删除吗？')
    : null,
)
answerShopMemberRequest(calls.delFiles, (shop, { ids }, { userId }) => {
  const found = requireFound(entryOf(shop, ids), '该文件不存在', 4032)
  needRight(shop, userId, found.parentId)
  const removed = [found, ...contents(shop, userId, ids, true)]
  shopDisk.entries = shopDisk.entries.filter(entry => !removed.includes(entry))
})
answerShopMemberRequest(calls.openFile, (shop, { id }, { userId }, origin) => {
  const found = requireFound(entryOf(shop, id), '该文件不存在', 4032)
  if (!found.filetype || !mayRead(shop, userId, found)) return new Refusal(4031, '您没有该文件的查看权限')
  const { filetype, url, filename } = entryFor(shop, userId, origin)(found)
  return { filetype, url: url!, filename }
})

/** The app uploads these files with `uni.uploadFile`, so `src/api` has no endpoint for them. */
export const diskUpload = declarePostEndpoint<{ file: StoredFile; parentId: Id; fileName: string }>(
  '/yxvbapi/yxDisk/diskUploadFiles',
)
answerShopMemberRequest(diskUpload, (shop, { file, parentId, fileName }, { userId }, origin) => {
  needRight(shop, userId, parentId)
  const diskId = shopDisk.next++
  storedFiles.set(`disk/${diskId}`, file)
  shopDisk.entries.push({
    ...entry(diskId, parentId, fileName, undefined, `${origin}/oss/disk/${diskId}`),
    storeId: shop.storeId,
  })
})
