import { type CsvCell, toCsv } from '@meradin/domain/text/csv';
import type { SalesReportQuery } from '@meradin/wire/reports/salesReports';
import type { Db } from '../core/store/store.ts';
import { paymentCatalog } from '../payment/paymentCatalog.ts';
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
import { type SalesSpan, selectSold } from './soldWithin.ts';
import type { Table } from './workbook.ts';

export type SalesTable = NonNullable<SalesReportQuery['projection']>;

export const tableOf = <Row>(
  rows: readonly Row[],
  columns: Record<string, (row: Row) => CsvCell>,
): Table => ({
  header: Object.keys(columns),
  rows: rows.map((row) => Object.values(columns).map((cell) => cell(row))),
});

/** Without what binary fractions add to it. */
const decimal = (amount: number): number => Math.round(amount * 1e6) / 1e6;

/** With a comma: an Indonesian spreadsheet takes the point of 1.125 kg for thousands. */
const withComma = (cell: CsvCell): CsvCell =>
  typeof cell === 'number' && !Number.isInteger(cell) ? String(cell).replace('.', ',') : cell;

export const csvOf = ({ header, rows }: Table): string =>
  toCsv(
    header,
    rows.map((row) => row.map(withComma)),
  );

/** What the sheets of a workbook are called. */
export const TABLE_NAMES: Record<SalesTable, string> = {
  summary: 'Ringkasan',
  transactions: 'Transaksi',
  transaction_lines: 'Item per transaksi',
  by_day: 'Per hari',
  top_items: 'Per item',
  by_category: 'Per kategori',
  by_cashier: 'Per kasir',
  by_payment_method: 'Cara bayar',
  by_method_name: 'Cara bayar sendiri',
  by_hour: 'Per jam',
  by_waitress: 'Per pelayan',
  by_outlet: 'Per outlet',
};

const nameOfMethod = (method: string) =>
  paymentCatalog.find((entry) => entry.method === method)?.name_localized['id-ID'] ?? method;

const WALL_TIME = `STRFTIME('%Y-%m-%d %H:%M', closed_at,
  (SELECT wall FROM places WHERE places.id = sold.outlet_id))`;

interface SoldBill {
  time: string;
  number: string;
  /** What the till printed before the server had given it a number. */
  slip: string | null;
  cashier: string | null;
  subtotal: number;
  discount: number;
  tax: number;
  service: number;
  delivery: number;
  tip: number;
  rounding: number;
  total: number;
}

interface SoldLine {
  time: string;
  number: string;
  slip: string | null;
  name: string;
  quantity: number;
  price: number;
  subtotal: number;
}

const takings = {
  Transaksi: (row: { tx_count: number }) => row.tx_count,
  Penjualan: (row: { gross_minor: number }) => row.gross_minor,
  Refund: (row: { refund_minor: number }) => row.refund_minor,
  'Setelah refund': (row: { net_minor: number }) => row.net_minor,
};

const goods = {
  Terjual: (row: { qty_sold: number }) => decimal(row.qty_sold),
  'Sebelum diskon': (row: { gross_minor: number }) => row.gross_minor,
  'Setelah diskon dan refund': (row: { net_minor: number }) => row.net_minor,
};

/** What owners take along into a spreadsheet, in the language of their books. */
export const salesTables: Record<SalesTable, (db: Db, span: SalesSpan) => Table> = {
  summary: (db, span) => {
    const sums = salesSummary(db, span);
    const rows: [string, number][] = [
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
    return tableOf(rows, { Angka: ([name]) => name, Nilai: ([, value]) => value });
  },
  transactions: (db, span) =>
    tableOf(
      selectSold<SoldBill>(
        db,
        span,
        `SELECT ${WALL_TIME} AS time, order_number AS number,
          local_receipt_number AS slip,
          users.display_name AS cashier, subtotal, discount_total AS discount, tax_total AS tax,
          service_charge_total AS service, COALESCE(delivery_fee_minor, 0) AS delivery, tip_amount AS tip,
          rounding_adjustment + COALESCE(change_kept_minor, 0) AS rounding, paid_total AS total
        FROM sold LEFT JOIN users ON users.id = cashier_user_id ORDER BY closed_at, sequence`,
      ),
      {
        Waktu: (row) => row.time,
        Nomor: (row) => row.number,
        'Nomor di struk': (row) => row.slip,
        Kasir: (row) => row.cashier,
        Subtotal: (row) => row.subtotal,
        Diskon: (row) => row.discount,
        Pajak: (row) => row.tax,
        Layanan: (row) => row.service,
        Ongkir: (row) => row.delivery,
        Tip: (row) => row.tip,
        Pembulatan: (row) => row.rounding,
        Total: (row) => row.total,
      },
    ),
  transaction_lines: (db, span) =>
    tableOf(
      selectSold<SoldLine>(
        db,
        span,
        `SELECT ${WALL_TIME} AS time, order_number AS number,
          local_receipt_number AS slip,
          l.name, l.quantity, l.unit_price_minor AS price, l.line_subtotal AS subtotal
        FROM sold JOIN order_items l ON l.order_id = sold.id AND l.kitchen_state <> 'cancelled'
        ORDER BY closed_at, sequence`,
      ),
      {
        Waktu: (row) => row.time,
        Nomor: (row) => row.number,
        'Nomor di struk': (row) => row.slip,
        Item: (row) => row.name,
        Jumlah: (row) => decimal(row.quantity),
        Harga: (row) => row.price,
        Subtotal: (row) => row.subtotal,
      },
    ),
  by_day: (db, span) =>
    tableOf(salesByDay(db, span), {
      Tanggal: (row) => row.date,
      Transaksi: (row) => row.tx_count,
      Penjualan: (row) => row.gross,
      'Setelah refund': (row) => row.net,
    }),
  top_items: (db, span) => tableOf(goodsSold(db, span).items, { Item: (row) => row.name_id, ...goods }),
  by_category: (db, span) =>
    tableOf(goodsSold(db, span).categories, {
      Kategori: (row) => (row.category_id === RENTED_TIME ? 'Waktu sewa' : row.name_id || 'Tanpa kategori'),
      ...goods,
    }),
  by_cashier: (db, span) =>
    tableOf(salesByCashier(db, span), { Kasir: (row) => row.display_name, ...takings }),
  by_payment_method: (db, span) => {
    const rows = salesByMethod(db, span);
    const methods = [...new Set(rows.map(({ method }) => method))].map((method) => {
      const own = rows.filter((row) => row.method === method);
      const sum = (field: 'count' | 'gross_minor' | 'refunded_minor') =>
        own.reduce((total, row) => total + row[field], 0);
      return { method, count: sum('count'), gross: sum('gross_minor'), refunded: sum('refunded_minor') };
    });
    return tableOf(methods, {
      Metode: (row) => nameOfMethod(row.method),
      Pembayaran: (row) => row.count,
      Diterima: (row) => row.gross,
      Refund: (row) => row.refunded,
      Bersih: (row) => row.gross - row.refunded,
    });
  },
  by_method_name: (db, span) =>
    tableOf(salesByMethod(db, span), {
      Metode: (row) => nameOfMethod(row.method),
      Nama: (row) => row.name,
      Pembayaran: (row) => row.count,
      Diterima: (row) => row.gross_minor,
      Refund: (row) => row.refunded_minor,
      Bersih: (row) => row.gross_minor - row.refunded_minor,
    }),
  by_hour: (db, span) =>
    tableOf(salesByHour(db, span), {
      Jam: (row) => row.hour,
      Transaksi: (row) => row.tx_count,
      Penjualan: (row) => row.gross,
    }),
  by_waitress: (db, span) =>
    tableOf(salesByWaiter(db, span), { Pelayan: (row) => row.waiter_name, ...takings }),
  by_outlet: (db, span) => tableOf(salesByOutlet(db, span), { Outlet: (row) => row.name, ...takings }),
};
