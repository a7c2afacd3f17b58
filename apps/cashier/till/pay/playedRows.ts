import { lineDiscountGross, lineGross } from '@meradin/domain/bill/billLine';
import { playedTime } from '@meradin/domain/rental/bill/timeDetail';
import { taxCodeLabel } from '../../i18n/taxLabels';
import type { Translate } from '../../i18n/translate';
import { playedText } from '../../order/playedText';
import type { DueRow } from '../../payment/DueHead';
import type { DueBill } from './dueBill';

/** What guests ask before they pay for hours: when they played, the tax on that, and what they have paid already. */
export function playedRows(
  { cart, totals }: Pick<DueBill, 'cart' | 'totals'>,
  t: Translate,
  locale: string,
): DueRow[] {
  const played = cart.order.flatMap((line): DueRow[] => {
    const time = playedTime(line.rentalDetail);
    if (!time) return [];
    const amount = lineGross(line) - lineDiscountGross(line);
    return [{ label: line.name, detail: playedText(time, t, locale), amount }];
  });
  if (played.length === 0) return [];
  const tax = totals.taxAddedByCode.get('PAJAK_HIBURAN') ?? 0;
  return [
    ...played,
    ...(tax > 0 ? [{ label: taxCodeLabel('PAJAK_HIBURAN', t), amount: tax }] : []),
    ...(cart.paidToDate > 0 ? [{ label: t('slip.paidAhead'), amount: -cart.paidToDate }] : []),
  ];
}
