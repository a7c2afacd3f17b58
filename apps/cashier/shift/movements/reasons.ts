import { asVertical, isShopVertical } from '@meradin/domain/outlet/vertical';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { ReasonPreset } from '@meradin/wire/outlet/reasonPresets';
import type { MovementPurpose, TillMovementType } from '@meradin/wire/shift/tillMovements';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import type { ExpenseCategory } from '../../api/shift/expenseCategories';
import type { Translate } from '../../i18n/translate';
import { expenseOf } from './purposes';

/** What cash is often paid out for, with the key of the expense category that it is. */
const BUILT_IN_REASON_CATEGORY: Readonly<Record<string, string>> = {
  'till.r.goods': 'bahan',
  'till.r.ice': 'bahan',
  'till.r.gas': 'gas_air',
  'till.r.cleaning': 'kebersihan',
  'till.r.parking': 'retribusi',
};

/** What others use up, a depot of gas and water sells. */
export const costAt = (outlet: Pick<Outlet, 'business_type'> | undefined, key: string | undefined) =>
  key === 'gas_air' && outlet?.business_type === 'galon_gas' ? 'bahan' : key;

const BUILT_IN: Record<TillMovementType, readonly string[]> = {
  pay_in: ['till.r.coins'],
  pay_out: Object.keys(BUILT_IN_REASON_CATEGORY),
  drop: ['till.r.safe'],
  no_sale: ['till.r.change', 'till.r.check'],
};

export interface ReasonChoice {
  text: string;
  /** What the cash is then booked as. */
  purpose?: MovementPurpose | undefined;
  /** As what it may have been written down to fall due. */
  dueAs?: string | undefined;
}

/** The business's own reasons, then the usual ones. */
export function reasonChoices(
  type: TillMovementType,
  presets: readonly ReasonPreset[],
  categories: readonly ExpenseCategory[],
  t: Translate,
  outlet = getTillOutlet(),
): ReasonChoice[] {
  const own = presets.map(({ label, expense_category_id: id }) => ({
    text: label.trim(),
    purpose: id ? expenseOf(categories.find((category) => category.id === id)?.id) : undefined,
  }));
  const isShop = isShopVertical(asVertical(outlet?.vertical));
  const unused = isShop ? 'till.r.ice' : 'till.r.goods';
  const usual = BUILT_IN[type].flatMap((key) => {
    if (key === unused) return [];
    const usually = BUILT_IN_REASON_CATEGORY[key];
    const idOf = (wanted = usually) => categories.find((each) => each.key === wanted)?.id;
    return {
      text: t(key),
      purpose: usually ? expenseOf(idOf(costAt(outlet, usually))) : undefined,
      dueAs: idOf(),
    };
  });
  const all = [...own, ...usual].filter(({ text }) => text !== '');
  return all.filter(({ text }, at) => all.findIndex((other) => other.text === text) === at);
}

/** What was typed counts first. */
export const movementReason = (note: string, chosen: string | undefined): string =>
  note.trim() || (chosen ?? '').trim();
