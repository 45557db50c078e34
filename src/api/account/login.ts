import { oauth, platform as common } from '@/api/services'
import { env, globalData } from '@/env'
// #ifdef APP-PLUS
import { encodeAddress } from '@/platform/encodeAddress'
import { isIos } from '@/platform/system'
// #endif
import { request } from '@/utils/calls/request'

/** The header of requests that are sent without a login. It identifies the app, not the user. */
const client = { header: { Authorization: env.LOGIN_CLIENT } }

/** `access_token` is only there when the login succeeded. */
export interface TokenReply {
  access_token?: string
  error?: string
  error_description?: string
}

/** The request that signs a user in, for every kind of login. Its query contains passwords: never log it or show it. */
export const oauthTokenCall = oauth.post<Record<string, string>, null, TokenReply>('oauth/token')

/**
 * Encodes a password, because the login service decodes it with the old `unescape`. A "+" must be encoded, too, otherwise it arrives as a
 * blank.
 */
function escaped(text: string) {
  const encoded = escape(text).replace(/\+/g, '%2B')
  // #ifdef APP-PLUS
  if (isIos()) return encodeAddress(encoded) // an iPhone sends no request whose address contains a text such as "%u4F60"
  // #endif
  return encoded
}

const grant = (query: Record<string, string | number | undefined>, data?: object) => {
  const pairs = Object.entries(query).map(
    ([name, value = '']) => `${name}=${name === 'password' ? escaped(String(value)) : encodeURIComponent(value)}`,
  )
  return request<null>(
    // The time limit is shorter than usual, so that the user can soon try again when no answer arrives.
    { url: `oauth/token?${pairs.join('&')}`, method: 'POST', data, timeout: 20000, ...client },
    '/oauthapi/',
  ) as ReturnType<typeof oauthTokenCall>
}

const { platform, publicType: type } = globalData

export interface SmsLoginForm {
  grant_type: 'sms_code'
  scope: 'all'
  mobile: string
  code: string
  id: string
  platform?: string
  inviteCode: string
}
export const codeLogin = (form: SmsLoginForm) =>
  grant(
    {
      grant_type: 'sms_code',
      mobile: form.mobile,
      code: form.code,
      platform,
      scope: 'all',
      inviteCode: form.inviteCode,
      type,
    },
    form,
  )

export const passwordLogin = ({
  mobile,
  password,
  inviteCode,
}: {
  mobile: string
  password: string
  inviteCode?: string
}) => grant({ grant_type: 'password', username: mobile, password, platform, scope: 'all', type, inviteCode })

export const oneClickLogin = ({
  platform,
  token,
  appKey,
}: {
  platform: 'android' | 'ios'
  token: string
  appKey: string
}) => grant({ grant_type: 'u_verify', platform, scope: 'all', token, appKey })

export const IOSVisitorLogin = ({ code }: { code: string }) =>
  grant({ grant_type: 'imei', code, platform, scope: 'all', type })

export const oauthToken = ({
  encrypted_data,
  iv,
  js_code,
  inviteCode,
}: {
  encrypted_data: string
  iv: string
  js_code: string
  inviteCode?: string
}) => grant({ grant_type: 'mini_code', encrypted_data, iv, js_code, platform, scope: 'all', inviteCode, type })

/** The purpose of an SMS code: 5 for logging in, 13 for a forgotten password. */
export type SmsCodePurpose = 5 | 13
export const getAuthCode = oauth.post<{ type: SmsCodePurpose; mobile: string }, { codeId: string }>(
  'user/getMobileAchCaptchas',
  client,
)
export const logout = oauth.post('logout')

export const forgotPassword = common.post<{ mobile: string; code: string; codeId: string; newPassword: string }>(
  'user/forgotPassword',
  client,
)
export const updatePassword = common.put<{ oldPassword: string; newPassword: string; newPasswordRepeat: string }>(
  'user/updatePassword',
)
export const userBindDevice = common.post<{ channel: number; deviceToken: string }>('user/bindDevice')
