import { noteKey, TRANSFER_TARGETS } from '@meradin/domain/shift/payOuts';
import { groups } from '../core/groups.ts';
import type { Db } from '../core/store/store.ts';
import { COUNTS, PLACES, placesOf, type SalesSpan, selectSold } from '../reports/soldWithin.ts';
import { returnedTaxes, TAX_CODES, TAX_COLUMNS } from '../reports/taxes/taxFlows.ts';
import { expenseCategories } from '../shift/expenseCategories.ts';
import type { Wanted } from './journal.ts';
import { IS_COUNTED, movedBefore, WAS_BOOKED } from './movedBefore.ts';
import type { BooksEvent } from './postings.ts';
import { stockMoved } from './stockMoved.ts';

/** Something that happened, by its name in `POSTINGS`. What is below zero is undone, and goes back where it came from. */
export interface Happened {
  day: string;
  outlet_id: string;
  event: BooksEvent;
  amount: number;
  /** How money came in or left, where the event is about money. */
  money?: string | undefined;
  /** Goods of a shelf that nobody counts. */
  isUncounted?: boolean;
  /** Where it isn't that of its source. */
  type?: string;
  /** What a person noted of it. */
  description?: string | null | undefined;
}

interface Source {
  /** As the ledger names it. */
  type: string;
  /** The groups of events that it knows of. */
  events: readonly string[];
  read: (db: Db, span: SalesSpan, wanted: Wanted) => Happened[];
}

interface Row {
  day: string;
  outlet_id: string;
  description?: string | null;
  money?: string;
  event?: BooksEvent;
  [amount: string]: unknown;
}

/**
 * Rows of a SELECT after the outlets of the span. A row names its event and its `amount`; with a group, each other
 * column is the amount of an event of that name.
 */
const rows =
  (query: string, group?: string, select: typeof selectPlaces | typeof selectSold = selectPlaces) =>
  (db: Db, span: SalesSpan): Happened[] =>
    select<Row>(db, span, query).flatMap(({ day, outlet_id, description, money, event, ...amounts }) =>
      Object.entries(amounts).map(([name, amount]) => ({
        day,
        outlet_id,
        description,
        money,
        event: event ?? (`${group}.${name}` as BooksEvent),
        amount: Math.round(Number(amount)),
      })),
    );

const selectPlaces = <Found>(db: Db, span: SalesSpan, query: string): Found[] =>
  db.select<Found>(`WITH ${PLACES} ${query}`, { places: placesOf(span) });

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
const NEEDLESS = `(SELECT charge.*, o.outlet_id, o.order_number, charge.amount - booked AS rest
  FROM qris_charges charge JOIN orders o ON o.id = charge.order_id
  WHERE charge.status = 'settled' AND charge.amount > booked AND o.status NOT IN ('open', 'partial_paid'))`;

const needless: Source = {
  type: 'qris_to_return',
  events: ['collected'],
  read: rows(
    ['created_at', 'given_back_at']
      .map(
        (at) => `SELECT DATE(${at}, places.day) AS day, places.id AS outlet_id, order_number AS description,
          'collected.needless' AS event, 'qris_dynamic' AS money, ${at === 'created_at' ? '' : '-'}rest AS amount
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

const CATEGORY = `CASE category_id ${expenseCategories.map(({ id, key }) => `WHEN '${id}' THEN '${key}'`).join(' ')} ELSE 'lainnya' END`;

/** Something that was spent, and perhaps turned out to be wrong after it had been reported or counted. */
const spending = (spent: string): string => `
  SELECT DATE(at, places.day) AS day, outlet_id, description, event, money, amount
  FROM places CROSS JOIN (${spent}) ON outlet_id = places.id AND at >= places.from_at AND at < places.to_at
  WHERE ${WAS_BOOKED}
  UNION ALL
  SELECT DATE(voided_at, places.day), outlet_id, description, event, IIF(${IS_COUNTED}, 'counted', money), -amount
  FROM places CROSS JOIN (${spent}) ON outlet_id = places.id AND voided_at >= places.from_at AND voided_at < places.to_at
  WHERE ${WAS_BOOKED}`;

const expenses: Source = {
  type: 'expense_recorded',
  events: ['spent', 'supplier'],
  read: rows(
    spending(
      `SELECT e.outlet_id, e.paid_at AS at, e.created_at AS written_at, e.voided_at, e.amount_minor AS amount,
        COALESCE(NULLIF(e.note, ''), e.category) AS description, e.payment_source AS money,
        IIF(e.supplier_invoice_id IS NULL, 'spent.' || ${CATEGORY}, 'supplier.bill_paid') AS event,
        s.opened_at AS begun_at, s.closed_at AS counted_at
      FROM expenses e LEFT JOIN shifts s ON s.id = e.shift_id`,
    ),
  ),
};

/** What staff earned is spent when they get it; their tips were never the shop's. */
const staffPaid: Source = {
  type: 'staff_payout',
  events: ['staff'],
  read: rows(
    `SELECT DATE(p.paid_at, places.day) AS day, places.id AS outlet_id, staff.name AS description, p.source AS money,
      p.commission_minor AS commission, p.tips_minor AS tips
    FROM places CROSS JOIN staff_payouts p
        ON p.outlet_id = places.id AND p.paid_at >= places.from_at AND p.paid_at < places.to_at
      JOIN service_staff staff ON staff.id = p.service_staff_id`,
    'staff',
  ),
};

const PURPOSE = `COALESCE(m.purpose ->> '$.kind', 'expense')`;
const TARGET = `IIF(m.purpose ->> '$.to' IN (${TRANSFER_TARGETS.map((to) => `'${to}'`).join(', ')}), m.purpose ->> '$.to', 'bank')`;

const PAY_OUTS = `SELECT s.outlet_id, m.created_at AS at, m.created_at AS written_at, m.voided_at, m.amount,
    m.reason AS description, 'drawer' AS money, s.opened_at AS begun_at, s.closed_at AS counted_at,
    CASE ${PURPOSE} WHEN 'supplier_payment'
        THEN IIF(m.purpose ->> '$.supplier_invoice_id' IS NULL, 'supplier.paid', 'supplier.bill_paid')
      WHEN 'transfer' THEN 'transfer.' || ${TARGET}
      WHEN 'expense' THEN 'spent.' || ${CATEGORY.replace('category_id', "m.purpose ->> '$.category_id'")}
      ELSE 'moved.' || ${PURPOSE} END AS event
  FROM till_movements m JOIN shifts s ON s.id = m.shift_id WHERE m.type = 'pay_out'`;

const payOuts: Source = {
  type: 'pay_out',
  events: ['spent', 'supplier', 'transfer', 'moved'],
  read: rows(spending(PAY_OUTS)),
};

/** How long the rest of a pay-out may take to come back. */
const REST_DAYS = 31;

/**
 * Without a purpose it comes from the safe. With the note of an earlier pay-out it is what was left of that one, and
 * makes it smaller.
 */
const payIns: Source = {
  type: 'pay_in',
  events: ['spent', 'supplier', 'moved', 'drawer'],
  read: (db, span) => {
    const found = selectPlaces<PaidIn>(
      db,
      span,
      `SELECT DATE(m.created_at, places.day) AS day, places.id AS outlet_id, m.created_at AS at,
        m.reason AS description, m.amount, m.purpose ->> '$.kind' AS kind,
        s.opened_at = (SELECT MIN(opened_at) FROM shifts) AS is_first
      FROM places JOIN shifts s ON s.outlet_id = places.id JOIN till_movements m ON m.shift_id = s.id
      WHERE m.type = 'pay_in' AND m.voided_at IS NULL AND m.created_at >= places.from_at AND m.created_at < places.to_at`,
    );
    const paidOutFor = earlierPayOuts(db, found);
    return found.map(({ kind, is_first, at, ...about }): Happened => {
      // The owner's first float may lie in two drawers.
      if (kind === 'opening_float' && is_first) return { ...about, event: 'drawer.first_float' };
      // For goods that went back to them.
      if (kind === 'supplier_payment')
        return { ...about, event: 'supplier.paid', money: 'drawer', amount: -about.amount };
      if (kind) return { ...about, event: `moved.${kind}`, money: 'drawer' };
      const earlier = paidOutFor({ ...about, at });
      if (earlier) return { ...about, event: earlier, money: 'drawer', amount: -about.amount };
      return { ...about, event: 'moved.in', money: 'drawer' };
    });
  },
};

interface PaidIn {
  day: string;
  outlet_id: string;
  at: string;
  description: string;
  amount: number;
  kind: 'staff_advance_repayment' | 'owner_capital' | 'opening_float' | 'supplier_payment' | null;
  is_first: number;
}

/** For what the cash was taken that comes back with the same note. */
function earlierPayOuts(db: Db, paidIn: readonly PaidIn[]) {
  const unnamed = paidIn.filter(({ kind, description }) => !kind && noteKey(description));
  if (unnamed.length === 0) return () => undefined;
  const since = (at: string) => new Date(Date.parse(at) - REST_DAYS * 86_400_000).toISOString();
  const first = unnamed.map(({ at }) => at).sort()[0]!;
  const spent = db.select<{
    outlet_id: string;
    at: string;
    amount: number;
    description: string;
    event: BooksEvent;
  }>(
    `SELECT outlet_id, at, amount, description, event FROM (${PAY_OUTS})
    WHERE at >= :since AND voided_at IS NULL ORDER BY at DESC`,
    { since: since(first) },
  );
  const byNote = new Map(
    groups(spent, ({ outlet_id, description }) => `${outlet_id} ${noteKey(description)}`),
  );
  return ({
    outlet_id,
    description,
    amount,
    at,
  }: Pick<PaidIn, 'outlet_id' | 'description' | 'amount' | 'at'>) =>
    byNote
      .get(`${outlet_id} ${noteKey(description)}`)
      ?.find((out) => noteKey(description) && out.at <= at && out.at >= since(at) && out.amount >= amount)
      ?.event;
}

const drops: Source = {
  type: 'till_drop',
  events: ['moved'],
  read: rows(`
    SELECT DATE(m.created_at, places.day) AS day, places.id AS outlet_id, m.reason AS description,
      'moved.drop' AS event, 'drawer' AS money, m.amount
    FROM places JOIN shifts s ON s.outlet_id = places.id JOIN till_movements m ON m.shift_id = s.id
    WHERE m.type = 'drop' AND m.created_at >= places.from_at AND m.created_at < places.to_at`),
};

/** What was found in a drawer. Nobody says how much of a shift without a count was there: as much as should be. */
const FOUND = 'IIF(counted_cash IS NULL OR cash_count_skipped, expected_cash, counted_cash)';

/** The very first float is the owner's; later ones are what the last count left, or come from the safe. */
const floats: Source = {
  type: 'till_opened',
  events: ['drawer'],
  read: (db, span) => {
    const { opening } = movedBefore(db, span);
    return selectPlaces<Happened & { id: string; rest: string | null }>(
      db,
      span,
      `SELECT id, DATE(opened_at, day) AS day, outlet_id, rest, opening_float - COALESCE(before, 0) AS amount,
        IIF(opened_at = (SELECT MIN(opened_at) FROM shifts), 'drawer.first_float', 'drawer.float') AS event
      FROM (
        SELECT places.day, places.from_at, places.to_at, s.*, LAG(${FOUND}) OVER (
          PARTITION BY s.outlet_id ORDER BY s.opened_at) AS before
        FROM places JOIN shifts s ON s.outlet_id = places.id
      ) WHERE opened_at >= from_at AND opened_at < to_at`,
    ).map(({ id, rest, ...float }): Happened => {
      const amount = float.amount - (opening.get(id) ?? 0);
      // Nobody has taken it to the safe, so it is missing.
      const isShort = amount < 0 && rest === 'missing' && float.event === 'drawer.float';
      return isShort ? { ...float, event: 'drawer.float_short', amount: -amount } : { ...float, amount };
    });
  },
};

/** What arrived after a count, and had moved before it, explains what that count had found too much or too little. */
const variances: Source = {
  type: 'cash_variance',
  events: ['drawer'],
  read: (db, span) => {
    const { count } = movedBefore(db, span);
    return selectPlaces<Omit<Happened, 'event'> & { id: string }>(
      db,
      span,
      `SELECT s.id, DATE(s.closed_at, places.day) AS day, places.id AS outlet_id, s.notes AS description,
        expected_cash - ${FOUND} AS amount
      FROM places JOIN shifts s ON s.outlet_id = places.id
      WHERE s.closed_at >= places.from_at AND s.closed_at < places.to_at`,
    ).map(({ id, ...about }) => ({
      ...about,
      event: 'drawer.short',
      amount: about.amount + (count.get(id) ?? 0),
    }));
  },
};

/** What terminals and wallets had at the close, beside what the till had taken by them. */
const takings: Source = {
  type: 'cash_variance',
  events: ['takings'],
  read: rows(`
    SELECT DATE(s.closed_at, places.day) AS day, places.id AS outlet_id, s.notes AS description,
      'takings.short' AS event, COALESCE(taken.value, 0) - counted.value AS amount
    FROM places JOIN shifts s ON s.outlet_id = places.id
      JOIN json_each(s.noncash_counts) counted
      LEFT JOIN json_each(s.figures, '$.payment_breakdown') taken ON taken.key = counted.key
    WHERE s.closed_at >= places.from_at AND s.closed_at < places.to_at`),
};

const stock: Source = { type: 'inventory_adjust', events: ['stock'], read: stockMoved };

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

/** They are the whole business's, which one of its outlets stands for. */
const ofBills = (query: string) => (db: Db, span: SalesSpan) => {
  const [main] = db.select<{ id: string }>('SELECT id FROM outlets ORDER BY id LIMIT 1');
  return rows(query)(db, { ...span, outlets: span.outlets.filter(({ id }) => id === main?.id) });
};
const IS_UNDONE_LATER = 'DATE(cancelled_at, places.day) > DATE(at, places.day)';

/** Owed since it was written down. What was cancelled on that day never was. */
const supplierBills: Source = {
  type: 'supplier_invoice.created',
  events: ['supplier'],
  read: ofBills(`
    SELECT DATE(at, places.day) AS day, places.id AS outlet_id, invoice_number AS description,
      'supplier.bill' AS event, total_minor - IIF(${IS_UNDONE_LATER}, 0, COALESCE(cancelled_minor, 0)) AS amount
    FROM places CROSS JOIN (SELECT COALESCE(created_at, due_date) AS at, * FROM supplier_invoices)
      ON at >= places.from_at AND at < places.to_at`),
};

const cancelledBills: Source = {
  type: 'supplier_invoice.cancelled',
  events: ['supplier'],
  read: ofBills(`
    SELECT DATE(cancelled_at, places.day) AS day, places.id AS outlet_id, invoice_number AS description,
      'supplier.bill' AS event, -cancelled_minor AS amount
    FROM places CROSS JOIN (SELECT COALESCE(created_at, due_date) AS at, * FROM supplier_invoices)
      ON cancelled_at >= places.from_at AND cancelled_at < places.to_at
    WHERE ${IS_UNDONE_LATER}`),
};

/** Whoever makes a new kind of money or goods adds it here; nothing else has to know the books. */
export const sources: readonly Source[] = [
  sales,
  paid,
  lent,
  needless,
  refunds,
  balances,
  packages,
  expenses,
  staffPaid,
  payOuts,
  payIns,
  drops,
  floats,
  variances,
  takings,
  stock,
  parcels,
  supplierBills,
  cancelledBills,
];
