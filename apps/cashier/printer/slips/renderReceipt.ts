/*
 * Turns a receipt snapshot into the bytes of the guest's slip. renderReceipt fixes the order from
 * the heading to the cut, and about, sums, tenders and member supply the text of the blocks
 * between the rules, mostly through rowLine, which sets a label against an amount. Snapshot and
 * options are handed down to these helpers and nothing is stored, so the same input gives the same
 * slip as long as the paper width, the loaded texts and the date that the halal badge may depend
 * on stay the same.
 */
import { interpolateTableAware } from '@meradin/domain/text/tableTitle';
import { halalBadgeBody, type ReceiptConfig } from '../../api/payment/receiptConfig';
import type { AppLang } from '../../i18n/lang';
import { type Translate, translate } from '../../i18n/translate';
import { fmtNum } from '../../kit/format/money';
import { calledAs } from '../../payment/calledAs';
import { goodsRows } from '../../payment/goodsRows';
import { memberRows } from '../../payment/memberRows';
import { receiptCharges } from '../../payment/receiptCharges';
import type { ReceiptSnapshot, ReceiptTender } from '../../payment/receiptSnapshot';
import { paidOn, withDebtor } from '../../payment/tenders';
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
  receiptWidth,
  rowLine,
  separatorLine,
  text,
} from '../escpos';
import { blockRows } from './blockRows';
import { groupReceiptLines } from './groupReceiptLines';
import { lineRows } from './lineRows';
import { centred, slipHeading } from './slipHeading';
import { slipTime } from './slipTime';
import { taxWithin } from './sumRows';

export interface ReceiptPrintOptions {
  lang: AppLang;
  /** As the business wants its receipts, and this device. */
  brand: ReceiptConfig;
  /** The address of the receipt's page, printed as a code. */
  pageUrl?: string;
  /** As short as it reads well, for wide paper. */
  isCompact?: boolean;
}

/** The guest's receipt. The language's texts must be loaded. */
export function renderReceipt(receipt: ReceiptSnapshot, options: ReceiptPrintOptions): Uint8Array {
  const { lang, brand, isCompact = false } = options;
  const t = (key: string, params?: Record<string, string>) => translate(key, lang, params);
  // Compact slips save paper by leaving out these blank lines.
  const gap = isCompact ? new Uint8Array() : lineFeed(1);
  // The receipt's own note goes before the footer of the business, and that before the standard
  // thanks. An empty or blank footer falls through to the next.
  const thanks = [receipt.footerNote || brand.footerThankYou.trim() || t('slip.thanks')];
  // Bold, double size and centring last until they are switched off, so each is reset before the
  // next block. The total is laid out for half the columns because its characters are twice as
  // wide: on 32 columns "Total" and "101.200" share 16. Blocks that don't apply add empty bytes or
  // empty text.
  return concat(
    init(),
    slipHeading({ ...receipt, npwp: brand.npwp }, brand, isCompact),
    receipt.halalSafe ? halalBadge(options) : new Uint8Array(),
    receipt.isVoided ? voided(lang) : new Uint8Array(),
    text(separatorLine() + about(receipt, options) + separatorLine()),
    text(
      groupReceiptLines(receipt.lines)
        .map((line) => lineRows(line, lang, { ...brand, isCompact }))
        .join('') + separatorLine(),
    ),
    text(sums(receipt, options)),
    bold(true),
    doubleSize(true),
    text(rowLine(t('totals.total'), fmtNum(receipt.total), Math.floor(receiptWidth() / 2))),
    doubleSize(false),
    bold(false),
    text(taxWithin(receipt, options) + (receipt.npwpd ? blockRows('', `NPWPD ${receipt.npwpd}`) : '')),
    text(separatorLine() + tenders(receipt, lang) + member(receipt, lang)),
    text(
      (receipt.notes ?? []).length > 0
        ? separatorLine() + receipt.notes!.map((note) => blockRows('', note)).join('')
        : '',
    ),
    gap,
    alignCenter(),
    ...(options.pageUrl
      ? [qrCode(options.pageUrl, isCompact ? 4 : 5), text(centred(t('slip.qrHint'))), gap]
      : []),
    text([...thanks, ...brand.footerExtraLines].map((line) => centred(line)).join('')),
    alignLeft(),
    lineFeed(3),
    cutPaper(),
  );
}

function halalBadge({ brand, lang }: ReceiptPrintOptions): Uint8Array {
  const body = halalBadgeBody(brand);
  // Undefined means no badge at all. An empty body still gives one, with the word for halal alone,
  // because filter drops the empty part before joining.
  if (body === undefined) return new Uint8Array();
  const badge = [translate('slip.halal', lang), body].filter(Boolean).join(' ');
  return concat(alignCenter(), bold(true), text(centred(`[ ${badge} ]`)), bold(false), alignLeft());
}

/** Nobody must take it for the receipt of a sale. */
const voided = (lang: AppLang): Uint8Array =>
  concat(alignCenter(), bold(true), text(centred(translate('slip.voided', lang))), bold(false), alignLeft());

function about(receipt: ReceiptSnapshot, options: ReceiptPrintOptions): string {
  const { lang, brand } = options;
  const { tableCode, fulfillment, orderCustomerName, cashierName } = receipt;
  const t: Translate = (key, params) => translate(key, lang, params);
  // A table goes first if the business shows it. Otherwise takeaway and delivery are named, and
  // for other orders the place stays empty.
  const place =
    tableCode && brand.showTableNumber
      ? interpolateTableAware(t('sellCart.tableTpl'), { code: tableCode })
      : fulfillment === 'takeaway' || fulfillment === 'delivery'
        ? t(`orderType.${fulfillment}`)
        : '';
  // A row disappears only when both its sides are empty: with the table hidden, the cashier still
  // stands at the right.
  const rows: [string, string][] = [
    [t('paysheet.paper.numberTpl', { number: receipt.receiptNumber }), slipTime(receipt.closedAt, lang)],
    [calledAs(receipt, receipt.receiptNumber, t), ''],
    [place, brand.showCashierName ? t('paysheet.paper.cashierTpl', { name: cashierName }) : ''],
    [orderCustomerName ?? '', ''],
  ];
  // Without a delivery the three fields become empty, and they add no rows below.
  const { recipient = '', phone = '', address = '' } = receipt.delivery ?? {};
  return [
    ...rows.filter(([left, right]) => left || right).map(([left, right]) => rowLine(left, right)),
    // Whoever has lost the other paper is found by them.
    ...goodsRows(receipt.goods, t).map((row) => blockRows('', row)),
    // Never cut: somebody has to find the way by it.
    ...[recipient, phone, address].map((told) => (told ? blockRows('', told) : '')),
  ].join('');
}

function sums(receipt: ReceiptSnapshot, { lang, brand }: ReceiptPrintOptions): string {
  const charges = receiptCharges(receipt, { ...brand, lang });
  // Alone it would only repeat the total.
  if (charges.length === 0) return '';
  const subtotal = [translate('totals.subtotal', lang), receipt.subtotal] as const;
  // The subtotal goes in front of the charges, so the column reads down towards the total that
  // follows it.
  return [subtotal, ...charges].map(([label, amount]) => rowLine(label, fmtNum(amount))).join('');
}

function tenders(receipt: ReceiptSnapshot, lang: AppLang): string {
  const { rows, back } = paidOn(receipt);
  // A deposit is named as paid ahead, whatever its method. Other tenders use their own name, or
  // else the label of the method, and withDebtor may add who owes the money.
  const labelOf = (tender: ReceiptTender) =>
    tender.deposit
      ? translate('slip.paidAhead', lang)
      : withDebtor(tender.name || printedMethodLabel(lang, tender.method), tender, receipt);
  // Shows what was handed over where that is known: 51,200 paid with 60,000 prints as 60,000,
  // followed by 8,800 change. Later payments of a debt and refunds carry their own time, and a
  // refund of 5,000 prints as -5.000.
  return [
    ...rows.map((row) => rowLine(labelOf(row), fmtNum(row.tendered ?? row.amount))),
    ...(back > 0 ? [rowLine(translate('paysheet.change', lang), fmtNum(back))] : []),
    ...(receipt.debtPayments ?? []).map(({ at, amount }) =>
      rowLine(translate('slip.debtPaidTpl', lang, { time: slipTime(at, lang) }), fmtNum(amount)),
    ),
    ...(receipt.refunds ?? []).map(({ at, amount }) =>
      rowLine(translate('slip.refundedTpl', lang, { time: slipTime(at, lang) }), fmtNum(-amount)),
    ),
  ].join('');
}

function member(receipt: ReceiptSnapshot, lang: AppLang): string {
  const rows = memberRows(receipt.member, (key) => translate(key, lang));
  // The rule belongs to this block, so a receipt without member rows doesn't end in two rules.
  return rows.length ? separatorLine() + rows.map(([label, amount]) => rowLine(label, amount)).join('') : '';
}

export function printedMethodLabel(lang: AppLang, method: string): string {
  const key = `paymentMethod.${method}`;
  // translate hands back the key itself when it has no text for it. The method's code is then
  // printed as it stands, without the prefix of the key.
  const label = translate(key, lang);
  return label === key ? method : label;
}
