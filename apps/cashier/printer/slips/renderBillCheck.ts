/*
 * Lays out the bill that guests check before paying and returns it as bytes for the printer.
 * renderBillCheck puts the slip together from top to bottom, while about, orderedRows, sums and
 * byWay each give the text of one block and asked gives the enlarged amount. Blocks made of label
 * and value pass through rowsOf, so a helper leaves a row out by giving it no value. Nothing is
 * kept between calls, but the layout depends on the receipt width that is set while it runs.
 */
import { maskPhone } from '@meradin/domain/text/maskPhone';
import { translate } from '../../i18n/translate';
import { onOutletWall } from '../../kit/format/clock';
import { fmtNum } from '../../kit/format/money';
import { taxRows } from '../../payment/taxRows';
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
  receiptWidth,
  rowLine,
  separatorLine,
  tallText,
  text,
} from '../escpos';
import { type BillCheckInput, type BillCheckLine, billCheckPrintLines } from './billCheckInput';
import { BILL_CHECK_LABELS } from './billCheckLabels';
import { besideValue, lineRows } from './lineRows';
import { centred, slipHeading } from './slipHeading';
import { promoRows, taxWithin } from './sumRows';

type Row = readonly [label: string, value: string | undefined];
const rowsOf = (rows: readonly Row[]): string =>
  rows.map(([label, value]) => (value?.trim() ? rowLine(label, value) : '')).join('');

/** The bill that guests look at before they pay. Nobody may take it for a receipt. */
export function renderBillCheck(bill: BillCheckInput): Uint8Array {
  // No earlier payment counts as 0, which leads to the single total further down.
  const { lang, brand, total, paidToDateMinor: paid = 0 } = bill;
  const tax = bill.taxLines.reduce((sum, { amount }) => sum + amount, 0);
  const words = BILL_CHECK_LABELS[lang];
  const accepted = bill.paymentMethodsAccepted?.join(', ');
  // Parts that don't apply end up false, undefined or empty, and are skipped when the footer is
  // centred.
  const footer = [
    words.footer,
    bill.taxInclusive && tax > 0 && words.inclusiveTax,
    accepted && `${words.acceptedMethods}: ${accepted}`,
    brand.footerThankYou.trim(),
    ...brand.footerExtraLines,
  ];
  // The printer keeps a mode until it is told otherwise, so bold and centring are switched back
  // after use. With a total of 101,200 and 50,000 paid, the slip shows the total, -50,000 and an
  // enlarged 51,200; when more was paid than the total, what remains is 0.
  return concat(
    init(),
    slipHeading(bill, brand),
    alignCenter(),
    bold(true),
    text(`\n${words.title}\n`),
    bold(false),
    text(`${words.notReceipt}\n`),
    alignLeft(),
    text(separatorLine() + rowsOf(about(bill)) + separatorLine()),
    text(
      billCheckPrintLines(bill.lines)
        .map((line) => orderedRows(line, bill))
        .join('') + separatorLine(),
    ),
    text(rowsOf(sums(bill))),
    ...(paid > 0
      ? [
          text(rowLine(words.total, fmtNum(total)) + rowLine(words.dpPaid, fmtNum(-paid))),
          asked(words.remaining, Math.max(0, total - paid)),
        ]
      : [asked(words.total, total)]),
    text(byWay(bill)),
    text(taxWithin(bill, bill)),
    text(separatorLine()),
    alignCenter(),
    text(footer.map((line) => (line ? centred(line) : '')).join('')),
    alignLeft(),
    lineFeed(3),
    cutPaper(),
  );
}

/** What the guests will be asked for: as wide as it is high, where the paper has room. */
function asked(label: string, amount: number): Uint8Array {
  const value = fmtNum(amount);
  const half = Math.floor(receiptWidth() / 2);
  const isShort = visualWidth(label) + visualWidth(value) < half;
  const enlarge = isShort ? doubleSize : tallText;
  const row = rowLine(label, value, isShort ? half : receiptWidth());
  return concat(bold(true), enlarge(true), text(row), enlarge(false), bold(false));
}

function byWay({ byWay, lang, total, paidToDateMinor: paid = 0 }: BillCheckInput): string {
  if (!byWay) return '';
  const { ways, otherwise } = byWay;
  // Both sums are totals of the whole bill, so what was paid before comes off each of them, down
  // to 0 at the lowest.
  return [[ways, total] as const, [translate('totals.otherwise', lang), otherwise] as const]
    .map(([label, sum]) => besideValue('', label, fmtNum(Math.max(0, sum - paid))))
    .join('');
}

function about(bill: BillCheckInput): Row[] {
  const { brand, printedAt } = bill;
  const words = BILL_CHECK_LABELS[bill.lang];
  // The table and the cashier appear only where the business wants them, and a customer given for
  // the bill goes before the name on the order.
  return [
    [words.headerTable, brand.showTableNumber ? bill.tableCode : undefined],
    [words.headerOrder, bill.orderNumber],
    [words.headerTime, printTime(printedAt)],
    [words.headerCashier, brand.showCashierName ? bill.cashierName : undefined],
    [words.headerCustomer, bill.customerName ?? bill.orderCustomerName],
    ['', maskPhone(bill.customerPhone ?? '')],
  ];
}

/** "05/03/2025 19:07", in every language. */
function printTime(time: Date): string {
  // The time is moved to the outlet's clock first, because the getters below read plain local
  // fields. Months count from 0, hence the added 1.
  const at = onOutletWall(time);
  const [day, month, hours, minutes] = [at.getDate(), at.getMonth() + 1, at.getHours(), at.getMinutes()].map(
    (value) => String(value).padStart(2, '0'),
  );
  return `${day}/${month}/${at.getFullYear()} ${hours}:${minutes}`;
}

function orderedRows(line: BillCheckLine, { lang, brand }: BillCheckInput): string {
  if (line.amountOnly) return besideValue('', line.name, fmtNum(line.line_total));
  const words = BILL_CHECK_LABELS[lang];
  const { addOn } = line;
  // The allergy warning leads the note, as in "warning: kacang", or stands alone when there is no
  // note. The flag is then cleared in the copy, so that lineRows isn't told of it a second time.
  // An add-on takes the place of the line's modifiers.
  const note = [line.allergy && words.allergy, line.note?.trim()].filter(Boolean).join(': ');
  const ordered = {
    ...line,
    ...(addOn && { modifiers: [`${addOn.label} ${fmtNum(addOn.amount)}`] }),
    note,
    allergy: false,
  };
  return lineRows(ordered, lang, brand);
}

function sums(bill: BillCheckInput): Row[] {
  const { lang, brand, taxLines, extras = [] } = bill;
  const words = BILL_CHECK_LABELS[lang];
  // A missing rate becomes NaN, which isn't above 0, so the label then goes without a percentage.
  const rate = Number(bill.serviceChargeRatePct);
  const charges: readonly (readonly [string, number | undefined])[] = [
    ...promoRows(bill, lang),
    [bill.discountName ?? words.discount, -bill.discount],
    [rate > 0 ? `${words.service} ${rate}%` : words.service, bill.serviceCharge],
    ...taxRows(taxLines, { ...brand, lang }).onTop,
    ...extras.map(({ label, amount }) => [label, amount] as const),
    [words.rounding, bill.roundingAdjustment],
  ];
  // Drops amounts that are 0 or undefined, also the -0 that a discount of 0 turns into. Negative
  // ones stay, such as rounding down.
  const shown = charges.flatMap(([label, amount]): Row[] => (amount ? [[label, fmtNum(amount)]] : []));
  // Alone it would only repeat the total.
  return shown.length ? [[words.subtotal, fmtNum(bill.subtotal)], ...shown] : [];
}
