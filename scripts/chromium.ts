// The browser that tests and pictures run in. One without windows takes half the time of a full one:
// the system's, else the one that Playwright brought, which it finds itself.
// Run by itself it sees to it that there is one.
import { execFileSync, spawnSync } from 'node:child_process'
import fs from 'node:fs'
import { fileURLToPath } from 'node:url'
import { chromium } from '@playwright/test'

const onPath = (name: string) => spawnSync('sh', ['-c', `command -v ${name}`], { encoding: 'utf8' }).stdout.trim()
export const systemChromium = () =>
  onPath('chromium-headless-shell') ||
  (fs.existsSync(chromium.executablePath())
    ? undefined
    : ['chromium', 'chromium-browser', 'google-chrome'].map(onPath).find(Boolean))

if (
  process.argv[1] === fileURLToPath(import.meta.url) &&
  !systemChromium() &&
  !fs.existsSync(chromium.executablePath())
) {
  if (process.getuid?.() !== 0 || !onPath('apt-get')) {
    console.error('The tests need a browser: install Chromium, or run "npx playwright install chromium".')
    process.exit(1)
  }
  execFileSync('sh', ['-c', 'apt-get update && apt-get install -y chromium-headless-shell fonts-noto-cjk'], {
    stdio: 'inherit',
  })
}
