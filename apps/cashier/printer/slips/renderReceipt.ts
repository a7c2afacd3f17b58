import { formatQtyID, formatWeighedQty, interpolateTableAware, pickLocalized } from '@meradin/domain';
import type { ReceiptConfig } from '../../api/receiptConfig';
import { type AppLang, langToLocale } from '../../i18n/lang';
import { pickSecondaryNames } from '../../i18n/localizedNames';
import { printTaxLabel } from '../../i18n/taxLabels';
import { translate } from '../../i18n/translate';
import { fmtNum } from '../../kit/format/money';
import type { ReceiptLine, ReceiptSnapshot, ReceiptTender } from '../../payment/receiptSnapshot';
import { paidOn } from '../../payment/tenders';
import { visualWidth } from '../columns';
import {
  alignCenter,
  alignLeft,
  bold,
  concat,
  cutPaper,
  doubleSize,
  init,
  lineFeed,
  qrCode,
  RECEIPT_WIDTH,
  receiptWidth,
  rowLine,
  separatorLine,
  text,
  wrapText,
} from '../escpos';
import { blockRows } from './blockRows';
import { groupReceiptLines } from './groupReceiptLines';
import { slipTime } from './slipTime';

export interface ReceiptPrintOptions {
  lang: AppLang;
  /** As the business wants its receipts, and this device. */
  brand: ReceiptConfig;
  /** The address of the receipt's page, printed as a code. */
  pageUrl?: string;
}

/** The guest's receipt. The language's texts must be loaded. */
export function renderReceipt(receipt: ReceiptSnapshot, options: ReceiptPrintOptions): Uint8Array {
  const { lang, brand } = options;
  const t = (key: string, params?: Record<string, string>) => translate(key, lang, params);
  const thanks = [receipt.footerNote || brand.footerThankYou.trim() || t('slip.thanks')];
  return concat(
    init(),
    heading(receipt, brand),
    text(separatorLine() + about(receipt, options) + separatorLine()),
    text(
      groupReceiptLines(receipt.lines)
        .map((line) => lineRows(line, options))
        .join('') + separatorLine(),
    ),
    text(sums(receipt, options)),
    bold(true),
    doubleSize(true),
    text(rowLine(t('totals.total'), fmtNum(receipt.total), Math.floor(receiptWidth() / 2))),
    doubleSize(false),
    bold(false),
    text(brand.showTaxBreakdown ? '' : taxWithin(receipt, lang)),
    text(separatorLine() + tenders(receipt, lang)),
    lineFeed(1),
    alignCenter(),
    ...(options.pageUrl ? [qrCode(options.pageUrl, 5), text(centred(t('slip.qrHint'))), lineFeed(1)] : []),
    text([...thanks, ...brand.footerExtraLines].map((line) => centred(line)).join('')),
    alignLeft(),
    lineFeed(3),
    cutPaper(),
  );
}

/** For text that the printer centres itself. */
const centred = (words: string, columns?: number): string =>
  wrapText(words, columns)
    .map((row) => `${row}\n`)
    .join('');

function heading(receipt: ReceiptSnapshot, brand: ReceiptConfig): Uint8Array {
  const { tenantName, outletName, outletAddress, outletPhone } = receipt;
  const place = brand.showOutletAddress
    ? [outletName === tenantName ? undefined : outletName, outletAddress, outletPhone]
    : [];
  return concat(
    alignCenter(),
    brand.printLogo ? logo(brand) : new Uint8Array(),
    bold(true),
    doubleSize(true),
    text(centred(tenantName || outletName || '', Math.floor(receiptWidth() / 2))),
    doubleSize(false),
    bold(false),
    text([brand.titleLine, ...place].flatMap((each) => (each?.trim() ? centred(each) : [])).join('')),
    alignLeft(),
  );
}

/** The server has drawn it for both widths of paper. */
function logo({ logoBitmap58, logoBitmap80 }: ReceiptConfig): Uint8Array {
  const drawn = receiptWidth() > RECEIPT_WIDTH ? logoBitmap80 : logoBitmap58;
  return Uint8Array.from(atob(drawn), (char) => char.charCodeAt(0));
}

function about(receipt: ReceiptSnapshot, options: ReceiptPrintOptions): string {
  const { lang, brand } = options;
  const { tableCode, fulfillment, orderCustomerName, cashierName } = receipt;
  const t = (key: string, params?: Record<string, string>) => translate(key, lang, params);
  const place =
    tableCode && brand.showTableNumber
      ? interpolateTableAware(t('sellCart.tableTpl'), { code: tableCode })
      : fulfillment === 'takeaway' || fulfillment === 'delivery'
        ? t(`orderType.${fulfillment}`)
        : '';
  const rows: [string, string][] = [
    [t('paysheet.paper.numberTpl', { number: receipt.receiptNumber }), slipTime(receipt.closedAt, lang)],
    [place, brand.showCashierName ? t('paysheet.paper.cashierTpl', { name: cashierName }) : ''],
    [orderCustomerName ?? '', ''],
  ];
  const { recipient = '', phone = '', address = '' } = receipt.delivery ?? {};
  return [
    ...rows.filter(([left, right]) => left || right).map(([left, right]) => rowLine(left, right)),
    // Never cut: somebody has to find the way by it.
    ...[recipient, phone, address].map((told) => (told ? blockRows('', told) : '')),
  ].join('');
}

function lineRows(line: ReceiptLine, { lang, brand }: ReceiptPrintOptions): string {
  const { qty, qtyUnitLabel, unitPrice, lineTotal } = line;
  const indent = line.isBundleChild ? '  ' : '';
  const name = pickLocalized(line.nameLocalized, langToLocale(lang), line.name);
  const head = `${indent}${qtyUnitLabel ? formatWeighedQty(qty, qtyUnitLabel) : formatQtyID(qty)} `;
  const value = line.isBundleChild && lineTotal === 0 ? '' : fmtNum(lineTotal);
  const details = [
    ...pickSecondaryNames(name, line.nameLocalized, brand.secondaryNameLangs),
    unitPrice !== undefined && qty !== 1 && value ? `@ ${fmtNum(unitPrice)}` : '',
    ...(line.modifiers ?? []).map((option) => `+ ${option}`),
  ].filter(Boolean);
  const note = line.note?.trim();
  return [
    besideValue(head, [name, line.variant].filter(Boolean).join(' '), value),
    ...details.map((detail) => blockRows(`${indent}  `, detail)),
    ...(note ? [blockRows(`${indent}  ${line.allergy ? '!! ' : ''}`, note)] : []),
  ].join('');
}

/** A long name goes on below itself, never into the column of the amounts. */
function besideValue(head: string, name: string, value: string): string {
  const width = receiptWidth();
  const hanging = ' '.repeat(visualWidth(head));
  const room = Math.max(8, width - hanging.length - visualWidth(value) - 1);
  const [first = '', ...rest] = wrapText(name.replace(/\s+/g, ' '), room);
  const gap = Math.max(1, width - hanging.length - visualWidth(first) - visualWidth(value));
  const top = value ? `${head}${first}${' '.repeat(gap)}${value}\n` : `${head}${first}\n`;
  return top + rest.map((row) => `${hanging}${row}\n`).join('');
}

function sums(receipt: ReceiptSnapshot, { lang, brand }: ReceiptPrintOptions): string {
  const t = (key: string) => translate(key, lang);
  const charges: [string, number | undefined][] = [
    [t('totals.discount'), -receipt.discount],
    [t('totals.service'), receipt.serviceCharge],
    ...(brand.showTaxBreakdown ? receipt.taxLines : []).map(({ label, amount }): [string, number] => [
      printTaxLabel(label, lang),
      amount,
    ]),
    [t('totals.tip'), receipt.tip],
    [t('totals.delivery'), receipt.deliveryFee],
    [t('totals.rounding'), receipt.roundingAdjustment],
  ];
  const shown = charges.flatMap(([label, amount]) => (amount ? rowLine(label, fmtNum(amount)) : []));
  // Alone it would only repeat the total.
  return shown.length ? rowLine(t('totals.subtotal'), fmtNum(receipt.subtotal)) + shown.join('') : '';
}

/** In the place of a row for each tax. */
function taxWithin({ taxLines }: ReceiptSnapshot, lang: AppLang): string {
  const tax = taxLines.reduce((sum, { amount }) => sum + amount, 0);
  return tax ? rowLine(translate('slip.taxWithin', lang), fmtNum(tax)) : '';
}

function tenders(receipt: ReceiptSnapshot, lang: AppLang): string {
  const { rows, back } = paidOn(receipt);
  const labelOf = ({ deposit, name, method }: ReceiptTender) =>
    deposit ? translate('slip.paidAhead', lang) : name || printedMethodLabel(lang, method);
  return [
    ...rows.map((row) => rowLine(labelOf(row), fmtNum(row.tendered ?? row.amount))),
    ...(back > 0 ? [rowLine(translate('paysheet.change', lang), fmtNum(back))] : []),
  ].join('');
}

export function printedMethodLabel(lang: AppLang, method: string): string {
  const key = `paymentMethod.${method}`;
  const label = translate(key, lang);
  return label === key ? method : label;
}
