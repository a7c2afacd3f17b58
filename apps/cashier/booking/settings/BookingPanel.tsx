import type { BookingSettingsAnswer } from '@meradin/wire/booking/bookingSettings';
import { fetchBookingSettings, patchBookingSettings } from '../../api/booking/bookingSettings';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import type { Rule } from '../../kit/settings/RuleRows';
import { type RulesCard, RulesPanel } from '../../kit/settings/RulesPanel';
import { type BookingRule, effectOf } from './effects';
import { HoursCard } from './HoursCard';

const [DAY_MIN, YEAR_DAYS, MOST] = [1440, 730, 900_000_000_000];
/** What a deposit begins with, until somebody sets their own. */
const USUAL_DP = { none: 0, percent: 2_000, fixed: 50_000 };
const LEAST: Partial<Record<BookingRule, number>> = {
  slot_step_min: 5,
  dp_hold_min: 5,
  horizon_days: 1,
  credit_valid_days: 1,
};

const count = (field: BookingRule, unit: 'min' | 'hour' | 'day' | 'hoursBefore', max: number) =>
  ({ field, type: 'count', unit: `booking.set.${unit}`, max }) as const;
const toggle = (field: BookingRule) => ({ field, type: 'toggle' }) as const;
const choice = (field: BookingRule, options: readonly string[]) =>
  ({ field, type: 'choice', options }) as const;

/** Only what matters with the other choices. */
function cardsOf(rules: BookingSettingsAnswer): RulesCard<BookingRule>[] {
  const { dp_mode, free_cancel_hours, late_cancel_action } = rules;
  const isLateLost = free_cancel_hours > 0 && late_cancel_action === 'forfeit_percent';
  const dpValue: Record<string, Rule<BookingRule>[]> = {
    percent: [{ field: 'dp_value', type: 'percent', kept: 100 }],
    fixed: [{ ...count('dp_value', 'min', MOST), money: true }],
  };
  return [
    {
      icon: I.Wallet,
      title: 'dp',
      rules: [
        choice('dp_mode', ['none', 'percent', 'fixed']),
        ...(dpValue[dp_mode] ?? []),
        count('dp_hold_min', 'min', 7 * DAY_MIN),
      ],
    },
    {
      icon: I.X,
      title: 'cancel',
      rules: [
        { ...count('free_cancel_hours', 'hoursBefore', DAY_MIN), none: 'booking.set.free' },
        ...(free_cancel_hours > 0
          ? [choice('late_cancel_action', ['credit', 'forfeit_percent', 'forfeit'])]
          : []),
        ...(isLateLost ? [{ field: 'late_cancel_pct', type: 'percent', kept: 1 } as const] : []),
        count('no_show_grace_min', 'min', DAY_MIN),
        count('no_show_after_min', 'min', DAY_MIN),
        choice('no_show_dp_action', ['ask', 'credit', 'refund', 'forfeit']),
        count('credit_valid_days', 'day', 3650),
      ],
    },
    {
      icon: I.Send,
      title: 'messages',
      byWhatsApp: true,
      rules: [
        toggle('confirm_whatsapp'),
        { ...count('reminder_hours_before', 'hoursBefore', DAY_MIN), none: 'booking.set.never' },
        { ...count('reminder2_hours_before', 'hoursBefore', DAY_MIN), none: 'booking.set.never' },
        toggle('no_show_whatsapp'),
        { field: 'quiet_from', type: 'time' },
        { field: 'quiet_until', type: 'time' },
      ],
    },
    {
      icon: I.User,
      title: 'link',
      byWhatsApp: true,
      rules: [
        toggle('customer_can_reschedule'),
        ...(rules.customer_can_reschedule
          ? [{ ...count('reschedule_until_hours', 'hoursBefore', DAY_MIN), none: 'booking.set.free' }]
          : []),
        toggle('customer_can_cancel'),
        count('link_undo_hours', 'hour', DAY_MIN),
      ],
    },
    {
      icon: I.Plus,
      title: 'new',
      rules: [
        count('slot_step_min', 'min', 240),
        // Also for customers who ask for an hour on the outlet's page.
        { ...count('lead_min', 'min', 30 * DAY_MIN), none: 'booking.set.free' },
        count('horizon_days', 'day', YEAR_DAYS),
        choice('price_mode', ['at_booking', 'at_arrival']),
        toggle('walkin_blocks_calendar'),
        { field: 'any_staff_label', type: 'text' },
      ],
    },
  ];
}

/** How an outlet takes bookings: when, for how much ahead, and what becomes of those who don't come. */
export function BookingPanel() {
  const t = useT();
  const locale = useLocale();
  const outletId = useTillOutlet()?.id;
  return (
    <RulesPanel<BookingSettingsAnswer, BookingRule>
      prefix="booking.set"
      fetch={fetchBookingSettings}
      patch={patchBookingSettings}
      top={({ hours }) => outletId && <HoursCard outletId={outletId} hours={hours} />}
      cards={cardsOf}
      effectOf={(field, rules) => effectOf(field, rules, t, locale)}
      changeOf={(field, value) => {
        if (field === 'dp_mode') {
          const dp_mode = value as keyof typeof USUAL_DP;
          return { dp_mode, dp_value: USUAL_DP[dp_mode] };
        }
        return { [field]: typeof value === 'number' ? Math.max(value, LEAST[field] ?? 0) : value };
      }}
    />
  );
}
