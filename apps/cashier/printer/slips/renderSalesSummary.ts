/*
 * Builds the printer bytes for a sales summary slip. The sums arrive worked out and are only
 * formatted here: a centred head comes first, then one left-aligned text with the rows from gross
 * sales down to the cashier. Labels come from a table by language, and the paper width read during
 * the call sets where names are cut. Optional input changes the shape of the slip, adding rows or
 * choosing other labels for the same sums.
 */
import { fmtCount } from '../../kit/format/count';
import {
  alignCenter,
  alignLeft,
  bold,
  concat,
  cutPaper,
  doubleSize,
  formatRp,
  init,
  lineFeed,
  oneLine,
  poweredByFooter,
  receiptWidth,
  rowLine,
  separatorLine,
  text,
  truncate,
} from '../escpos';
import type { PrintLang } from '../printLang';
import { outletLineDiffers } from './outletLineDiffers';
import { slipTime } from './slipTime';

export interface SalesSummaryInput {
  tenantName?: string;
  outletName?: string;
  /** The period as the screen names it. */
  rangeLabel: string;
  printedAt: Date;
  grossRevenue: number;
  /**
   * Given as a positive sum; the slip puts the minus in front itself.
   */
  refund: number;
  /** Whatever else lies between the sales and the money that came in. Without it, `revenue` is only what was sold. */
  toMoney?: readonly { label: string; amount: number }[];
  /** Less what went back. */
  revenue: number;
  /** Of one transaction. */
  avg: number;
  /** Still owed. */
  debt: number;
  refundCount: number;
  count: number;
  debtCount: number;
  voidCount: number;
  /**
   * Left out or empty, the slip has neither these rows nor the separator before them.
   */
  payments?: readonly { label: string; count: number; amount: number }[];
  cashierName?: string;
  lang?: PrintLang;
}

/**
 * `satisfies` makes the type check fail when a language has no entry, and still keeps the exact
 * keys, so a mistyped label name fails too.
 */
const LABELS = {
  ID: {
    title: 'RINGKASAN PENJUALAN',
    gross: 'Penjualan',
    refund: 'Refund',
    refundCount: 'Pesanan direfund',
    net: 'Setelah refund',
    received: 'Uang diterima',
    txCount: 'Transaksi',
    avg: 'Rata-rata',
    netAvg: 'Rata-rata bersih',
    debt: 'Utang',
    debtCount: 'Transaksi utang',
    voided: 'Dibatalkan',
    printed: 'Dicetak',
    cashier: 'Kasir',
  },
  EN: {
    title: 'SALES SUMMARY',
    gross: 'Sales',
    refund: 'Refunds',
    refundCount: 'Refunded orders',
    net: 'After refunds',
    received: 'Money received',
    txCount: 'Transactions',
    avg: 'Average',
    netAvg: 'Net average',
    debt: 'Still owed',
    debtCount: 'Orders owed',
    voided: 'Voided',
    printed: 'Printed',
    cashier: 'Cashier',
  },
  中: {
    title: '销售汇总',
    gross: '销售额',
    refund: '退款',
    refundCount: '退款订单',
    net: '退款后',
    received: '已收款',
    txCount: '交易数',
    avg: '平均每单',
    netAvg: '净平均每单',
    debt: '未结赊账',
    debtCount: '赊账订单',
    voided: '已作废',
    printed: '打印于',
    cashier: '收银员',
  },
} satisfies Record<PrintLang, Record<string, string>>;

/** A period on one slip, for whoever takes the money home. */
export function renderSalesSummary(summary: SalesSummaryInput): Uint8Array {
  // `toMoney` gets no default because its presence alone picks labels: even an empty list gives
  // `received` and `avg`. Without it, a refund of 20,000 gives `net` and `netAvg`, and a refund of
  // 0 gives `net` and `avg`.
  const {
    tenantName = 'Meradin',
    outletName = '',
    payments = [],
    toMoney,
    cashierName,
    lang = 'ID',
  } = summary;
  const words = LABELS[lang];
  const width = receiptWidth();
  const money = (label: string, amount: number) => rowLine(label, formatRp(amount));
  const number = (label: string, count: number) => rowLine(label, fmtCount(count));
  // The label gives up 14 columns to the amount: on a paper of 32 columns, name and count together
  // get 18.
  const takings = payments.map(({ label, count, amount }) =>
    money(truncate(oneLine(`${label} (${count})`), width - 14), amount),
  );
  // Printer modes stay on until they are switched off, so double size and bold end before the
  // outlet line, and the alignment goes back to left before the rows. Double-size letters take two
  // columns each, so the tenant name is cut at half the width, 16 of 32.
  return concat(
    init(),
    alignCenter(),
    bold(true),
    doubleSize(true),
    text(`${truncate(oneLine(tenantName).toUpperCase(), Math.floor(width / 2))}\n`),
    doubleSize(false),
    bold(false),
    text(outletLineDiffers(tenantName, outletName) ? `${truncate(oneLine(outletName), width)}\n` : ''),
    text(`${words.title}\n${oneLine(summary.rangeLabel)}\n`),
    alignLeft(),
    text(
      [
        separatorLine(),
        money(words.gross, summary.grossRevenue),
        rowLine(words.refund, `${summary.refund > 0 ? '-' : ''}${formatRp(summary.refund)}`),
        number(words.refundCount, summary.refundCount),
        ...(toMoney ?? []).map(({ label, amount }) => money(truncate(label, width - 14), amount)),
        money(toMoney ? words.received : words.net, summary.revenue),
        number(words.txCount, summary.count),
        // Refunds are off that one where they are off the sum above it.
        money(toMoney || summary.refund === 0 ? words.avg : words.netAvg, summary.avg),
        ...(takings.length > 0 ? [separatorLine(), ...takings] : []),
        separatorLine(),
        money(words.debt, summary.debt),
        number(words.debtCount, summary.debtCount),
        number(words.voided, summary.voidCount),
        separatorLine(),
        `${words.printed} ${slipTime(summary.printedAt, lang)}\n`,
        cashierName ? rowLine(words.cashier, truncate(oneLine(cashierName), width - 8)) : '',
      ].join(''),
    ),
    poweredByFooter(width),
    lineFeed(3),
    cutPaper(false),
  );
}
