/*
 * Leads a device through pairing in Chinese, from finding the code to the reasons for a refusal.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './kitchenMode.first.id';

/**
 * The lead text names the path 设置, 厨房显示屏, which has to match the labels shown at the till.
 */
export const texts: SameKeys<typeof id> = {
  'kitchenMode.pair.title': '厨房显示屏',
  'kitchenMode.pair.lead': '配对码在收银机上：设置，厨房显示屏。',
  'kitchenMode.pair.code': '6 位字母或数字配对码',
  'kitchenMode.pair.submit': '连接',
  'kitchenMode.open': '用作厨房显示屏',
  'kitchenMode.refusal.kitchen_mode_outbox_pending': '此设备还有未发送的销售。请先连接网络。',
  'kitchenMode.refusal.not_found': '配对码错误或已过期。请获取新配对码。',
  'kitchenMode.refusal.rate_limited': '尝试次数过多。请稍候。',
  'kitchenMode.refusal.network': '服务器没有响应。请重试。',
  'kitchenMode.refusal.not_kds': '此配对码不适用于厨房显示屏。',
  'kitchenMode.refusal.kds_disabled': '此门店不使用厨房显示屏。',
};
