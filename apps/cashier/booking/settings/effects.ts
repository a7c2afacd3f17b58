/*
 * Works out an example for a booking setting from the rules as they stand, and puts it into a
 * translated sentence. The down payment, the refund and the reminder time come from the domain
 * functions, fed with a fixed price, a fixed amount paid and a fixed appointment, so the example
 * follows the rules and not today's date. Where there is nothing to show, the answer is undefined.
 */
import { serviceBookingCancelOutcome } from '@meradin/domain/booking/cancelOutcome';
import { type BookingDpMode, serviceBookingDPMinimum } from '@meradin/domain/booking/downPayment';
import { serviceBookingReminderSendAt } from '@meradin/domain/booking/reminderTime';
import { formatIDR } from '@meradin/domain/money/formatIDR';
import type { BookingSettings, BookingSettingsAnswer } from '@meradin/wire/booking/bookingSettings';
import type { Translate } from '../../i18n/translate';
import { clockOfMinute } from '../../kit/format/clock';
import { weekHours } from './weekHours';

export type BookingRule = Exclude<keyof BookingSettings, 'version'>;

const [PRICE, PAID] = [200_000, 100_000];
const [HOUR_MS, DAY_MS] = [3_600_000, 86_400_000];
/** A Saturday at ten, by a clock that is UTC. */
const APPOINTMENT = Date.UTC(2024, 0, 6, 10);

/** A setting told by what happens with it. */
export function effectOf(
  field: BookingRule,
  rules: BookingSettingsAnswer,
  t: Translate,
  locale: string,
): string | undefined {
  const say = (what: string, values?: Record<string, string | number>) => t(`booking.set.${what}`, values);
  // Null from the domain function means no reminder, and then no sentence. With quiet hours from
  // 21:00 to 08:00, 3 hours before ten would be 07:00 and comes out as 08:00.
  const remindedAt = (hoursBefore: number) => {
    const { quiet_from, quiet_until } = rules;
    const sent = serviceBookingReminderSendAt(APPOINTMENT, hoursBefore, quiet_from, quiet_until, 0);
    return sent === null
      ? undefined
      : say('reminder.effect', { at: dayAndTime(APPOINTMENT, locale), sent: dayAndTime(sent, locale) });
  };
  switch (field) {
    case 'slot_step_min': {
      // The first open day counting from Monday. With the whole week closed, the times start at
      // midnight.
      const opens = weekHours(rules.hours).find(({ closed }) => !closed)?.open_min ?? 0;
      // The remainder keeps late times on the clock: from 1380 in steps of 45, the third is 1470,
      // shown as minute 30.
      const times = [0, 1, 2].map((at) => clockOfMinute((opens + at * rules.slot_step_min) % 1440, locale));
      return say('slot_step_min.effect', { times: times.join(', ') });
    }
    case 'walkin_blocks_calendar':
      return say(`walkin_blocks_calendar.${rules.walkin_blocks_calendar ? 'on' : 'off'}`);
    case 'price_mode':
    case 'no_show_dp_action':
      return say(`${field}.${rules[field]}.effect`);
    case 'dp_mode': {
      const rule = { mode: rules.dp_mode as BookingDpMode, value: rules.dp_value };
      const dp = serviceBookingDPMinimum(rule, [{ price_minor: PRICE }]);
      return say(`dp_mode.${rules.dp_mode}.effect`, { price: formatIDR(PRICE), dp: formatIDR(dp) });
    }
    case 'dp_hold_min':
      return say('dp_hold_min.effect', { n: rules.dp_hold_min });
    case 'free_cancel_hours': {
      const n = rules.free_cancel_hours;
      return n ? say('free_cancel_hours.effect', { n }) : say('free_cancel_hours.any');
    }
    case 'late_cancel_action': {
      // The example must fall where cancelling is no longer free: 24 free hours give 5, and 3 give
      // 2. With 1 or 0 no whole hour is left, so there is no example.
      const n = Math.min(5, rules.free_cancel_hours - 1);
      if (n < 1) return undefined;
      const about = { paid: PAID, reason: 'shop', minutes_before: n * 60, choice: null } as const;
      const { refund } = serviceBookingCancelOutcome({ rule: rules, ...about });
      const money = { dp: formatIDR(PAID), back: formatIDR(refund) };
      return say(`late_cancel_action.${rules.late_cancel_action}.effect`, { n, ...money });
    }
    case 'lead_min':
      return rules.lead_min ? say('lead_min.effect', { n: rules.lead_min }) : undefined;
    case 'reminder_hours_before':
    case 'reminder2_hours_before':
      return remindedAt(rules[field]);
    case 'quiet_until':
      return say('quiet_until.effect');
    default:
      return undefined;
  }
}

/**
 * Reads the day and the time both as UTC, so the device's time zone can't shift them. Ten o'clock
 * is 36_000_000 ms into the day, which over 60_000 is minute 600.
 */
function dayAndTime(ms: number, locale: string): string {
  const day = new Intl.DateTimeFormat(locale, { weekday: 'short', timeZone: 'UTC' }).format(new Date(ms));
  return `${day} ${clockOfMinute((ms % DAY_MS) / (HOUR_MS / 60), locale)}`;
}
