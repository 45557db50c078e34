import fs from 'node:fs'
import { expect, test } from 'vitest'
import { fillManifest } from '../../scripts/build/settingsInManifest'

const source = fs.readFileSync('src/manifest.json', 'utf8')

/**
 * The functions and elements of the runtime that need a native module, by the name of this module. If the manifest lacks the module, they
 * fail, but only on the phone.
 */
const MODULES = {
  Barcode: /uni\.scanCode/,
  Bluetooth: /uni\.(openBluetoothAdapter|createBLEConnection)/,
  Camera: /uni\.(choose(Image|Video|Media)|save(Image|Video)ToPhotosAlbum)/,
  Contacts: /uni\.addPhoneContact/,
  Geolocation: /uni\.getLocation/,
  LivePusher: /<live-pusher|\.createLivePusher/,
  Maps: /<map\b|uni\.(choose|open)Location/,
  OAuth: /uni\.(login|getUserInfo)\b/,
  Payment: /uni\.requestPayment/,
  Push: /uni\.(getPushClientId|onPushMessage)/,
  Record: /uni\.getRecorderManager/,
  Share: /uni\.share\b/,
  VideoPlayer: /<video\b/,
}

test('the manifest lists the native modules for all functions that the app calls', () => {
  const code = fs
    .readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter(name => /\.(ts|n?vue)$/.test(name))
    .map(name => fs.readFileSync(`src/${name}`, 'utf8'))
    .join('\n')
  const called = Object.entries(MODULES).flatMap(([name, calls]) => (calls.test(code) ? [name] : []))
  expect(called).toContain('Payment')
  expect(Object.keys(JSON.parse(source)['app-plus'].modules)).toEqual(expect.arrayContaining(called))
})

test('the ids of a deployment are taken from its settings, and missing settings are listed', () => {
  const { text, missing } = fillManifest(source, {
    VITE_APP_ID: '__APP__1',
    VITE_WECHAT_APP_ID: 'wx1',
    VITE_UNIVERSAL_LINK: 'https://www.example.com/app/',
    VITE_MAP_ACCOUNT: 'a "quoted" name',
    VITE_MAP_SDK_KEY_IOS: 'key',
  })
  const { appid, 'app-plus': app } = JSON.parse(text)
  const { ios, sdkConfigs } = app.distribute
  const wechat = { appid: 'wx1', UniversalLinks: 'https://www.example.com/app/' }
  expect(appid).toBe('__APP__1')
  expect(sdkConfigs.payment.weixin).toMatchObject(wechat)
  expect(sdkConfigs.share.weixin).toEqual(wechat)
  expect(sdkConfigs.maps.amap.name).toBe('a "quoted" name')
  expect(ios.capabilities.entitlements['com.apple.developer.associated-domains']).toEqual(['applinks:www.example.com'])
  expect(missing).toEqual(['VITE_MAP_SDK_KEY_ANDROID'])
})
