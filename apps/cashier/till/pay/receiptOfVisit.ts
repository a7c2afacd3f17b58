import { addAmounts } from '@meradin/domain/money/amounts';
import type { Tender } from '@meradin/wire/bills/bills';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { tenderOfQueued } from '../../api/payment/queuedTender';
import type { Translate } from '../../i18n/translate';
import { dayLabel } from '../../kit/dates/dayLabel';
import { fmtNum } from '../../kit/format/money';
import type { ReceiptSnapshot } from '../../payment/receiptSnapshot';
import { amountOf, receiptTenders } from '../../payment/tenders';
import type { SentVisit } from '../../preorder/visit/sendVisit';
import type { Visit } from '../../preorder/visit/visitOf';
import { saidNumber } from '../../titipan/board/goodsWords';
import { receiptOf } from './receiptOf';

/** What went home and what was paid for the rest, as far as it is booked: nobody holds a paper for money that wasn't taken. */
export function receiptOfVisit(
  {
    visit,
    sent,
    tenders,
    outlet,
    name,
  }: {
    visit: Visit;
    sent: SentVisit;
    tenders: readonly Tender[];
    outlet: Outlet;
    name: string;
  },
  about: Pick<ReceiptSnapshot, 'tenantName' | 'cashierName' | 'receiptNumber'>,
  { t, locale }: { t: Translate; locale: string },
): ReceiptSnapshot {
  const ordered = sent.ahead.filter(({ row }) => row);
  const deposits = addAmounts(ordered.map(({ paid }) => paid));
  const { cart, totals } = visit.sale ?? visit.ahead[0]!;
  const goods = receiptOf(
    { cart: visit.sale ? cart : { ...cart, order: [] }, totals, tenders: [], outlet },
    about,
  );
  const taken = visit.sale
    ? goods
    : { ...goods, subtotal: 0, discount: 0, promotions: [], taxLines: [], roundingAdjustment: 0, total: 0 };
  const total = taken.total - (taken.roundingAdjustment ?? 0) + deposits;
  const paid = bookedOf(tenders, sent);
  // The whole sum was rounded, and not each part of it.
  const rounding = amountOf(paid) - total;
  return {
    ...taken,
    orderCustomerName: name,
    lines: [
      ...taken.lines,
      ...ordered.map(({ row, write, paid }) => ({
        name: t('preorderVisit.line', { nota: saidNumber(row!), goods: write.title }),
        quantity: '1',
        line_total: paid,
        rows: [
          { text: t('preorderCart.ready', { day: dayLabel(write.readyDate, locale) }) },
          ...(row!.balance_minor > 0
            ? [{ text: t('preorderVisit.later', { amount: fmtNum(row!.balance_minor) }) }]
            : []),
        ],
      })),
    ],
    subtotal: taken.subtotal + deposits,
    roundingAdjustment: rounding,
    total: total + rounding,
    ...receiptTenders(paid, 0),
  };
}

/** What was refused goes back by the way that it came in. */
function bookedOf(tenders: readonly Tender[], { ahead }: SentVisit): Tender[] {
  const unbooked = ahead.flatMap((ordered) => ordered.unbooked);
  const backBy = new Map<string, number>();
  for (const { method, custom_method_id = '', amount } of unbooked.map(tenderOfQueued)) {
    const way = method + custom_method_id;
    backBy.set(way, (backBy.get(way) ?? 0) + amount);
  }
  return tenders.map((tender) => {
    const { amount, method, custom_method_id = '', tendered_amount } = tender;
    const way = method + custom_method_id;
    const back = Math.min(amount, backBy.get(way) ?? 0);
    backBy.set(way, (backBy.get(way) ?? 0) - back);
    const booked = amount - back;
    return {
      ...tender,
      amount: booked,
      ...(tendered_amount && { change_amount: tendered_amount - booked }),
    };
  });
}
