/*
 * Guides staff in Chinese through a kitchen ticket that failed to print, up to dropping it.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './kitchen.id';

/**
 * 'failedAgainTpl' ends with reading the ticket aloud, so the order still reaches the kitchen
 * without paper.
 */
export const texts: SameKeys<typeof indonesian> = {
  'kitchen.copy': '副本',
  'kitchen.tellThem': '请告诉厨房',
  'kitchenPrintFailed.bannerTpl': '{n} 张厨房单未打印',
  'kitchenPrintFailed.open': '查看',
  'kitchenPrintFailed.again': '重新打印',
  'kitchenPrintFailed.elsewhereTpl': '在 {printer} 打印',
  'kitchenPrintFailed.printedTpl': '已在 {printer} 打印',
  'kitchenPrintFailed.failedAgainTpl': '{printer} 也没有打印，请把单子念给厨房。',
  'kitchenPrintFailed.drop': '厨房已知道，丢弃此单',
  'kitchenPrintFailed.dropSure': '再点一次确认丢弃',
};
