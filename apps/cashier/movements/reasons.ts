import type { ReasonPreset } from '@meradin/wire/reasonPresets';
import type { TillMovementType } from '@meradin/wire/tillMovements';
import type { ExpenseCategory } from '../api/expenseCategories';
import type { Translate } from '../i18n/translate';

/** What cash is often paid out for, with the key of the expense category that it is. */
export const BUILT_IN_REASON_CATEGORY: Readonly<Record<string, string>> = {
  'till.r.ice': 'bahan',
  'till.r.gas': 'gas_air',
  'till.r.cleaning': 'kebersihan',
  'till.r.parking': 'retribusi',
};

const BUILT_IN: Record<TillMovementType, readonly string[]> = {
  pay_in: ['till.r.coins'],
  pay_out: Object.keys(BUILT_IN_REASON_CATEGORY),
  drop: ['till.r.safe'],
  no_sale: ['till.r.change', 'till.r.check'],
};

export interface ReasonChoice {
  text: string;
  /** Of the expense that it is. */
  categoryId?: string | undefined;
}

/** The business's own reasons, then the usual ones. */
export function reasonChoices(
  type: TillMovementType,
  presets: readonly ReasonPreset[],
  categories: readonly ExpenseCategory[],
  t: Translate,
): ReasonChoice[] {
  const own = presets.map(({ label, expense_category_id: id }) => ({
    text: label.trim(),
    categoryId: categories.find((category) => category.id === id)?.id,
  }));
  const usual = BUILT_IN[type].map((key) => ({
    text: t(key),
    categoryId: categories.find((category) => category.key === BUILT_IN_REASON_CATEGORY[key])?.id,
  }));
  const all = [...own, ...usual].filter(({ text }) => text !== '');
  return all.filter(({ text }, at) => all.findIndex((other) => other.text === text) === at);
}

/** What was typed counts first. */
export const movementReason = (note: string, chosen: string | undefined): string =>
  note.trim() || (chosen ?? '').trim();
