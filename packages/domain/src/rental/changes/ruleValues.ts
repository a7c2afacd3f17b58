import { RENTAL_ADDED_TIME_CHARGES } from '../clock/choices.ts';
import type { RentalCategory } from '../config.ts';

/** What the rules of a category may be set to, the usual first. */
export const RENTAL_RULE_CHOICES = {
  prices_include_tax: ['tenant', 'include', 'exclude'],
  crossing_mode: ['split', 'higher', 'start'],
  midnight_mode: ['start_day', 'calendar_day'],
  timeup_gap: ['bill', 'free'],
  overtime_rate: ['window', 'package_start'],
  member_attach: ['from_now', 'whole'],
  fnb_tax_mode: ['item', 'category'],
  move_across: ['same_category', 'any'],
  cutoff_mode: ['keep_running', 'auto_stop'],
  package_extend_mode: ['choose', 'hourly', 'package'],
  added_time_charge: RENTAL_ADDED_TIME_CHARGES,
  dirty_after_stop: ['never', 'always', 'minutes'],
  no_bill_mode: ['ask', 'auto'],
} satisfies Partial<Record<keyof RentalCategory, readonly string[]>>;

/** The least and the most that a rule in minutes or rupiah may be. */
export const RENTAL_RULE_RANGES = {
  rounding_minutes: [1, 240],
  minimum_minutes: [0, 1440],
  grace_minutes: [0, 240],
  warning_minutes: [0, 240],
  max_pause_minutes: [1, 1440],
  dirty_after_stop_minutes: [1, 240],
  ot_ticket_grace_minutes: [0, 240],
  ot_table_charge_per_hour: [0, 1e9],
  min_spend_amount: [0, 1e9],
} satisfies Partial<Record<keyof RentalCategory, readonly [number, number]>>;
