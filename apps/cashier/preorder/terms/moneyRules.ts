/*
 * Lists the rules for the deposit and the cancelling fee, and works out what has to be saved when
 * one of them changes. The row for a figure depends on the kind: none at all for 'none', otherwise
 * a percentage or rupiah.
 */
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import type { Rule } from '../../kit/settings/RuleRows';

const MOST_RUPIAH = 999_999_999;
const inRupiah = { type: 'count', max: MOST_RUPIAH, unit: '', money: true } as const;
/**
 * Percentages are kept a hundredfold in whole numbers: 12.5% is 1_250.
 */
const inPercent = { type: 'percent', kept: 100 } as const;

type DepositField = 'dp_default_kind' | 'dp_default_value' | 'min_deposit_bp' | 'cashier_may_change_dp';
type FeeField = 'cancel_fee_kind' | 'cancel_fee_value';

/** What customers pay ahead. */
export const depositRules = ({ dp_default_kind: kind }: TitipanSettings): Rule<DepositField>[] => [
  { field: 'dp_default_kind', type: 'choice', options: ['pct', 'fixed', 'none'] },
  ...(kind === 'none'
    ? []
    : [{ field: 'dp_default_value', ...(kind === 'pct' ? inPercent : inRupiah) } as const]),
  { field: 'min_deposit_bp', ...inPercent, hasDesc: true },
  { field: 'cashier_may_change_dp', type: 'toggle' },
];

/** What the shop keeps when they change their mind. */
export const feeRules = ({ cancel_fee_kind: kind }: TitipanSettings): Rule<FeeField>[] => [
  { field: 'cancel_fee_kind', type: 'choice', options: ['fixed', 'percent', 'none'] },
  ...(kind === 'none'
    ? []
    : [{ field: 'cancel_fee_value', ...(kind === 'percent' ? inPercent : inRupiah) } as const]),
];

/** An amount in one unit means nothing in the other. */
const FIRST_VALUE: Record<string, number> = { pct: 5_000, percent: 1_000 };

export function moneyChange(field: string, value: boolean | number | string): TitipanSettings {
  // Looked up for every change but used only when a kind changes. 'percent' begins at 1_000, which
  // is 10%; 'fixed' and 'none' are not in the table and begin at 0. Without it, a fee of 25_000
  // rupiah would turn into 250%.
  const first = FIRST_VALUE[String(value)] ?? 0;
  return {
    [field]: value,
    ...(field === 'dp_default_kind' && { dp_default_value: first }),
    ...(field === 'cancel_fee_kind' && { cancel_fee_value: first }),
  };
}
