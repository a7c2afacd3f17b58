import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import { formatQtyID } from '@meradin/domain/money/formatQtyID';
import { formatWeighedQty } from '@meradin/domain/money/weighedRate';
import { sizeIn } from '../../catalog/variantLabel';
import { type AppLang, langToLocale } from '../../i18n/lang';
import { pickSecondaryNames } from '../../i18n/localizedNames';
import { type Translate, translate } from '../../i18n/translate';
import { fmtNum } from '../../kit/format/money';
import { playedText } from '../../order/playedText';
import { prepaidText } from '../../order/prepaidText';
import { linePromoText } from '../../payment/linePromoText';
import type { ReceiptLine } from '../../payment/receiptSnapshot';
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
  line: ReceiptLine,
  lang: AppLang,
  { secondaryNameLangs = [], isCompact = false }: LineForm = {},
): string {
  const { qty, qtyUnitLabel, unitPrice, lineTotal } = line;
  const indent = line.isBundleChild ? '  ' : '';
  const t: Translate = (key, params) => translate(key, lang, params);
  const locale = langToLocale(lang);
  const name = pickLocalized(line.nameLocalized, locale, line.name);
  const size = line.variant && sizeIn(line.variant, line.variantLocalized, locale);
  const head = `${indent}${qtyUnitLabel ? formatWeighedQty(qty, qtyUnitLabel) : formatQtyID(qty)} `;
  const value = line.isBundleChild && lineTotal === 0 ? '' : fmtNum(lineTotal);
  const { modifiers = [] } = line;
  const options = isCompact && modifiers.length > 0 ? [modifiers.join(', ')] : modifiers;
  const details = [
    ...pickSecondaryNames(name, line.nameLocalized, secondaryNameLangs),
    unitPrice !== undefined && qty !== 1 && value ? `@ ${fmtNum(unitPrice)}` : '',
    ...options.map((option) => `+ ${option}`),
    ...(line.serialNos ?? []).map((serial) => t('retail.serialPick.snTpl', { serial })),
    ...(line.played ? [playedText(line.played, t, locale)] : []),
    ...(line.prepaid ? [prepaidText(line.prepaid, t, locale)] : []),
    ...(line.people?.length ? [t('slip.servedByTpl', { names: line.people.join(' + ') })] : []),
  ].filter(Boolean);
  const note = line.note?.trim();
  return [
    besideValue(head, [name, size].filter(Boolean).join(' '), value),
    ...details.map((detail) => blockRows(`${indent}  `, detail)),
    ...offRows(line, lang).map((off) => blockRows(`${indent}  `, off)),
    ...(note ? [blockRows(`${indent}  ${line.allergy ? '!! ' : ''}`, note)] : []),
  ].join('');
}

/** Why it costs less than its price says. */
function offRows({ lineDiscount = 0, promos = [] }: ReceiptLine, lang: AppLang): string[] {
  const t: Translate = (key, params) => translate(key, lang, params);
  const texts = promos.map((promo) => linePromoText(promo, t, langToLocale(lang)));
  return lineDiscount > 0 ? [`${t('totals.discount')} ${fmtNum(-lineDiscount)}`, ...texts] : texts;
}

/** A long name goes on below itself, never into the column of the amounts. */
export function besideValue(head: string, name: string, value: string): string {
  const width = receiptWidth();
  const hanging = ' '.repeat(visualWidth(head));
  const room = Math.max(8, width - hanging.length - visualWidth(value) - 1);
  const [first = '', ...rest] = wrapText(name.replace(/\s+/g, ' '), room);
  const gap = Math.max(1, width - hanging.length - visualWidth(first) - visualWidth(value));
  const top = value ? `${head}${first}${' '.repeat(gap)}${value}\n` : `${head}${first}\n`;
  return top + rest.map((row) => `${hanging}${row}\n`).join('');
}
