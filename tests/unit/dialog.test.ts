import { expect, test } from 'vitest'
import { useDialog } from '@/components/dialogs/useDialog'

test('the next dialog does not run the action of the one before', () => {
  const done: string[] = []
  const { displayFun, press, shown } = useDialog()
  displayFun({ confirm: () => done.push('deleted'), complete: () => done.push('complete') })
  press('confirm')
  expect([done, shown.value]).toEqual([['deleted', 'complete'], false])
  displayFun()
  press('confirm')
  expect(done).toHaveLength(2)
})

test('a confirmed action can ask another question in the same dialog, which then stays open until the page closes it', () => {
  const { displayFun, dianji, press, shown, options } = useDialog()
  let tries = 0
  displayFun({
    message: '删除？',
    confirm: () => displayFun({ message: '真的？', noClose: true, confirm: () => tries++ }),
  })
  press('confirm')
  expect([shown.value, options.value.message]).toEqual([true, '真的？'])
  press('confirm')
  press('confirm')
  expect([shown.value, tries]).toEqual([true, 2])
  dianji()
  expect(shown.value).toBe(false)
})
