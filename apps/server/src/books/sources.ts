import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import { COUNTS, selectSold } from '../reports/soldWithin.ts';
import { returnedTaxes, TAX_CODES, TAX_COLUMNS } from '../reports/taxes/taxFlows.ts';
import { drawerSources } from './drawerSources.ts';
import { CATEGORY, type Happened, rows, type Source, spending } from './happened.ts';
import { leftUnpaid } from './leftUnpaid.ts';
import type { BooksEvent } from './postings.ts';
import { stockMoved } from './stockMoved.ts';
import { COUNTED_AT } from './wasBooked.ts';

const TYPE_OF_MONEY: Partial<Record<BooksEvent, string>> = {
  'collected.debt_settlement': 'kasbon_settled',
  'collected.saldo_topup': 'stored_value.topped_up',
};

/** Money by the day on which it came in, less what went back. All kinds at once: after some years there are many. */
const paid: Source = {
  type: 'payment_collected',
  events: ['collected'],
  read: (db, span) =>
    rows(`
      SELECT DATE(p.processed_at, places.day) AS day, places.id AS outlet_id,
        'collected.' || COALESCE(o.kind, 'bill') AS event, p.method AS money, SUM(p.amount) AS amount
      FROM places CROSS JOIN payments p ON p.processed_at >= places.from_at AND p.processed_at < places.to_at
        JOIN orders o ON o.id = p.order_id AND o.outlet_id = places.id
      GROUP BY 1, 2, 3, 4`)(db, span).map((row) => ({ ...row, type: TYPE_OF_MONEY[row.event] })),
};

/** A refund counts with the outlet that had sold; its cash left the drawer of the one where its guest stood. */
const LENT = `(SELECT p.processed_at AS at, -p.amount AS amount, o.order_number, o.outlet_id AS sold_at, s.outlet_id AS given_at
  FROM payments p JOIN orders o ON o.id = p.order_id JOIN shifts s ON s.id = p.shift_id
  WHERE p.amount < 0 AND p.method = 'cash' AND s.outlet_id <> o.outlet_id)`;

const lent: Source = {
  type: 'refund_issued',
  events: ['drawer'],
  read: rows(
    ['sold_at', 'given_at']
      .map(
        (whose) => `SELECT DATE(at, places.day) AS day, places.id AS outlet_id, order_number AS description,
          'drawer.lent' AS event, ${whose === 'sold_at' ? '' : '-'}amount AS amount
        FROM places JOIN ${LENT} ON ${whose} = places.id AND at >= places.from_at AND at < places.to_at`,
      )
      .join(' UNION ALL '),
  ),
};

/** Guests' money that no bill needed, until somebody says that it is back with them. */
const NEEDLESS = `(SELECT charge.*, COALESCE(settled_at, charge.created_at) AS came_at, o.outlet_id, o.order_number, charge.amount - booked AS rest
  FROM qris_charges charge JOIN orders o ON o.id = charge.order_id
  WHERE charge.status = 'settled' AND charge.amount > booked AND o.status NOT IN ('open', 'partial_paid'))`;

const needless: Source = {
  type: 'qris_to_return',
  events: ['collected'],
  read: rows(
    ['came_at', 'given_back_at']
      .map(
        (at) => `SELECT DATE(${at}, places.day) AS day, places.id AS outlet_id, order_number AS description,
          'collected.needless' AS event, 'qris_dynamic' AS money, ${at === 'came_at' ? '' : '-'}rest AS amount
        FROM places JOIN ${NEEDLESS} ON outlet_id = places.id AND ${at} >= places.from_at AND ${at} < places.to_at`,
      )
      .join(' UNION ALL '),
  ),
};

const sales: Source = {
  type: 'sale_closed',
  events: ['sold'],
  read: rows(
    `SELECT day, outlet_id, SUM(goods) AS goods, SUM(PB1) AS PB1, SUM(PPN) AS PPN,
      SUM(PAJAK_HIBURAN) AS PAJAK_HIBURAN, SUM(service) AS service, SUM(tip) AS tips,
      SUM(total - goods - PB1 - PPN - PAJAK_HIBURAN - service - tip) AS rounding
    FROM (
      SELECT o.day, o.outlet_id, ${TAX_COLUMNS}, o.subtotal - o.discount_total AS goods, o.paid_total AS total,
        o.service_charge_total + COALESCE(o.delivery_fee_minor, 0) AS service, o.tip_amount AS tip
      FROM sold o
    ) GROUP BY 1, 2`,
    'sold',
    selectSold,
  ),
};

/** On the day on which the money went back. */
const refunds: Source = {
  type: 'refund_issued',
  events: ['returned'],
  read: (db, span) => [
    ...rows(
      `SELECT day, outlet_id, SUM(pretax) AS goods, SUM(tip) AS tips, SUM(service + delivery) AS service,
        SUM(kept - amount + pretax + service + delivery + tip) AS rounding
      FROM returned GROUP BY 1, 2`,
      'returned',
      selectSold,
    )(db, span),
    // They are a part of what rounding seems to be above.
    ...returnedTaxes(db, span).flatMap(({ day, outlet_id, taxes }) =>
      TAX_CODES.flatMap((code): Happened[] => [
        { day, outlet_id, event: `returned.${code}`, amount: taxes[code] },
        { day, outlet_id, event: 'returned.rounding', amount: taxes[code] },
      ]),
    ),
  ],
};

/** What members got without paying for it, and what they took out again. */
const balances: Source = {
  type: 'stored_value.corrected',
  events: ['balance'],
  read: rows(
    `SELECT DATE(m.created_at, places.day) AS day, places.id AS outlet_id, m.reason AS description, 'cash' AS money,
      m.amount_minor - m.paid_minor AS given, (m.kind = 'cash_out') * -m.paid_minor AS cashed_out,
      (m.kind = 'adjust') * m.paid_minor AS adjusted
    FROM places CROSS JOIN stored_value_moves m ON m.created_at >= places.from_at AND m.created_at < places.to_at
      LEFT JOIN payments p ON p.id = m.payment_id LEFT JOIN orders o ON o.id = p.order_id
    WHERE COALESCE(m.outlet_id, o.outlet_id) = places.id AND m.kind NOT IN ('spend', 'refund')
      AND (m.amount_minor <> m.paid_minor OR m.kind IN ('cash_out', 'adjust'))`,
    'balance',
  ),
};

/**
 * Sessions that were paid ahead. A bill that was taken back on its own day has never sold any; what is left of a package
 * when it ends stays with the business.
 */
const packages: Source = {
  type: 'package',
  events: ['package'],
  // What ends later this month hasn't yet.
  read: (db, span) =>
    rows(`
      SELECT DATE(e.at, places.day) AS day, places.id AS outlet_id, lot.package_name AS description,
        'package.' || e.kind AS event, e.value_minor AS amount
      FROM places CROSS JOIN paket_ledger e ON e.at >= places.from_at AND e.at < places.to_at AND e.value_minor <> 0
        JOIN paket_lots lot ON lot.id = e.lot_id
        LEFT JOIN orders o ON o.id = lot.order_id
        LEFT JOIN orders used ON used.id = e.order_id
        LEFT JOIN class_enrolments place ON place.id = SUBSTR(e.used_by, LENGTH('class:') + 1)
      WHERE (o.id IS NULL OR ${COUNTS})
        AND places.id = IIF(e.kind IN ('use', 'reverse'), COALESCE(place.outlet_id, used.outlet_id, lot.outlet_id), lot.outlet_id)
      UNION ALL
      SELECT DATE(lot.expires_at, places.day), places.id, lot.package_name, 'package.expired',
        -(SELECT SUM(value ->> 'value_left_minor') FROM json_each(lot.contents))
      FROM places CROSS JOIN paket_lots lot ON lot.outlet_id = places.id AND lot.status = 'active'
        AND lot.expires_at >= places.from_at AND lot.expires_at < places.to_at`)(db, {
      ...span,
      until: new Date(),
    }),
};

const expenses: Source = {
  type: 'expense_recorded',
  events: ['spent', 'supplier'],
  read: rows(
    spending(
      `SELECT e.outlet_id, e.paid_at AS at, e.created_at AS written_at, e.voided_at, e.amount_minor AS amount,
        COALESCE(NULLIF(e.note, ''), e.category) AS description, e.payment_source AS money,
        CASE WHEN e.supplier_invoice_id IS NOT NULL THEN 'supplier.bill_paid'
          WHEN came.id IS NOT NULL THEN 'supplier.paid' ELSE 'spent.' || ${CATEGORY} END AS event,
        s.opened_at AS begun_at, ${COUNTED_AT} AS counted_at
      FROM expenses e LEFT JOIN shifts s ON s.id = e.shift_id
        LEFT JOIN stock_receipts came ON came.id = e.client_event_id`,
    ),
  ),
};

/** What staff earned is spent when they get it; their tips were never the shop's. Who got nothing was never paid. */
const staffPaid: Source = {
  type: 'staff_payout',
  events: ['staff'],
  read: rows(
    `SELECT DATE(p.paid_at, places.day) AS day, places.id AS outlet_id, staff.name AS description, p.source AS money,
      p.commission_minor AS commission, p.tips_minor AS tips
    FROM places CROSS JOIN staff_payouts p
        ON p.outlet_id = places.id AND p.voided_at IS NULL AND p.paid_at >= places.from_at AND p.paid_at < places.to_at
      JOIN service_staff staff ON staff.id = p.service_staff_id`,
    'staff',
  ),
};

const stock: Source = { type: 'inventory_adjust', events: ['stock'], read: stockMoved };

/** What other money than that of their outlet has paid for goods, as whoever received them has said. */
const paidElsewhere: Source = {
  type: 'inventory_adjust',
  events: ['goods'],
  read: rows(
    ['outlet_id', 'paid_by']
      .map(
        (whose) => `SELECT DATE(m.at, places.day) AS day, places.id AS outlet_id,
          CASE r.paid_by WHEN 'other' THEN 'goods.outside' WHEN r.outlet_id THEN 'goods.own' ELSE 'goods.for_other' END AS event,
          TOTAL(${whose === 'paid_by' ? '-' : ''}m.quantity * m.unit_cost_micros) / ${MICROS_PER_RUPIAH} AS amount
        FROM stock_receipts r CROSS JOIN stock_moves m ON m.source_id = r.id AND m.kind = 'received'
          CROSS JOIN places ON places.id = r.${whose} AND m.at >= places.from_at AND m.at < places.to_at
        WHERE r.paid_by > '' GROUP BY 1, 2, 3`,
      )
      .join(' UNION ALL '),
  ),
};

const parcels: Source = {
  type: 'marketplace_order',
  events: ['online'],
  read: rows(
    [
      ['sold', 'shipped_at', ''],
      ['paid_out', 'completed_at', ''],
      ['sold', "IIF(status = 'returned', ended_at, NULL)", '-'],
      ['paid_out', "IIF(status = 'returned' AND completed_at IS NOT NULL, ended_at, NULL)", '-'],
    ]
      .map(
        ([event, at, sign]) => `SELECT DATE(${at}, places.day) AS day, places.id AS outlet_id,
          external_order_no AS description, 'online.${event}' AS event, ${sign}buyer_paid_minor AS amount
        FROM places JOIN marketplace_orders parcel
          ON parcel.outlet_id = places.id AND ${at} >= places.from_at AND ${at} < places.to_at`,
      )
      .join(' UNION ALL '),
  ),
};

const IS_UNDONE_LATER = 'DATE(cancelled_at, places.day) > DATE(at, places.day)';

const BILL_EVENT = "IIF(is_from_before, 'supplier.old_bill', 'supplier.bill') AS event";

/** Owed since it was written down. What was cancelled on that day never was. */
const supplierBills: Source = {
  type: 'supplier_invoice.created',
  events: ['supplier'],
  read: rows(`
    SELECT DATE(at, places.day) AS day, places.id AS outlet_id, invoice_number AS description,
      ${BILL_EVENT}, total_minor - IIF(${IS_UNDONE_LATER}, 0, COALESCE(cancelled_minor, 0)) AS amount
    FROM places CROSS JOIN (SELECT COALESCE(created_at, due_date) AS at, * FROM supplier_invoices)
      ON outlet_id = places.id AND at >= places.from_at AND at < places.to_at`),
};

const cancelledBills: Source = {
  type: 'supplier_invoice.cancelled',
  events: ['supplier'],
  read: rows(`
    SELECT DATE(cancelled_at, places.day) AS day, places.id AS outlet_id, invoice_number AS description,
      ${BILL_EVENT}, -cancelled_minor AS amount
    FROM places CROSS JOIN (SELECT COALESCE(created_at, due_date) AS at, * FROM supplier_invoices)
      ON outlet_id = places.id AND cancelled_at >= places.from_at AND cancelled_at < places.to_at
    WHERE ${IS_UNDONE_LATER}`),
};

/** Whoever makes a new kind of money or goods adds it here; nothing else has to know the books. */
export const sources: readonly Source[] = [
  sales,
  paid,
  lent,
  needless,
  leftUnpaid,
  refunds,
  balances,
  packages,
  expenses,
  staffPaid,
  ...drawerSources,
  stock,
  paidElsewhere,
  parcels,
  supplierBills,
  cancelledBills,
];
