// Finds the browser for tests and screenshots. A headless browser is preferred, because it takes half the time of a full one.
// When this file is run as a script, it installs a browser if there is none.
import { execFileSync, spawnSync } from 'node:child_process'
import fs from 'node:fs'
import { fileURLToPath } from 'node:url'
import { chromium } from '@playwright/test'

const pathOfCommand = (name: string) =>
  spawnSync('sh', ['-c', `command -v ${name}`], { encoding: 'utf8' }).stdout.trim()
/**
 * Returns the path of the browser that the system has. Returns undefined when Playwright has downloaded a browser of its own, which it then
 * finds itself.
 */
export const findSystemChromium = () =>
  pathOfCommand('chromium-headless-shell') ||
  (fs.existsSync(chromium.executablePath())
    ? undefined
    : ['chromium', 'chromium-browser', 'google-chrome'].map(pathOfCommand).find(Boolean))

if (
  process.argv[1] === fileURLToPath(import.meta.url) &&
  !findSystemChromium() &&
  !fs.existsSync(chromium.executablePath())
) {
  if (process.getuid?.() !== 0 || !pathOfCommand('apt-get')) {
    console.error('The tests need a browser: install Chromium, or run "npx playwright install chromium".')
    process.exit(1)
  }
  execFileSync('sh', ['-c', 'apt-get update && apt-get install -y chromium-headless-shell fonts-noto-cjk'], {
    stdio: 'inherit',
  })
}
