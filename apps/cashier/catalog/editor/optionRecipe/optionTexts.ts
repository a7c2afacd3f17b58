import type { ModifierRecipeRow } from '@meradin/wire/stock/recipes';
import type { Translate } from '../../../i18n/translate';
import { amountText } from '../recipe/ingredient';

/** How an option changes an ingredient of its dish. */
export type OptionChange = 'more' | 'less' | 'none';

export const changeOf = ({ mode, quantity }: Pick<ModifierRecipeRow, 'mode' | 'quantity'>): OptionChange =>
  mode === 'remove' ? 'none' : quantity.startsWith('-') ? 'less' : 'more';

const unsigned = (quantity: string | undefined) => quantity?.replace('-', '');

/** "+ 18 g Biji Kopi", "− 10 ml Gula Aren", "tanpa Susu UHT". */
export function optionRowText(t: Translate, row: ModifierRecipeRow, name: string): string {
  const change = changeOf(row);
  if (change === 'none') return t('recipe.option.withoutTpl', { name });
  const typed = { entry_quantity: unsigned(row.entry_quantity), entry_unit: row.entry_unit };
  const amount = amountText(unsigned(row.quantity)!, row.unit_label, typed);
  return `${change === 'less' ? '−' : '+'} ${amount} ${name}`;
}
