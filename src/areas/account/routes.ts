import type { ViewerQuery } from '@/services/pages/webViewer'
import { page, unbuiltPage } from '@/utils/pages/page'

/** The address of each page, with the file that shows it. */
export default {
  'pages_adhibition/agreement/agreement': page<ViewerQuery>('about/agreement.vue', '', {
    sample: { url: '/office/agreement' },
    style: { navigationStyle: 'default' },
  }),
  'pages_first_one/certificationPage/certificationPage': page('certification/certification.vue', '认证管理', {
    login: true,
  }),
  'pages_first_one/changePasswordPage/changePasswordPage': page('login/changePassword.vue', '修改密码'),
  'pages_first_one/enterpriseCertification/enterpriseCertification': page<{
    isView?: string
    isEdit?: string
    isPractice?: string
  }>('certification/companyCertification.vue', '企业认证'),
  'pages_first_one/forgotPasswordPage/forgotPasswordPage': page<{ phone?: string; changePassword?: boolean }>(
    'login/forgotPassword.vue',
    '找回密码',
  ),
  'pages_first_one/login/login': page<{ isShare?: string; inviteCode?: string; isPassword?: boolean; phone?: string }>(
    'login/login.vue',
    '登录',
    { messages: false, signsIn: true },
  ),
  'pages_first_one/material/material': page<{ addSignature?: string }>('profile/editProfile.vue', '编辑资料'),
  'pages_first_one/realNameVerification/realNameVerification': page<{
    isView?: string
    isAddImg?: string
  }>('certification/realNameCertification.vue', '实名认证'),
  'pages_first_one/settingsPage/pareat': page('about/agreements.vue'),
  'pages_first_one/settingsPage/settingsPage': page('settings/settings.vue', '设置'),
  'pages_first_one/shippingAddress/addShippingAddress': page<{ addressId?: string | number }>(
    'addresses/sendingAddress.vue',
    '发货地址',
  ),
  'pages_first_one/shippingAddress/shippingAddress': page<{ getAddress?: string | boolean }>(
    'addresses/sendingAddresses.vue',
    '我的发货地址',
  ),
  'pages_first_one/userPage/userMyhome': page<{ userId?: string | number }>('profile/userProfile.vue', '', {
    sample: { userId: 1102 },
  }),
  'pages_general/aboutUs/aboutUs': page('about/about.vue', '关于Yondrel'),
  'pages_general/aboutUs/pareat': page('about/agreements.vue'),
  'pages_general/accountAndSecurity/accountAndSecurity': page('settings/accountSecurity.vue', '账号安全', {
    login: true,
  }),
  'pages_general/certificate/certificate': page('about/licences.vue', '资质证照'),
  'pages_general/certificate/certificateImg': page<{ type?: number }>('about/licence.vue', '资质证照', {
    sample: { type: 9 },
  }),
  'pages_general/freeback/dysfunction': page('feedback/faults.vue', '功能异常'),
  'pages_general/freeback/freeback': page('feedback/feedback.vue', '反馈与建议'),
  'pages_general/schedule/schedule': page<{ isBack?: boolean }>('feedback/feedbackProgress.vue', '反馈进度'),
  'pages_general/schedule/scheduleDetail': page<{ id: string | number }>('feedback/feedbackDetails.vue', '反馈详情', {
    sample: { id: 1 },
  }),
  'pages_general/survey/survey': page<{ type?: number; functionExceptionType?: number }>(
    'feedback/feedbackForm.vue',
    '反馈',
    {
      sample: {
        type: 1,
        functionExceptionType: 9,
      },
    },
  ),
  'pages_invoice/aboutUsPage/aboutUsPage': page('about/company.vue', '关于我们'),
  'pages_invoice/applyInstructions/applyInstructions': page('about/phonePermissions.vue', '应用权限申请与使用情况说明'),
  'pages_invoice/privacyPolicy/privacyPolicy': page('about/privacyPolicy.vue', '隐私政策简明版'),
  'pages_invoice/recommendSetting/recommendSetting': page(
    'settings/recommendations/recommendations.vue',
    '个性化推荐设置',
    { login: true },
  ),
  'pages_potential_stores/addShippingAddress/addShippingAddress': page<{ addressId?: string | number }>(
    'addresses/receivingAddress.vue',
    '收货地址',
  ),
  'pages_potential_stores/deliveryAddress/deliveryAddress': page<{ getAddress?: string | boolean }>(
    'addresses/receivingAddresses.vue',
    '我的收货地址',
  ),
  'pages_secondary/agreement/agreement': page<ViewerQuery>('about/agreement.vue', '', {
    sample: { url: '/office/agreement' },
    style: { navigationStyle: 'default' },
  }),
  'pages_three_level/login/login': unbuiltPage('login/loginFromAlbum.vue'),
}
