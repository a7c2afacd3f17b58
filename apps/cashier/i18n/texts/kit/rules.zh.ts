/*
 * Supplies the Chinese wording for reminder settings under the key names of the Indonesian table.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './rules.id';

/**
 * Units such as 天前 hold no placeholder, so the number stands outside the text.
 */
export const texts: SameKeys<typeof id> = {
  'rules.noWhatsApp': '此服务器不发送 WhatsApp 消息，请用店里的 WhatsApp 通知客人。',
  'rules.loadFailed': '暂时无法读取设置。',
  'rules.search': '搜索',
  'rules.minutes': '分钟',
  'rules.days': '天',
  'rules.daysBefore': '天前',
  'rules.daysAfter': '天后',
  'rules.never': '不提醒',
};
