/*
 * Puts a basket that has been worked out into the words and number formats of the guest's
 * language. A priced one becomes lines, charges and a total, the other kinds a sentence that says
 * what is wrong. `basketAnswer` and `totalChanged` have to format the total alike, since the
 * second compares it as text with what the guest has read.
 */
import { pickName } from '@meradin/domain/catalog/localizedName';
import { type ContactLocale, LOCALES } from '@meradin/domain/contact/contactLocale';
import { formatIDR, formatNumber } from '@meradin/domain/money/formatIDR';
import type { BasketAnswer } from '@meradin/wire/guests/guestOrders';
import type { addedToPrices, PricedBasket } from './guestBasket.ts';
import { MENU_TEXTS } from './menuTexts.ts';

type Priced = Extract<PricedBasket, { kind: 'priced' }>;

/** What the basket comes to, as the page shows it. */
export function basketAnswer(
  { lines, totals }: Priced,
  lang: ContactLocale,
): Exclude<BasketAnswer, { trouble: string }> {
  const text = MENU_TEXTS[lang];
  const name = (named: Parameters<typeof pickName>[0]) => pickName(named, LOCALES[lang]);
  // Rounding may be below zero: a total of 28,350 rounded to 28,300 gives -50. Charges of 0 are
  // dropped below.
  const charges: [string, number][] = [
    [text.service, totals.serviceCharge],
    [text.tax, totals.taxAddedTotal],
    [text.rounding, totals.totalRounded - totals.total],
  ];
  // The size is named only where the dish has more than one; `filter(Boolean)` drops it otherwise,
  // and a missing note with it.
  return {
    lines: lines.map(({ dish, size, options, bill }) => ({
      name: name(dish.item),
      about: [dish.sizes.length > 1 && name(size.size), ...options.map(name), bill.note]
        .filter(Boolean)
        .join(' · '),
      amount: formatNumber(bill.unit_price_minor * bill.quantity),
    })),
    charges: charges
      .filter(([, amount]) => amount !== 0)
      .map(([label, amount]) => ({ label, amount: formatNumber(amount) })),
    total: formatIDR(totals.totalRounded),
  };
}

/** Says below the dishes what their prices leave out; empty where guests pay what they read. */
export function leftOutText({ service, tax }: ReturnType<typeof addedToPrices>, lang: ContactLocale): string {
  const text = MENU_TEXTS[lang];
  const locale = LOCALES[lang];
  const added = [service && text.service, tax && text.tax].flatMap((each) => each || []);
  if (added.length === 0) return '';
  const names = added.map((each) => each.toLocaleLowerCase(locale));
  return text.leftOut.replace('{charges}', new Intl.ListFormat(locale).format(names));
}

/** Why nothing can be ordered like this. */
export function troubleText(basket: Exclude<PricedBasket, Priced>, lang: ContactLocale): string {
  const text = MENU_TEXTS[lang];
  if (basket.kind === 'menu_changed') return text.menuChanged;
  if (basket.kind === 'no_common_hour') return text.noCommonHour;
  const { kind, dish, count } = basket;
  // `count` is the smallest order for 'too_few' and what is left for 'sold_out'.
  const said = kind === 'too_few' ? text.tooFew : count > 0 ? text.onlyLeft : text.isOut;
  // The name goes in by a function, as `replace` would give signs like `$&` in a plain string a
  // meaning of their own.
  return said.replace('{name}', () => pickName(dish.item, LOCALES[lang])).replace('{n}', String(count));
}

/** Nobody orders for another sum than they have read. Undefined where it is the same. */
export function totalChanged(
  { totals }: Priced,
  read: string | undefined,
  lang: ContactLocale,
): { trouble: string } | undefined {
  const total = formatIDR(totals.totalRounded);
  // Without a total from the guest there is nothing to compare, and the order passes.
  if (!read || read === total) return undefined;
  return { trouble: MENU_TEXTS[lang].priceChanged.replace('{total}', total) };
}
