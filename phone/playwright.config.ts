import config from '../playwright.config'

/** The user agents of the two phones. The app reads from them whether it runs on Android or on an iPhone. */
const userAgents = {
  android: 'Mozilla/5.0 (Linux; Android 14) AppleWebKit/537.36 Chrome/120.0 Mobile',
  iphone: 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X) AppleWebKit/605.1.15 Mobile/15E148',
}

/** Runs the phone's own tests and the browser tests of the web edition on the simulated phone, both as Android and as iPhone. */
export default {
  ...config,
  outputDir: '../.cache/phone',
  testDir: '..',
  testMatch: /\/(phone|journeys)\/\w+\.spec\.ts$/,
  testIgnore: '**/journeys/everyPage.spec.ts', // phone/everyPage.spec.ts replaces this test
  use: {
    ...config.use,
    edition: 'phone',
    launchOptions: { ...config.use?.launchOptions, slowMo: 50 }, // Adds a delay after each action: on a phone, the app handles a tap a moment later, because its logic and its pages run separately.
  },
  projects: Object.entries(userAgents).map(([name, userAgent]) => ({ name, use: { userAgent } })),
}
