/*
 * Chinese texts for pairing a till with an outlet and for the reasons it can fail.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './notif.first.id';

/**
 * A revoked device can be used again by signing in with the business's account, so that body must
 * not sound final.
 */
export const texts: SameKeys<typeof indonesian> = {
  'pairing.revoked.title': '这台设备已被移除',
  'pairing.revoked.body': '老板已把这台设备从门店移除。要再次使用，请用商家账号登录。',
  'pairing.noOutlet.title': '还没有门店',
  'pairing.noOutlet.body': '请先在网页上创建门店，再试一次。',
  'pairing.outletNotAccessible.title': '无法打开这家门店',
  'pairing.outletNotAccessible.body': '这个账号没有该门店的权限，请向老板申请。',
  'pairing.offlineRequired.title': '请先联网一次',
  'pairing.offlineRequired.body': '新收银台需要先连接一次服务器，之后离线也能用。',
  'pairing.offlineRequired.cta': '重试',
  'pairing.offlineRequired.checking': '检查中…',
  'pairing.offlineRequired.auto': '联网后会自动继续。',
  'pairing.rejected.title': '收银台无法连接',
  'pairing.rejected.bodyTpl': '服务器拒绝了请求，代码 {code}。请重试，或把代码告诉管理服务器的人。',
  'pairing.signOut': '退出登录',
};
