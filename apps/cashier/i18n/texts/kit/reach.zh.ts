import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './reach.id';

/**
 * Chinese notes on who can open the shop's code or address.
 */
export const texts: SameKeys<typeof id> = {
  'reach.noCode': '客人的手机还打不开此码：服务器需要域名。',
  'reach.inWifi': '客人的手机连接店内 Wi-Fi 时可打开',
  'reach.onlyInShop': '店外还打不开此网址：服务器需要域名。',
};
