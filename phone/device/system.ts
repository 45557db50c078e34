/** Whether the simulated phone is an iPhone. The tests say so with the browser's name, a developer with "?iphone" in the address. */
export const isIphone = navigator.userAgent.includes('iPhone') || new URLSearchParams(location.search).has('iphone')

const button = document.getElementById('system')!
button.textContent = isIphone ? '换成 Android' : '换成 iPhone'
button.onclick = () => {
  location.search = isIphone ? '' : 'iphone'
}
