/*
 * Chinese texts for a closed business, a lost account or a missing server address.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './closed.first.id';

/**
 * Both session texts invite others to use their own PIN, so that one person's removal doesn't read
 * as the whole till being locked.
 */
export const texts: SameKeys<typeof id> = {
  'closedBusiness.title': '该商家已关闭',
  'closedBusiness.titleTpl': '{name} 已关闭',
  'closedBusiness.body': '在商家重新开启之前，收银台暂停使用。如有误会，请联系老板。',
  'closedBusiness.unsentTpl': '{n} 条记录尚未发送',
  'closedBusiness.unsentHint': '记录都安全保存在本设备上，商家重新开启后会自动发送。',
  'closedBusiness.again': '再次检查',
  'closedBusiness.signOut': '退出登录',
  'closedBusiness.closed': '仍处于关闭状态。',
  'closedBusiness.unknown': '暂时无法检查。请检查网络后重试。',
  'session.removed': '{name} 的账号已停用，请其他人用自己的 PIN 登录。',
  'session.moved': '{name} 现在在其他门店工作，请其他人用自己的 PIN 登录。',
  'pairing.apiUnset.body': '此应用在构建时没有设置安全的（https）服务器地址，请安装已设置地址的版本。',
};
