/*
 * Builds the one-line summary of down payment, free cancelling and reminder, joined by dots.
 */
import { formatIDR } from '@meradin/domain/money/formatIDR';
import type { BookingSettings } from '@meradin/wire/booking/bookingSettings';
import type { Translate } from '../../i18n/translate';
import { percentOfBp } from '../../kit/format/percent';

type Rules = Pick<BookingSettings, 'dp_mode' | 'dp_value' | 'free_cancel_hours' | 'reminder_hours_before'>;

/** How an outlet takes bookings, in a line. */
export function bookingSummaryText(rules: Rules, t: Translate): string {
  const { dp_mode, dp_value, free_cancel_hours: free, reminder_hours_before: ahead } = rules;
  // Both formats are worked out and dp_mode picks one: 1_250 is 12,5% under percent, but an amount
  // in rupiah under fixed.
  const asked = { percent: percentOfBp(dp_value), fixed: formatIDR(dp_value), none: '' }[dp_mode];
  // Zero hours are asked about first, since 0 % 24 is 0 too and would read as 0 days. 24 becomes 1
  // day, 36 stays in hours.
  return [
    asked ? t('booking.set.sum.dp', { amount: asked }) : t('booking.set.sum.noDp'),
    free > 0 ? t('booking.set.sum.free', { n: free }) : t('booking.set.sum.noFree'),
    ahead === 0
      ? t('booking.set.sum.noReminder')
      : ahead % 24 === 0
        ? t('booking.set.sum.remindDays', { n: ahead / 24 })
        : t('booking.set.sum.remindHours', { n: ahead }),
  ].join(' · ');
}
