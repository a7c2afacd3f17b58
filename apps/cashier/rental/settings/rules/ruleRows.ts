import { USUAL_CLEANING_MIN } from '@meradin/domain/rental/clock/choices';
import type { RentalCategory } from '@meradin/domain/rental/config';
import type { Translate } from '../../../i18n/translate';
import { fmtIDR } from '../../../kit/format/money';
import { fmtHourLabelT } from '../../fmtHourLabelT';

export type RuleKey = Exclude<keyof RentalCategory, 'id' | 'kind' | 'name' | 'image_key'>;
export type RuleValue = string | number | null;

export interface RuleRow {
  key: RuleKey;
  /** Minutes, words, or none. */
  values: readonly RuleValue[];
  /** Another value than these can be typed. */
  typed?: 'minutes' | 'rupiah';
}

export interface RuleGroup {
  id: 'time' | 'floor' | 'special';
  rows: readonly RuleRow[];
}

/** In the order in which people ask about them. */
export const RULE_GROUPS: readonly RuleGroup[] = [
  {
    id: 'time',
    rows: [
      { key: 'rounding_minutes', values: [1, 5, 10, 15, 30, 60] },
      { key: 'minimum_minutes', values: [0, 30, 60, 120] },
      { key: 'min_spend_amount', values: [null], typed: 'rupiah' },
      { key: 'grace_minutes', values: [0, 5, 10] },
      { key: 'crossing_mode', values: ['split', 'higher', 'start'] },
      { key: 'midnight_mode', values: ['start_day', 'calendar_day'] },
      { key: 'prices_include_tax', values: ['tenant', 'include', 'exclude'] },
    ],
  },
  {
    id: 'floor',
    rows: [
      { key: 'warning_minutes', values: [0, 5, 10, 15] },
      { key: 'cutoff_mode', values: ['keep_running', 'auto_stop'] },
      { key: 'max_pause_minutes', values: [15, 30, 60, null] },
      { key: 'dirty_after_stop', values: ['never', 'always', 'minutes'] },
    ],
  },
  {
    id: 'special',
    rows: [
      { key: 'timeup_gap', values: ['bill', 'free'] },
      { key: 'overtime_rate', values: ['window', 'package_start'] },
      { key: 'package_extend_mode', values: ['choose', 'hourly', 'package'] },
      { key: 'added_time_charge', values: ['played', 'upfront'] },
      { key: 'member_attach', values: ['from_now', 'whole'] },
      { key: 'move_across', values: ['same_category', 'any'] },
      { key: 'fnb_tax_mode', values: ['item', 'category'] },
      { key: 'no_bill_mode', values: ['ask', 'auto'] },
    ],
  },
];

/** A value as the picker offers it: no minimum spend and none at all are the same. */
export const ruleValue = (category: Pick<RentalCategory, RuleKey>, key: RuleKey): RuleValue => {
  const value = category[key];
  if (key === 'min_spend_amount') return (value as number | null) || null;
  return typeof value === 'boolean' ? null : (value ?? null);
};

/** The choices of a row with the present one among them, whoever has set it. */
export function choicesOf({ values }: RuleRow, value: RuleValue): readonly RuleValue[] {
  if (values.includes(value) || typeof value !== 'number') return values;
  const numbers = [...values.filter((each) => each !== null), value].sort((a, b) => Number(a) - Number(b));
  return values.includes(null) ? [...numbers, null] : numbers;
}

export function valueText(
  category: Pick<RentalCategory, RuleKey>,
  key: RuleKey,
  value: RuleValue,
  t: Translate,
) {
  if (key === 'min_spend_amount') return value === null ? t('rental.cfg.option.none') : fmtIDR(Number(value));
  if (key === 'rounding_minutes' && Number(value) <= 1) return t('rental.cfg.option.rounding_minutes.1');
  if (key === 'dirty_after_stop' && value === 'minutes') {
    const minutes = category.dirty_after_stop_minutes ?? USUAL_CLEANING_MIN;
    return t('rental.cfg.option.dirty_after_stop.minutes', { time: fmtHourLabelT(minutes, t) });
  }
  if (typeof value === 'number') return value === 0 ? t('rental.cfg.option.none') : fmtHourLabelT(value, t);
  if (value === null) return t(`rental.cfg.option.${key}.none`);
  return t(`rental.cfg.option.${key}.${value}`);
}

/** The category with another value of a rule. */
export function withRule(category: RentalCategory, key: RuleKey, value: RuleValue): RentalCategory {
  if (key !== 'dirty_after_stop') return { ...category, [key]: value };
  const minutes = value === 'minutes' ? (category.dirty_after_stop_minutes ?? USUAL_CLEANING_MIN) : null;
  return { ...category, dirty_after_stop: value as string, dirty_after_stop_minutes: minutes };
}
