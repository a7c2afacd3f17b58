/** The most that any amount of a booking may be, in rupiah. */
export const SERVICE_BOOKING_MONEY_CAP = 900_000_000_000;

export type BookingDpMode = 'none' | 'fixed' | 'percent';

/** `value` is rupiah for "fixed", basis points for "percent". */
export interface BookingDpRule {
  mode: BookingDpMode;
  value: number;
}

/** A booked service; without a mode of its own it follows the outlet's rule. */
export interface BookingDpLine {
  price_minor: number;
  dp_mode?: BookingDpMode | null;
  dp_value?: number | null;
}

const FULL_BP = 10_000;
/** Minimums are asked in whole thousands. */
const STEP = 1_000;

export function serviceBookingDPRuleValid(mode: string, value: number): boolean {
  if (mode === 'none') return true;
  const most = mode === 'fixed' ? SERVICE_BOOKING_MONEY_CAP : mode === 'percent' ? FULL_BP : -1;
  return Number.isInteger(value) && value >= 0 && value <= most;
}

/** The least a customer pays to book these services. */
export function serviceBookingDPMinimum(outletRule: BookingDpRule, lines: readonly BookingDpLine[]): number {
  const rules = lines.map((line) => ownRule(line) ?? outletRule);
  const total = lines.reduce((sum, line) => sum + line.price_minor, 0);
  const valid =
    [outletRule, ...rules].every((rule) => serviceBookingDPRuleValid(rule.mode, rule.value)) &&
    lines.every((line) => Number.isInteger(line.price_minor) && line.price_minor >= 0) &&
    total <= SERVICE_BOOKING_MONEY_CAP;
  if (!valid) throw new Error('booking_dp_invalid');

  // In ten-thousandths of a rupiah, so that percentages add up before anything is rounded.
  let due = 0;
  lines.forEach((line, index) => {
    const { mode, value } = rules[index]!;
    if (mode === 'percent') due += line.price_minor * value;
  });
  // Services that follow the outlet share its one rule, so its fixed amount counts once a booking.
  for (const { mode, value } of new Set(rules)) if (mode === 'fixed') due += value * FULL_BP;

  return Math.min(Math.ceil(due / (STEP * FULL_BP)) * STEP, total);
}

function ownRule({ dp_mode: mode, dp_value: value }: BookingDpLine): BookingDpRule | null {
  return mode == null ? null : { mode, value: value ?? 0 };
}
