import type { Translate } from './translate';

/** "1 item", "3 items". */
export const itemCountText = (t: Translate, n: number): string =>
  t(n === 1 ? 'order.itemCountOneTpl' : 'order.itemCountTpl', { n });
