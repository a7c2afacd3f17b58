import { USUAL_CLEANING_MIN } from '@meradin/domain/rental/clock/choices';
import type { RentalCategory, RentalConfig, RentalOutlet } from '@meradin/domain/rental/config';
import { includesTax } from '@meradin/domain/rental/session/snapshot';
import type { Translate } from '../../../i18n/translate';
import { fmtIDR } from '../../../kit/format/money';
import { timeSpan } from '../../../kit/format/timeSpan';

export type RuleKey = Exclude<keyof RentalCategory, 'id' | 'kind' | 'name' | 'image_key'>;
export type RuleValue = string | number | boolean | null;

export interface RuleRow {
  key: RuleKey;
  /** Minutes, words, or none. */
  values: readonly RuleValue[];
  /** Another value than these can be typed. */
  typed?: 'minutes' | 'rupiah';
  /** Where another answer gives it a meaning. */
  isFor?: (about: RuleAbout) => boolean;
}

/** What the rules of a kind of rental depend on. */
export interface RuleAbout {
  category: RentalCategory;
  config: Pick<RentalConfig, 'kelas' | 'packages'>;
  outlet: Pick<RentalOutlet, 'service_charge_bp'>;
}

const hasMinimum = ({ category }: RuleAbout) => Boolean(category.min_spend_amount);

/** Whether players of this kind buy tickets. */
const sellsTickets = ({ category, config }: RuleAbout) =>
  config.packages.some(
    ({ kind, kelas_id }) =>
      kind === 'ticket' && config.kelas.find(({ id }) => id === kelas_id)?.category_id === category.id,
  );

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
      { key: 'min_spend_basis', values: ['bill', 'hour'], isFor: hasMinimum },
      { key: 'min_spend_nett', values: [false, true], isFor: hasMinimum },
      { key: 'grace_minutes', values: [0, 5, 10] },
      { key: 'crossing_mode', values: ['split', 'higher', 'start'] },
      { key: 'midnight_mode', values: ['start_day', 'calendar_day'] },
      { key: 'prices_include_tax', values: ['tenant', 'include', 'exclude'] },
      {
        key: 'service_on_time',
        values: [false, true],
        isFor: ({ category, outlet }) => category.service_on_time || outlet.service_charge_bp > 0,
      },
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
      { key: 'ot_ticket_overtime', values: [true, false], isFor: sellsTickets },
      {
        key: 'ot_ticket_grace_minutes',
        values: [0, 5, 10, 15],
        isFor: (about) => sellsTickets(about) && about.category.ot_ticket_overtime === true,
      },
      { key: 'package_extend_mode', values: ['choose', 'hourly', 'package'] },
      { key: 'added_time_charge', values: ['played', 'upfront'] },
      { key: 'member_attach', values: ['from_now', 'whole'] },
      { key: 'move_across', values: ['same_category', 'any'] },
      { key: 'no_bill_mode', values: ['ask', 'auto'] },
    ],
  },
];

const isRupiah = (key: RuleKey) => key === 'min_spend_amount';

/** A value as the picker offers it: no minimum spend and none at all are the same. */
export const ruleValue = (category: Pick<RentalCategory, RuleKey>, key: RuleKey): RuleValue => {
  const value = category[key];
  if (isRupiah(key)) return (value as number | null) || null;
  if (key === 'min_spend_basis') return value === 'hour' ? value : 'bill';
  return value ?? (key === 'min_spend_nett' || key === 'ot_ticket_overtime' ? false : null);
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
  if (isRupiah(key)) return value === null ? t('rental.cfg.option.none') : fmtIDR(Number(value));
  if (typeof value === 'boolean') return t(`rental.cfg.option.${key}.${value ? 'yes' : 'no'}`);
  if (key === 'rounding_minutes' && Number(value) <= 1) return t('rental.cfg.option.rounding_minutes.1');
  if (key === 'dirty_after_stop' && value === 'minutes') {
    const minutes = category.dirty_after_stop_minutes ?? USUAL_CLEANING_MIN;
    return t('rental.cfg.option.dirty_after_stop.minutes', { time: timeSpan(minutes, t) });
  }
  if (typeof value === 'number') return value === 0 ? t('rental.cfg.option.none') : timeSpan(value, t);
  if (value === null) return t(`rental.cfg.option.${key}.none`);
  return t(`rental.cfg.option.${key}.${value}`);
}

/** The category with another value of a rule. */
export function withRule(
  config: RentalConfig,
  category: RentalCategory,
  key: RuleKey,
  value: RuleValue,
): RentalCategory {
  // Whoever types a minimum means prices as guests read them; after that the row for it is theirs.
  if (key === 'min_spend_amount' && value && !category.min_spend_amount && includesTax(config, category)) {
    return { ...category, min_spend_amount: Number(value), min_spend_nett: true };
  }
  if (key !== 'dirty_after_stop') return { ...category, [key]: value };
  const minutes = value === 'minutes' ? (category.dirty_after_stop_minutes ?? USUAL_CLEANING_MIN) : null;
  return { ...category, dirty_after_stop: value as string, dirty_after_stop_minutes: minutes };
}
