/*
 * Folds several orders into one receipt. Their sums are put into a single made-up order, which
 * receiptOfGoods turns into the basic snapshot; lines, numbers and notes are then written over it,
 * because they have to be told apart by order. stayingText gives the note for each order left
 * behind.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { outletClock } from '@meradin/domain/schedule/businessDay';
import { localDate } from '@meradin/domain/schedule/localDate';
import type { Tender } from '@meradin/wire/bills/bills';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import type { Translate } from '../../i18n/translate';
import { dayLabel } from '../../kit/dates/dayLabel';
import { fmtNum } from '../../kit/format/money';
import type { ReceiptSnapshot } from '../../payment/receiptSnapshot';
import { lineSummary, saidNumber } from '../../titipan/board/goodsWords';
import { goodsLines, receiptOfGoods } from '../../titipan/handover/paidGoods';
import type { Preorder } from '../board/preorder';
import { serialsOf } from './handOverAll';
import type { Leaving } from './PickupDetails';
import { dueFor } from './planPickup';

/** One receipt for all that left together, with what the same customer still waits for. */
export function receiptOfPickup(
  preorders: readonly Preorder[],
  tender: Tender | undefined,
  { leaving, staying }: { leaving: Leaving; staying: readonly Preorder[] },
  words: { t: Translate; locale: string },
): ReceiptSnapshot {
  const sum = (of: (preorder: Preorder) => number) => addAmounts(preorders.map(of));
  // The difference that cash makes to the whole payment: where 22.830 is rounded to 22.800 it is
  // -30. Any other way of paying, or none, gives 0.
  const rounding = tender?.method === 'cash' ? dueFor(preorders, true) - dueFor(preorders, false) : 0;
  const grand_total = sum((each) => each.grand_total_minor) + rounding;
  // The first order lends every field that isn't summed here, so the list must not be empty.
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
  // Serials are typed per order, so they go on the first line of that order's goods. Building the
  // lines from the merged order would lose where one order ends and the next begins.
  return {
    ...receipt,
    lines: preorders.flatMap(({ order_id, lines }) =>
      goodsLines(lines, words.locale).map((line, at) =>
        at === 0 ? { ...line, serial_nos: serialsOf(leaving.serials[order_id]) } : line,
      ),
    ),
    receiptNumber: preorders.map(saidNumber).join(', '),
    goods: {
      nota_number: preorders.map(({ nota_number }) => nota_number).join(', '),
      picked_up_by: leaving.by.trim() || undefined,
    },
    notes: staying.map((each) => stayingText(each, words)),
  };
}

/** What somebody still waits for who has fetched another order. */
export function stayingText(each: Preorder, { t, locale }: { t: Translate; locale: string }): string {
  // The day is that of the outlet, not of UTC: with an offset of 420 minutes, 18:00 UTC is already
  // 01:00 on the next day.
  const day = dayLabel(
    localDate(Date.parse(each.ready_at), outletClock(getTillOutlet()).utcOffsetMin),
    locale,
  );
  // A ready order says so instead of naming a day, and the amount is left off when nothing is
  // owed: 'staying C-0005 Termos · isReady · later 22.800' in the test.
  return [
    t('preorderPickup.staying', { goods: `${saidNumber(each)} ${lineSummary(each, locale)}` }),
    each.status === 'ready' ? t('preorderPickup.isReady') : t('preorderPickup.dayTpl', { day }),
    ...(each.balance_minor > 0 ? [t('preorderVisit.later', { amount: fmtNum(each.balance_minor) })] : []),
  ].join(' · ');
}
