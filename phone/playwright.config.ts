import config from '../playwright.config'

/** The app finds out by the browser's name what it runs on. */
const systems = {
  android: 'Mozilla/5.0 (Linux; Android 14) AppleWebKit/537.36 Chrome/120.0 Mobile',
  iphone: 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X) AppleWebKit/605.1.15 Mobile/15E148',
}

/** The phone's own tests, and the journeys of the web edition on the phone, each as Android and as iPhone. */
export default {
  ...config,
  outputDir: '../.cache/phone',
  testDir: '..',
  testMatch: /\/(phone|journeys)\/\w+\.spec\.ts$/,
  testIgnore: '**/journeys/everyPage.spec.ts', // phone/ has its own
  use: {
    ...config.use,
    edition: 'phone',
    launchOptions: { ...config.use?.launchOptions, slowMo: 50 }, // a tap reaches the app in another thread
  },
  projects: Object.entries(systems).map(([name, userAgent]) => ({ name, use: { userAgent } })),
}
