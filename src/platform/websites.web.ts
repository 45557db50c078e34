/**
 * Opens a web page in a new window, which can't access this one. Never use it for a file, because a script in the file could read the
 * login.
 */
export const openWindow = (url: string) => void open(url, '_blank', 'noopener')

/**
 * Returns the rights of an embedded web page. No such page may replace the app's window. Only a page that the app trusts keeps its own
 * origin. Any other page could open a file that somebody has uploaded to the platform's hosts. With the origin of that host, a script in
 * the file could read the login.
 */
export function getIframePermissions(trusted: boolean) {
  const rights = 'allow-scripts allow-forms allow-modals allow-popups allow-downloads allow-pointer-lock'
  return trusted ? `${rights} allow-same-origin allow-popups-to-escape-sandbox` : rights
}
