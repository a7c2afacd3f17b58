/*
 * Builds the tables of sales that owners export, one for each projection of the report query. An
 * entry of `salesTables` fetches its rows for a span, from the figure modules or by SQL of its
 * own, and gives them to `tableOf` together with a map from column word to cell function. The
 * order of keys in that map is the order of the columns. Numbers stay numbers in a `Table`;
 * `csvOf` writes them in the manner of a locale only when text is needed.
 */
import { pickLocalized, sizedName } from '@meradin/domain/catalog/localizedName';
import { addDays, daysBetween } from '@meradin/domain/schedule/businessDay';
import { type CsvCell, csvDecimal, toCsv } from '@meradin/domain/text/csv';
import type { Names } from '@meradin/wire/catalog/items';
import type { MethodMoney, MethodSales, SalesReportQuery } from '@meradin/wire/reports/salesReports';
import type { Db } from '../core/store/store.ts';
import { nameOfMethod, paymentCatalog } from '../payment/paymentCatalog.ts';
import { moneyByMethod } from './moneyIn.ts';
import {
  salesByCashier,
  salesByDay,
  salesByHour,
  salesByMethod,
  salesByOutlet,
  salesByWaiter,
  salesSummary,
} from './salesFigures.ts';
import { goodsSold, RENTED_TIME } from './soldGoods.ts';
import { LINE_NAMES, type NamedLine, namesOfLine, namesOfSize } from './soldNames.ts';
import { type SalesSpan, selectSold } from './soldWithin.ts';
import { type TableLocale, type TableWord, tableWord } from './tableWords.ts';
import type { Table } from './workbook.ts';

/**
 * Taken from the wire query, so a projection added there doesn't compile here until both
 * `TABLE_NAMES` and `salesTables` have it.
 */
export type SalesTable = NonNullable<SalesReportQuery['projection']>;

/**
 * Header and cells are read from the same object, so they can't drift apart. Without rows the
 * header still stands. The locale translates the header only: a cell that needs it must have
 * captured it already.
 */
export const tableOf = <Row>(
  rows: readonly Row[],
  columns: Partial<Record<TableWord, (row: Row) => CsvCell>>,
  locale?: TableLocale,
): Table => ({
  header: Object.keys(columns).map((word) => tableWord(word as TableWord, locale)),
  rows: rows.map((row) => Object.values(columns).map((cell) => cell(row))),
});

/** Without what binary fractions add to it. */
const decimal = (amount: number): number => Math.round(amount * 1e6) / 1e6;

/** Each tax of a bill by itself; earlier bills only know the sum. */
const taxShare =
  (code: string) =>
  ({ taxes }: SoldBill): number =>
    taxes ? ((JSON.parse(taxes) as Record<string, number>)[code] ?? 0) : 0;
/**
 * The shares needn't add up to the tax column. A bill with `{"PB1":1000}` gives 1000, 0 and 0, but
 * one with a tax of 1000 and no `taxes` gives 0 three times.
 */
const TAX_SHARES = {
  PB1: taxShare('PB1'),
  PPN: taxShare('PPN'),
  'Pajak hiburan': taxShare('PAJAK_HIBURAN'),
};

/**
 * Only numbers are rewritten for the locale; text and null go on to `toCsv` as they are.
 */
export const csvOf = ({ header, rows }: Table, locale: TableLocale = 'id-ID'): string =>
  toCsv(
    header,
    rows.map((row) => row.map((cell) => (typeof cell === 'number' ? csvDecimal(cell, locale) : cell))),
  );

/** What the sheets of a workbook are called. */
export const TABLE_NAMES: Record<SalesTable, TableWord> = {
  summary: 'Ringkasan',
  transactions: 'Transaksi',
  transaction_lines: 'Item per transaksi',
  by_day: 'Per hari',
  top_items: 'Per item',
  by_category: 'Per kategori',
  by_cashier: 'Per kasir',
  by_payment_method: 'Cara bayar',
  by_method_name: 'Cara bayar sendiri',
  mdr: 'Dasar biaya pembayaran',
  by_hour: 'Per jam',
  by_waitress: 'Per pelayan',
  by_outlet: 'Per outlet',
};

/**
 * `received` is counted apart from the sales figures and may be more or less than they are.
 */
type MethodRow = MethodSales & { received: number };

/** How sales were paid, beside all the money that came in that way: also for balances, deposits and old debts. */
function methodRows(db: Db, span: SalesSpan): MethodRow[] {
  const sales = salesByMethod(db, span);
  const money = moneyByMethod(db, span);
  // Method and name must both match, so two ways with names of their own under one method stay
  // separate rows.
  const isSame = (one: MethodMoney | MethodSales) => (other: MethodMoney | MethodSales) =>
    one.method === other.method && one.name === other.name;
  // Money that came in by a way without any sale would otherwise be lost. If a debt of 50 000 is
  // paid in cash and there was no cash sale, this adds a cash row with zero sales, and the step
  // below gives it 50 000 as received.
  const others = money
    .filter((row) => !sales.some(isSame(row)))
    .map(({ method, name }) => ({ method, name, count: 0, gross_minor: 0, refunded_minor: 0 }));
  return [...sales, ...others].map((row) => ({
    ...row,
    received: money.find(isSame(row))?.amount_minor ?? 0,
  }));
}

/**
 * A function rather than a constant, because the first column needs the locale to name the method.
 */
const paidBy = (locale?: TableLocale) => ({
  'Cara bayar': (row: MethodRow) => nameOfMethod(row.method, locale),
  Nama: (row: MethodRow) => row.name,
  Pembayaran: (row: MethodRow) => row.count,
  Penjualan: (row: MethodRow) => row.gross_minor,
  Refund: (row: MethodRow) => row.refunded_minor,
  'Setelah refund': (row: MethodRow) => row.gross_minor - row.refunded_minor,
  'Uang diterima': (row: MethodRow) => row.received,
});

/** Those whose provider keeps a part of each payment. */
const WITH_FEES = ['qris', 'edc_card', 'ewallet', 'transfer'];
/**
 * The group is looked up in the catalog, so a method that the catalog doesn't have counts as one
 * without fees.
 */
const hasFee = ({ method }: { method: string }) =>
  paymentCatalog.some((entry) => entry.method === method && WITH_FEES.includes(entry.group_key));

const daysOf = ({ from, to }: SalesSpan): string[] =>
  Array.from({ length: daysBetween(from, to) }, (_, at) => addDays(from, at));

/** Whose line of a file it is: that of the bill `o`, for what happened then. */
const billAt = (moment: string) => `
  (SELECT name FROM outlets WHERE outlets.id = o.outlet_id) AS outlet, day,
  STRFTIME('%Y-%m-%d %H:%M', ${moment}, (SELECT wall FROM places WHERE places.id = o.outlet_id)) AS time,
  o.order_number AS number, o.local_receipt_number AS slip`;

/**
 * A JSON array, so that names containing commas survive until `transactions` parses it. A custom
 * name wins over the method code unless it is empty, two payments by the same way appear once, and
 * a bill without payments gives `[]`. The enclosing query must call the order `o`.
 */
const PAID_BY = `(SELECT JSON_GROUP_ARRAY(DISTINCT COALESCE(NULLIF(custom_method_name, ''), method)) FROM payments
  WHERE order_id = o.id AND amount > 0) AS paid_by`;

/**
 * A row is either a sale of the span, or a refund in the span of a bill sold outside it.
 * `billsWithin` makes both.
 */
interface SoldBill {
  outlet: string;
  /** Its business day, by which it counts in all sums. */
  day: string;
  /**
   * By the outlet's own clock, to the minute: when the bill was closed, or, for a refund of a bill
   * outside the span, when it was returned.
   */
  time: string;
  number: string;
  /** Until the server answers, the till calls it that. Where the answer was slow, its receipt does so for good. */
  slip: string | null;
  cashier: string | null;
  subtotal: number;
  discount: number;
  tax: number;
  service: number;
  delivery: number;
  tip: number;
  /**
   * Two stored columns in one: `rounding_adjustment` plus `change_kept_minor`.
   */
  rounding: number;
  total: number;
  /** By code, as stored. */
  taxes: string | null;
  /** The ways to pay, by code or own name. */
  paid_by: string;
  /** Within the days of the file. */
  refunded: number | null;
}

/**
 * Its keys also set the type of the second query in `billsWithin`: a field added here is one which
 * that query no longer has to select.
 */
const NOTHING_SOLD = {
  subtotal: 0,
  discount: 0,
  tax: 0,
  service: 0,
  delivery: 0,
  tip: 0,
  rounding: 0,
  total: 0,
  taxes: null,
};

/** Each sale with what went back of it, and then what went back of sales that other files have. */
function billsWithin(db: Db, span: SalesSpan): SoldBill[] {
  // Returns are summed per order before the join. Joined directly, a bill with two returns would
  // appear twice and its total would count double; this way returns of 5 000 and 3 000 give one
  // row with 8 000. The left joins keep bills without a cashier or a return, with null there.
  const sold = selectSold<SoldBill>(
    db,
    span,
    `SELECT ${billAt('o.closed_at')}, users.display_name AS cashier, subtotal, discount_total AS discount,
      tax_total AS tax, service_charge_total AS service, COALESCE(delivery_fee_minor, 0) AS delivery,
      tip_amount AS tip, rounding_adjustment + COALESCE(change_kept_minor, 0) AS rounding, paid_total AS total,
      taxes_by_code AS taxes, ${PAID_BY}, refunded
    FROM sold o LEFT JOIN users ON users.id = o.cashier_user_id
      LEFT JOIN (SELECT order_id, SUM(amount - kept) AS refunded FROM returned GROUP BY order_id) back
        ON back.order_id = o.id
    ORDER BY o.closed_at, o.sequence`,
  );
  // Here each return is a row of its own. Leaving out the orders in `sold` keeps a refund from
  // counting twice, as the query above has it already; returns where everything was kept are
  // dropped. In SQLite, `CROSS JOIN` also fixes the order of the loops, so the few returns are
  // read first and their orders looked up.
  const returned = selectSold<Omit<SoldBill, keyof typeof NOTHING_SOLD>>(
    db,
    span,
    `SELECT ${billAt('returned_at')}, users.display_name AS cashier, ${PAID_BY}, returned.amount - kept AS refunded
    FROM returned CROSS JOIN orders o ON o.id = returned.order_id LEFT JOIN users ON users.id = o.cashier_user_id
    WHERE returned.amount > kept AND o.id NOT IN (SELECT id FROM sold)
    ORDER BY returned_at`,
  );
  // The refunds follow after all the sales and aren't sorted in among them by time.
  return [...sold, ...returned.map((row) => ({ ...NOTHING_SOLD, ...row }))];
}

interface SoldLine extends NamedLine {
  outlet: string;
  day: string;
  time: string;
  number: string;
  slip: string | null;
  quantity: number;
  price: number;
  subtotal: number;
}

/**
 * Shared by the tables per cashier, waiter and outlet. Each cell asks for just its own field, so
 * any row with these four fits.
 */
const takings = {
  Transaksi: (row: { tx_count: number }) => row.tx_count,
  Penjualan: (row: { gross_minor: number }) => row.gross_minor,
  Refund: (row: { refund_minor: number }) => row.refund_minor,
  'Setelah refund': (row: { net_minor: number }) => row.net_minor,
};

/**
 * `name_id` is the fallback and may itself be empty, which `by_category` provides for.
 */
const nameIn = (row: { name_id: string; name_localized?: Names }, locale: TableLocale = 'id-ID') =>
  pickLocalized(row.name_localized ?? {}, locale, row.name_id);

const goods = {
  // Quantities can be fractions: 0.3 sold less 0.1 refunded is 0.19999999999999998 in binary, and
  // `decimal` makes it 0.2.
  Terjual: (row: { qty_sold: number; refunded_qty?: number }) =>
    decimal(row.qty_sold - (row.refunded_qty ?? 0)),
  'Sebelum diskon': (row: { gross_minor: number }) => row.gross_minor,
  'Setelah diskon dan refund': (row: { net_minor: number }) => row.net_minor,
};

/** What owners take along into a spreadsheet. */
export const salesTables: Record<SalesTable, (db: Db, span: SalesSpan, locale?: TableLocale) => Table> = {
  summary: (db, span, locale) => {
    const sums = salesSummary(db, span);
    // This table stands on its side, one figure per row, so amounts and counts share a column. The
    // refund is taken without its rounding: 10 050 with a rounding of 50 shows as 10 000.
    const rows: [TableWord, number][] = [
      ['Uang diterima', sums.received_minor],
      ['Dibayar di muka', sums.paid_ahead_minor],
      ['Bayar utang', sums.debts_paid_minor],
      ['Penjualan sebelum refund', sums.gross_sales_minor],
      ['Refund', sums.refund_amount_minor - sums.refund_rounding_minor],
      ['Belum dibayar (utang)', sums.unpaid_minor],
      ['Penjualan bersih sebelum pajak', sums.net_sales_minor],
      ['Diskon', sums.discount_total_minor],
      ['Tip', sums.tip_total_minor],
      ['Jumlah transaksi', sums.transactions_count],
      ['Rata-rata per transaksi', sums.average_ticket_minor],
      ['Item terjual', sums.items_sold],
      ['Jumlah refund', sums.refund_count],
      ['Jumlah dibatalkan', sums.void_count],
    ];
    // The locale is needed twice: here for the words in the first column, and in `tableOf` for the
    // header.
    return tableOf(rows, { Angka: ([name]) => tableWord(name, locale), Nilai: ([, value]) => value }, locale);
  },
  transactions: (db, span, locale) =>
    tableOf(
      billsWithin(db, span),
      {
        Tanggal: (row) => row.day,
        Waktu: (row) => row.time,
        Outlet: (row) => row.outlet,
        Nomor: (row) => row.number,
        'Nomor sementara': (row) => row.slip,
        Kasir: (row) => row.cashier,
        Subtotal: (row) => row.subtotal,
        Diskon: (row) => row.discount,
        Pajak: (row) => row.tax,
        Layanan: (row) => row.service,
        Ongkir: (row) => row.delivery,
        Tip: (row) => row.tip,
        Pembulatan: (row) => row.rounding,
        Total: (row) => row.total,
        // Null means that nothing went back. A bill of 50 000 without returns keeps 50 000 after
        // refunds; a row that only holds a refund of 20 000 comes to 0 − 20 000 = −20 000, so
        // these columns can be summed over the file.
        Refund: (row) => row.refunded ?? 0,
        'Setelah refund': (row) => row.total - (row.refunded ?? 0),
        'Cara bayar': ({ paid_by }) =>
          (JSON.parse(paid_by) as string[]).map((method) => nameOfMethod(method, locale)).join(', '),
        ...TAX_SHARES,
      },
      locale,
    ),
  // One row per line that wasn't cancelled; a bill with no such line is missing here, though
  // `transactions` has it. Refunds aren't taken off: quantities and amounts are those sold.
  transaction_lines: (db, span, locale) =>
    tableOf(
      selectSold<SoldLine>(
        db,
        span,
        `SELECT ${billAt('o.closed_at')},
          ${LINE_NAMES},
          l.quantity, l.unit_price_minor AS price, l.line_subtotal AS subtotal
        FROM sold o JOIN order_items l ON l.order_id = o.id AND l.kitchen_state <> 'cancelled'
        ORDER BY closed_at, sequence`,
      ),
      {
        Tanggal: (row) => row.day,
        Waktu: (row) => row.time,
        Outlet: (row) => row.outlet,
        Nomor: (row) => row.number,
        'Nomor sementara': (row) => row.slip,
        Item: (row) =>
          // As its receipt had it, where that was in the same language.
          sizedName({ ...namesOfLine(row), 'id-ID': row.name }, namesOfSize(row), locale ?? 'id-ID'),
        Jumlah: (row) => decimal(row.quantity),
        Harga: (row) => row.price,
        Subtotal: (row) => row.subtotal,
      },
      locale,
    ),
  by_day: (db, span, locale) =>
    tableOf(
      salesByDay(db, span),
      {
        Tanggal: (row) => row.date,
        Transaksi: (row) => row.tx_count,
        Penjualan: (row) => row.gross,
        'Setelah refund': (row) => row.net,
      },
      locale,
    ),
  top_items: (db, span, locale) =>
    tableOf(goodsSold(db, span).items, { Item: (row) => nameIn(row, locale), ...goods }, locale),
  by_category: (db, span, locale) =>
    tableOf(
      goodsSold(db, span).categories,
      {
        // Rented time is recognised by its id before any name is looked up. For the rest `||` is
        // needed instead of `??`, since an empty name must also become the word for "no category".
        Kategori: (row) =>
          row.category_id === RENTED_TIME
            ? tableWord('Waktu sewa', locale)
            : nameIn(row, locale) || tableWord('Tanpa kategori', locale),
        ...goods,
      },
      locale,
    ),
  by_cashier: (db, span, locale) =>
    tableOf(salesByCashier(db, span), { Kasir: (row) => row.display_name, ...takings }, locale),
  // Merges the rows of `methodRows` that differ only by name. Two transfer rows with sales of 10
  // 000 and 5 000 become one with 15 000. The `Set` keeps methods in the order in which they first
  // appear.
  by_payment_method: (db, span, locale) => {
    const rows = methodRows(db, span);
    const methods = [...new Set(rows.map(({ method }) => method))].map((method) => {
      const own = rows.filter((row) => row.method === method);
      const sum = (field: 'count' | 'gross_minor' | 'refunded_minor' | 'received') =>
        own.reduce((total, row) => total + row[field], 0);
      return {
        method,
        count: sum('count'),
        gross_minor: sum('gross_minor'),
        refunded_minor: sum('refunded_minor'),
        received: sum('received'),
      };
    });
    // A sum over several names has no single name, so that column is taken out.
    const { Nama: _, ...columns } = paidBy(locale);
    return tableOf(methods, columns, locale);
  },
  // The same rows as in `by_payment_method` before merging, so both tables come to the same
  // totals.
  by_method_name: (db, span, locale) => tableOf(methodRows(db, span), paidBy(locale), locale),
  // Nobody tells the server the rates: owners set these sums against what their provider has paid out.
  mdr: (db, span, locale) =>
    tableOf(
      daysOf(span).flatMap((date) =>
        methodRows(db, { ...span, from: date, to: date })
          .filter(hasFee)
          .map((row) => ({ ...row, date })),
      ),
      {
        // `methodRows` runs once for each day, with a span that begins and ends on it, because its
        // rows carry no date themselves. A day without any method that has fees leaves no row.
        Tanggal: (row) => row.date,
        ...paidBy(locale),
      },
      locale,
    ),
  // Has no column after refunds, unlike `by_day`.
  by_hour: (db, span, locale) =>
    tableOf(
      salesByHour(db, span),
      {
        Jam: (row) => row.hour,
        Transaksi: (row) => row.tx_count,
        Penjualan: (row) => row.gross,
      },
      locale,
    ),
  by_waitress: (db, span, locale) =>
    tableOf(salesByWaiter(db, span), { Pelayan: (row) => row.waiter_name, ...takings }, locale),
  by_outlet: (db, span, locale) =>
    tableOf(salesByOutlet(db, span), { Outlet: (row) => row.name, ...takings }, locale),
};
