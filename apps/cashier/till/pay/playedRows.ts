import { lineDiscountGross, lineGross } from '@meradin/domain/bill/billLine';
import { addAmounts } from '@meradin/domain/money/amounts';
import { playedTime } from '@meradin/domain/rental/bill/timeDetail';
import { taxCodeLabel } from '../../i18n/taxLabels';
import type { Translate } from '../../i18n/translate';
import type { CartLine } from '../../order/cartLine';
import { playedText } from '../../order/playedText';
import type { DueRow } from '../../payment/DueHead';
import type { DueBill } from './dueBill';

/** What guests ask before they pay for hours: when they played, the tax on that, and what they have paid already. */
export function playedRows(
  { cart, totals }: Pick<DueBill, 'cart' | 'totals'>,
  t: Translate,
  locale: string,
): DueRow[] {
  const isTime = ({ lineKind = 'item' }: CartLine) => lineKind !== 'item';
  const played = cart.order.filter(isTime).map((line): DueRow => {
    // Time past a ticket and what was taken off have no clock of their own.
    const time = playedTime(line.rentalDetail);
    const amount = lineGross(line) - lineDiscountGross(line);
    return { label: line.name, ...(time && { detail: playedText(time, t, locale) }), amount };
  });
  if (played.length === 0) return [];
  const tax = totals.taxAddedByCode.get('PAJAK_HIBURAN') ?? 0;
  const rest = totals.total - addAmounts(played.map(({ amount }) => amount)) - tax;
  const rounding = totals.totalRounded - totals.total;
  return [
    ...played,
    ...(tax > 0 ? [{ label: taxCodeLabel('PAJAK_HIBURAN', t), amount: tax }] : []),
    ...(cart.order.every(isTime) ? [] : [{ label: t('order.title'), amount: rest }]),
    ...(rounding === 0 ? [] : [{ label: t('totals.rounding'), amount: rounding }]),
    ...(cart.paidToDate > 0 ? [{ label: t('slip.paidAhead'), amount: -cart.paidToDate }] : []),
  ];
}
