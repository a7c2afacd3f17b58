import { addAmounts } from '@meradin/domain/money/amounts';
import type { Translate } from '../../i18n/translate';
import type { GoodsPaperProps } from '../../titipan/board/GoodsPaper';
import { isOpenGoods, owedBack, paidFor } from '../../titipan/board/goods';
import { refundedRow, rowsBetween } from '../../titipan/board/sumsBetween';
import type { Preorder } from '../board/preorder';
import { dueFor } from './planPickup';

/** What the orders that are shown come to together, and the one sum that counts now. */
export function pickupSums(
  chosen: Preorder,
  { shown, isLater }: { shown: readonly Preorder[]; isLater: boolean },
  t: Translate,
): Pick<GoodsPaperProps, 'sums' | 'total'> {
  const isOpen = isOpenGoods(chosen);
  const sum = (of: (each: Preorder) => number) => addAmounts(shown.map(of));
  const goods = sum(({ goods_qty }) => Math.ceil(Number(goods_qty)));
  const total = sum(({ grand_total_minor }) => grand_total_minor);
  const rest = dueFor(shown, false);
  const back = sum(owedBack);
  // What the shop keeps for somebody whose goods are gone is paid, too, until they have it back.
  const paid = sum(paidFor) + (isOpen ? 0 : back);
  const isUnavailable = isOpen && chosen.unavailable_at !== null;
  // One order is still to be paid, and for another one they have paid too much.
  const isBoth = isOpen && rest > 0 && back > 0;

  const over = { label: t('titipanHandover.over'), amount: back };
  const key = isLater ? 'preorderVisit.rest' : paid > 0 ? 'titipanHandover.rest' : 'titipanHandover.total';
  const rows = [
    ...(isOpen ? [] : rowsBetween(chosen, t)),
    { label: t('preorderPickup.totalTpl', { n: goods }), amount: total },
    { label: t('titipanHandover.paid'), amount: paid },
    ...(isBoth ? [over] : []),
  ];
  return {
    // Only where something was paid: else the total says it all.
    sums: [...(paid > 0 ? rows : []), ...refundedRow(chosen, t)],
    total: isUnavailable ? undefined : back > 0 && !isBoth ? over : { label: t(key), amount: rest },
  };
}
