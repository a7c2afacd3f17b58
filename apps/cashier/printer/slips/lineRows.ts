/*
 * Lays out one ordered line as text: quantity, name and amount on top, then its details and note
 * indented below. The top row keeps the amount at the right edge, and whatever is too long wraps
 * under its own start. Widths come from the receipt width in force during the call.
 */
import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import type { ApiReceiptLine } from '@meradin/wire/payment/receipts';
import { type AppLang, langToLocale } from '../../i18n/lang';
import { pickSecondaryNames } from '../../i18n/localizedNames';
import { type Translate, translate } from '../../i18n/translate';
import { lineAmount, lineDetails, lineRate, lineTitle } from '../../payment/receiptLine';
import { visualWidth } from '../columns';
import { receiptWidth, wrapText } from '../escpos';
import { blockRows } from './blockRows';

interface LineForm {
  /** Locales in which it is named as well. */
  secondaryNameLangs?: readonly string[];
  /** Its options share a row. */
  isCompact?: boolean;
}

/** A line of what guests ordered, with what is special about it below. */
export function lineRows(
  line: ApiReceiptLine,
  lang: AppLang,
  { secondaryNameLangs = [], isCompact = false }: LineForm = {},
): string {
  const { name_localized, modifiers: told = [], modifier_names } = line;
  const indent = line.is_bundle_child ? '  ' : '';
  const t: Translate = (key, params) => translate(key, lang, params);
  const locale = langToLocale(lang);
  const { quantity, name } = lineTitle(line, locale);
  const value = lineAmount(line);
  // Names are matched to the plain modifiers by position, so both lists must have the same order.
  // Without localized names the plain ones are used.
  const modifiers = modifier_names?.map((names, at) => pickLocalized(names, locale, told[at]!)) ?? told;
  // Joined before the plus sign is added, so compact form gives one row such as "+ Large, Less
  // sugar".
  const options = isCompact && modifiers.length > 0 ? [modifiers.join(', ')] : modifiers;
  const details = [
    ...pickSecondaryNames(
      pickLocalized(name_localized, locale, line.name),
      name_localized,
      secondaryNameLangs,
    ),
    ...lineRate(line),
    ...options.map((option) => `+ ${option}`),
    ...lineDetails(line, t, locale),
  ];
  // A note of blanks becomes empty and prints no row.
  const note = line.note?.trim();
  return [
    besideValue(`${indent}${quantity} `, name, value),
    ...details.map((detail) => blockRows(`${indent}  `, detail)),
    ...(note ? [blockRows(`${indent}  ${line.allergy ? '!! ' : ''}`, note)] : []),
  ].join('');
}

/** A long name goes on below itself, never into the column of the amounts. */
export function besideValue(head: string, name: string, value: string): string {
  const width = receiptWidth();
  const hanging = ' '.repeat(visualWidth(head));
  // At 32 columns, "2 " and "66.000" leave 32 - 2 - 6 - 1 = 23 for the name. The minimum of 8
  // keeps wrapping possible beside a very long amount.
  const room = Math.max(8, width - hanging.length - visualWidth(value) - 1);
  const [first = '', ...rest] = wrapText(name.replace(/\s+/g, ' '), room);
  // "Latte" gets 32 - 2 - 5 - 6 = 19 spaces, which ends the amount at the edge.
  const gap = Math.max(1, width - hanging.length - visualWidth(first) - visualWidth(value));
  const top = value ? `${head}${first}${' '.repeat(gap)}${value}\n` : `${head}${first}\n`;
  return top + rest.map((row) => `${hanging}${row}\n`).join('');
}
