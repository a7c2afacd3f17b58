/*
 * Settles what cash that moves through the till may be booked as, whether enough is known to save
 * it, and how the booking reads in a few words. The kinds offered per movement type start a
 * purpose, the check names the first thing it still lacks, and the label functions turn it into
 * text with the translator they are given. Nothing is kept here between calls. The one thing read
 * from outside is the till's outlet, which decides how goods are named.
 */
import { asVertical, isShopVertical } from '@meradin/domain/outlet/vertical';
import type { MovementPurpose, TillMovementType } from '@meradin/wire/shift/tillMovements';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import type { ExpenseCategory } from '../../api/shift/expenseCategories';
import type { Translate } from '../../i18n/translate';

export type PurposeKind = Exclude<MovementPurpose['kind'], 'opening_float'>;

/** What cash that goes out or comes in may be for. */
export const PURPOSES: Partial<Record<TillMovementType, readonly PurposeKind[]>> = {
  pay_out: ['expense', 'transfer', 'staff_advance'],
  pay_in: ['staff_advance_repayment', 'owner_capital'],
};

/**
 * A transfer gets a target at once, while the other kinds start bare: an expense then still lacks
 * its category and an advance its person, which saveBlockedBy reports.
 */
export const freshPurpose = (kind: PurposeKind): MovementPurpose =>
  kind === 'transfer' ? { kind, to: 'bank' } : { kind };

export const expenseOf = (category_id?: string): MovementPurpose => ({ kind: 'expense', category_id });

export const isAboutPerson = (purpose: MovementPurpose | undefined): boolean =>
  purpose?.kind === 'staff_advance' || purpose?.kind === 'staff_advance_repayment';

/**
 * One of the three is enough. A name of nothing but spaces doesn't count.
 */
const namesPerson = ({ staff_user_id, service_staff_id, person_name }: MovementPurpose): boolean =>
  Boolean(staff_user_id || service_staff_id || person_name?.trim());

/** What has to be known before the cash may move. */
export function saveBlockedBy(movement: {
  type: TillMovementType;
  purpose: MovementPurpose | undefined;
  categoryRequired: boolean;
  categoriesAvailable: boolean;
}): 'purpose' | 'category' | 'person' | 'bill' | null {
  const { type, purpose, categoryRequired, categoriesAvailable } = movement;
  // Without a purpose only a pay_out can be held up, and only where a category is required; a drop
  // or a pay_in goes through.
  if (!purpose) return type === 'pay_out' && categoryRequired ? 'purpose' : null;
  if (isAboutPerson(purpose)) return namesPerson(purpose) ? null : 'person';
  if (purpose.kind === 'supplier_payment') return purpose.supplier_invoice_id ? null : 'bill';
  const lacksCategory = purpose.kind === 'expense' && !purpose.category_id;
  // A missing category stops the save only while there are categories to pick from. With
  // categoriesAvailable false the expense is let through without one.
  return lacksCategory && categoryRequired && categoriesAvailable ? 'category' : null;
}

/** The business's own name for it, else the usual one. */
export function categoryLabel({ label, key }: ExpenseCategory, t: Translate): string {
  if (label.trim()) return label.trim();
  // What a kitchen buys as ingredients, a shop sells as it came.
  const isGoods = key === 'bahan' && isShopVertical(asVertical(getTillOutlet()?.vertical));
  const usual = isGoods ? 'pg.cat.dagangan' : `pg.cat.${key}`;
  // Relies on t handing back the key itself when it has no text for it. The category's bare key is
  // shown then, without the 'pg.cat.' in front.
  const text = t(usual);
  return text === usual ? key : text;
}

/** Says in a few words what the cash was for, as far as that is known. */
export function purposeLabel(
  purpose: MovementPurpose | undefined,
  categories: readonly ExpenseCategory[],
  t: Translate,
): string {
  switch (purpose?.kind) {
    case 'expense': {
      // An expense without an id, or with one that isn't in the list, gets an empty label and no
      // error.
      const category = categories.find(({ id }) => id === purpose.category_id);
      return category ? categoryLabel(category, t) : '';
    }
    case 'supplier_payment':
      return t('pg.kind.supplier_payment');
    case 'transfer':
      return t('pg.label.transferTpl', { place: t(`pg.to.${purpose.to}`) });
    case 'staff_advance':
      return t('pg.label.advanceTpl', { name: purpose.person_name ?? '' });
    case 'staff_advance_repayment':
      return t('pg.label.repayTpl', { name: purpose.person_name ?? '' });
    case 'owner_capital':
      return t('pg.kind.owner_capital');
    default:
      return '';
  }
}
