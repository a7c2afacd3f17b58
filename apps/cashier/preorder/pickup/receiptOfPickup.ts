import { addAmounts } from '@meradin/domain/money/amounts';
import type { Tender } from '@meradin/wire/bills/bills';
import type { Translate } from '../../i18n/translate';
import type { ReceiptSnapshot } from '../../payment/receiptSnapshot';
import { saidNumber } from '../../titipan/board/goodsWords';
import { receiptOfGoods } from '../../titipan/handover/paidGoods';
import type { Preorder } from '../board/preorder';
import { dueFor } from './planPickup';

/** One receipt for all that left together. */
export function receiptOfPickup(
  preorders: readonly Preorder[],
  tender: Tender | undefined,
  words: { t: Translate; locale: string },
): ReceiptSnapshot {
  const sum = (of: (preorder: Preorder) => number) => addAmounts(preorders.map(of));
  const rounding = tender?.method === 'cash' ? dueFor(preorders, true) - dueFor(preorders, false) : 0;
  const grand_total = sum((each) => each.grand_total_minor) + rounding;
  const all = {
    ...preorders[0]!,
    lines: preorders.flatMap(({ lines }) => lines),
    grand_total_minor: grand_total,
    paid_minor: sum((each) => each.paid_minor),
    bill: {
      subtotal: sum(({ bill }) => bill.subtotal),
      tax_total: sum(({ bill }) => bill.tax_total),
      discount_total: sum(({ bill }) => bill.discount_total),
      service_charge_total: sum(({ bill }) => bill.service_charge_total),
      rounding_adjustment: rounding + sum(({ bill }) => bill.rounding_adjustment),
      grand_total,
    },
  };
  const receipt = receiptOfGoods(all, tender ? [tender] : [], words);
  return { ...receipt, receiptNumber: preorders.map(saidNumber).join(', ') };
}
