/*
 * Chinese wording for the sign-in screen, from the form labels to the messages for failed
 * attempts. Its type comes from the Indonesian table, through an import that is erased when
 * compiled.
 */
import type { SameKeys } from '../dictionaries';
import type { texts as id } from './signin.id';

/**
 * The three rate limit texts stay separate keys although Chinese has no plural here: {n} as 5
 * gives "5 分钟后", and the text for one minute has its number written in.
 */
export const texts: SameKeys<typeof id> = {
  'login.title': '登录 Meradin',
  'login.lead': '请使用您的商家账号。',
  'login.identifier': '手机号或邮箱',
  'login.password': '密码',
  'login.forgot': '忘记密码？',
  'login.submit': '登录',
  'login.or': '或',
  'login.codeByWhatsApp': '发送验证码到 WhatsApp',
  'login.codeByEmail': '发送验证码到邮箱',
  'login.noAccount': '还没有账号？',
  'login.register': '注册商家',
  'signup.password.showA11y': '显示密码',
  'signup.password.hideA11y': '隐藏密码',

  'login.error.identifier': '请先输入账号的手机号或邮箱。',
  'login.error.password': '请输入密码，或用验证码登录。',
  'login.error.invalidCreds': '手机号、邮箱或密码不正确。',
  'login.error.serviceAdminBlocked': '此账号已被停用，请联系 Meradin 客服。',
  'login.error.network': '无法连接服务器。请检查网络后重试。',
  'login.error.apiUnset': '应用还没有设置服务器地址。',
  'login.error.gateExpired': '已超时，请重新登录。',
  'login.error.unknown': '暂时无法登录，请稍后再试。',
  'login.error.rateLimitedSoon': '尝试次数过多，请稍后再试。',
  'login.error.rateLimitedOne': '尝试次数过多，请 1 分钟后再试。',
  'login.error.rateLimited': '尝试次数过多，请 {n} 分钟后再试。',
};
