import config from '../playwright.config'

/** The phone's own tests, and the journeys of the web edition on the phone. */
export default {
  ...config,
  outputDir: '../.cache/phone',
  use: { ...config.use, edition: 'phone', launchOptions: { ...config.use?.launchOptions, slowMo: 150 } }, // pages slide in: a user waits for them
  projects: [
    { name: 'phone', testDir: '.' },
    { name: 'journeys', testDir: '../tests/journeys', testIgnore: 'everyPage.spec.ts' },
  ],
}
