import { comeBack, leaveApp } from './events'

/** The functions of the phone and of its plugins that the app has called, such as payments and sharing. Tests read this list. */
export const calledFunctions: { name: string; sent: unknown[] }[] = []

/** Functions that leave the app's own pages on a real phone, each with the message that the simulated phone shows instead. */
const leavingCalls: Record<string, string> = {
  dial: '手机会拨打',
  openURL: '手机会打开',
  openDocument: '手机会打开文件，浏览器已下载',
  openPlace: '手机会在地图上显示',
  'DCTestUniPlugin.yxJumpIosMapApp': '手机会打开地图应用',
  share: '手机会打开微信，由用户选择聊天',
  'BaseModule.openWXKefu': '手机会打开微信客服',
  'DCTestUniPlugin.yxOpWechatCustomerService': '手机会打开微信客服',
  openAppAuthorizeSetting: '手机会打开系统设置',
  'PermissionModule.notificationSettings': '手机会打开通知设置',
  jump: '手机会打开直播间',
  'DCTestUniPlugin.openPVZBZhuBoWith': '手机会打开直播间',
  'DCTestUniPlugin.openPVZBDemanWith': '手机会打开直播间',
  quit: '手机会退出应用',
  'DCTestUniPlugin.exitApplication': '手机会退出应用',
}
/**
 * The functions that open another app, from which the user comes back. `logFunctionCall` simulates this for them. The functions of WeChat
 * simulate it themselves.
 */
const otherApps = new Set([
  'dial',
  'openURL',
  ...(navigator.userAgent.includes('iPhone') ? [] : ['openDocument']), // an iPhone shows documents inside the app
  'DCTestUniPlugin.yxJumpIosMapApp',
  'BaseModule.openWXKefu',
  'DCTestUniPlugin.yxOpWechatCustomerService',
  'openAppAuthorizeSetting',
  'PermissionModule.notificationSettings',
])
const line = document.getElementById('line')!
let hideTimer: ReturnType<typeof setTimeout>

/**
 * Records that the app has called this function of the phone, so that tests can check it. The simulated phone has no other apps: where a
 * real phone would open another app, a line at the bottom of the screen says so.
 */
export function logFunctionCall(name: string, ...sent: unknown[]) {
  calledFunctions.push({ name, sent })
  if (otherApps.has(name)) {
    leaveApp()
    setTimeout(comeBack, 300)
  }
  if (!leavingCalls[name]) return
  const detail = typeof sent[0] === 'string' ? sent[0].replace(/^file:.*\//, '') : '' // shows only the name of a file, without its folders
  line.textContent = `${leavingCalls[name]} ${detail}`
  clearTimeout(hideTimer)
  hideTimer = setTimeout(() => (line.textContent = ''), 6000)
}
