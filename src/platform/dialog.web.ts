/**
 * Shows a small dialog. Returns the label of the button that was clicked. Escape and going back close the dialog, which returns an empty
 * text. They don't close the dialog of an incoming call, which has a `picture`.
 */
export function showDialog<Label extends string>(
  title: string,
  text: string,
  labels: readonly Label[],
  picture?: string,
) {
  const dialog = document.createElement('dialog')
  const isClosable = picture === undefined
  dialog.toggleAttribute('closes', isClosable)
  dialog.style.cssText =
    'width:280px;margin:auto;padding:24px;border:0;outline:0;border-radius:16px;text-align:center;font:16px/1.5 system-ui'
  const add = (tag: string, content: string, style: string) => {
    const element = dialog.appendChild(document.createElement(tag))
    element.textContent = content
    element.style.cssText = style
    return element
  }
  if (picture) add('img', '', 'width:72px;height:72px;border-radius:50%;object-fit:cover').setAttribute('src', picture)
  add('div', title, 'font-weight:600;font-size:18px')
  add('div', text, 'margin:4px 0 16px;color:var(--c-text-3)')
  document.body.appendChild(dialog)
  dialog.showModal()
  const answer = new Promise<Label | ''>(resolve => {
    labels.forEach((label, index) =>
      add(
        'button',
        label,
        `width:100%;height:44px;margin-top:8px;border:0;border-radius:22px;font:inherit;${index ? 'background:var(--c-page)' : 'background:var(--c-brand);color:#fff'}`,
      ).addEventListener('click', () => {
        resolve(label)
        dialog.close()
      }),
    )
    dialog.addEventListener('cancel', event => event.preventDefault())
    dialog.setAttribute('closedby', 'none') // without this, newer browsers close the dialog at the second Escape
    const closeOnEscape = ({ key }: KeyboardEvent) => key === 'Escape' && dialog.close()
    if (isClosable) document.addEventListener('keyup', closeOnEscape)
    dialog.addEventListener('close', () => {
      document.removeEventListener('keyup', closeOnEscape)
      resolve('')
      dialog.remove()
    })
  })
  return { answer, close: () => dialog.close() }
}
