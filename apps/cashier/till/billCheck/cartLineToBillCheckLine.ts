/*
 * Turns a cart line into a line of the bill check by starting from the receipt line and laying
 * catalog names over it. Where the catalog does not know the item or one of its options, the names
 * already on the receipt line stay.
 */
import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { CartPromotions } from '../../cart/billPromotions';
import { langToLocale } from '../../i18n/lang';
import { translate } from '../../i18n/translate';
import type { CartLine } from '../../order/cartLine';
import { countedOption } from '../../order/countedOption';
import type { PrintLang } from '../../printer/printLang';
import type { BillCheckLine } from '../../printer/slips/billCheckInput';
import { receiptLine } from '../pay/receiptOf';

/** In the language of the paper, as far as the catalog knows it. */
export function cartLineToBillCheckLine(
  line: CartLine,
  lang: PrintLang,
  itemsById?: ReadonlyMap<string, CatalogItem>,
  promo?: CartPromotions | null,
): BillCheckLine {
  const item = itemsById?.get(line.itemId ?? '');
  const printed = receiptLine(line, promo);
  // A null from optionNames means the translation was incomplete, so the names of the receipt line
  // are kept as a whole.
  const modifiers = optionNames(line, lang, item) ?? printed.modifiers;
  const { lineAddOn } = line;
  // Later entries win over the spread receipt line. An add-on of zero is left out, and one without
  // option names gets the general label.
  return {
    ...printed,
    name_localized: item?.name_localized ?? printed.name_localized,
    modifiers,
    ...(lineAddOn && {
      addOn: { label: modifiers?.join(', ') || translate('slip.addOn', lang), amount: lineAddOn },
    }),
  };
}

/** Null unless all of them are known: half of them in another language would read like two orders. */
function optionNames(line: CartLine, lang: PrintLang, item: CatalogItem | undefined): string[] | null {
  const ids = line.modifierIds ?? [];
  const options = item?.modifier_groups?.flatMap(({ modifiers }) => modifiers) ?? [];
  // An unknown id adds no name, which leaves the list shorter than the ids.
  const names = ids.flatMap((id) => {
    const option = options.find((each) => each.id === id);
    if (!option) return [];
    const name = pickLocalized(option.name_localized, langToLocale(lang), id);
    return countedOption(name, line.modifierQuantities?.[id]);
  });
  // With three ids and one unknown there are two names, so the result is null. No options at all
  // gives null too.
  return names.length > 0 && names.length === ids.length ? names : null;
}
