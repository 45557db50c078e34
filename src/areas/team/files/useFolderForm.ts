import { ref, type Ref } from 'vue'
import { addCatalogue, selectPermissionsByDiskId, type DiskEntry, type DiskPermission } from '@/api/team'
import type { TeamEntry } from '@/components/people/teamSources'
import { accepted } from '@/utils/calls/request'
import { addEntryOnce } from '@/utils/state/sendOnce'
import { useBusy } from '@/utils/state/useBusy'
import { toast } from '@/utils/state/toast'
import type { Id } from '@/utils/text/id'

/** The form for the name of a file or a folder, and for the departments that may read or change a folder. */
export function useFolderForm(parentId: () => Id, rows: Ref<DiskEntry[]>) {
  const open = ref(false)
  const blank = {
    id: undefined as Id | undefined,
    isFile: false,
    filename: '',
    /** Whether only some departments may open the folder, instead of the whole company. */
    isRestricted: false,
    permission: 0 as 0 | 1,
    departments: [] as TeamEntry[],
  }
  const form = ref({ ...blank })
  const { busy, run } = useBusy()

  function openWith(values: Partial<typeof blank>) {
    form.value = { ...blank, ...values }
    open.value = true
  }
  /**
   * Opens the form for a file or a folder. For a folder, the access rights are loaded first: saving the name without them would give
   * everybody access.
   */
  async function edit({ diskId: id, filename, filetype }: DiskEntry) {
    if (filetype) return openWith({ id, filename, isFile: true })
    const rights = (await accepted(selectPermissionsByDiskId({ diskId: id }))) ?? []
    const isForAll = !rights[0] || Number(rights[0].groupId) === 0
    if (isForAll) openWith({ id, filename, permission: rights[0]?.permission ?? 0 })
    else
      openWith({
        id,
        filename,
        isRestricted: true,
        departments: rights.map(({ groupId, groupName, permission }) => ({
          id: groupId,
          name: groupName ?? '',
          permission,
        })),
      })
  }
  const rightsOf = ({ isRestricted, permission, departments }: typeof blank): DiskPermission[] =>
    isRestricted
      ? departments.map(({ id, name, permission = 0 }) => ({ groupId: id, permission, groupName: name }))
      : [{ groupId: 0, permission }]

  const save = () =>
    run(async () => {
      const { id, isFile, filename, isRestricted, departments } = form.value
      if (!filename) throw new Error('请输入文件名称')
      if (isRestricted && !departments.length) throw new Error('请选择指定部门')
      const entry = {
        filename,
        parentId: parentId(),
        ...(!isFile && { userPermissionList: rightsOf(form.value) }),
      }
      const listed = rows.value.filter(row => row.filename === filename).length
      const answer = await (id ? addCatalogue({ ...entry, id }) : addEntryOnce('文件夹', entry, addCatalogue, listed))
      if (answer.code !== 200) throw answer
      toast(id ? '修改成功' : '添加成功')
      open.value = false
    })
  return { open, form, busy, add: () => openWith({}), edit, save }
}
