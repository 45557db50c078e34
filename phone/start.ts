// npx tsx phone/start.ts: the phone at an address of this machine, with the platform behind it.
import { startSandbox } from '../sandbox/server'

const { origin } = await startSandbox(Number(process.env.PORT) || 0, 'dist/build/phone')
console.log(`The phone: ${origin}`)
