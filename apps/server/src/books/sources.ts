import { NO_MONEY } from '@meradin/domain/shift/moneyIn';
import type { Db } from '../core/store/store.ts';
import { PLACES, placesOf, type SalesSpan, selectSold } from '../reports/soldWithin.ts';
import { returnedTaxes, TAX_CODES, TAX_COLUMNS } from '../reports/taxes/taxFlows.ts';
import { expenseCategories } from '../shift/expenseCategories.ts';
import type { Purpose } from './accounts.ts';
import { movedBefore } from './movedBefore.ts';
import { type StockAmount, stockMoved } from './stockMoved.ts';

/** Something that moved money or goods. Its amounts may be below zero, which turns their posting around. */
export interface Happened {
  day: string;
  outlet_id: string;
  /** Where it isn't that of its source. */
  type?: string;
  /** What a person noted of it. */
  description?: string | null | undefined;
  amounts: Record<string, number>;
  /** From which account to which its amount went, where that is different each time. */
  way?: [debit: Purpose, credit: Purpose];
}

interface Source {
  /** As the ledger names it. */
  type: string;
  read: (db: Db, span: SalesSpan) => Happened[];
  /** Which amount goes onto which account, and off which. Without them each row says so. */
  rules?: readonly [amount: string, debit: Purpose, credit: Purpose][];
}

/** Rows of a SELECT after the outlets of the span; all its other columns are amounts. */
const rows =
  (query: string, select: typeof selectPlaces | typeof selectSold = selectPlaces) =>
  (db: Db, span: SalesSpan): Happened[] =>
    select<Row>(db, span, query).map(({ day, outlet_id, description, debit, credit, ...amounts }) => ({
      day,
      outlet_id,
      description,
      ...(debit && credit && { way: [debit, credit] }),
      amounts: Object.fromEntries(
        Object.entries(amounts).map(([name, amount]) => [name, Math.round(Number(amount))]),
      ),
    }));

interface Row {
  day: string;
  outlet_id: string;
  description?: string | null;
  debit?: Purpose;
  credit?: Purpose;
  [amount: string]: unknown;
}

const selectPlaces = <Row>(db: Db, span: SalesSpan, query: string): Row[] =>
  db.select<Row>(`WITH ${PLACES} ${query}`, { places: placesOf(span) });

/** How a bill was paid, by where that is found. What was given away brings nothing in, and stands beside the sales. */
const GIVEN_AWAY = NO_MONEY.filter((method) => method !== 'tab' && method !== 'stored_value');
const PAID_INTO = {
  drawer: "p.method = 'cash'",
  debts: "p.method = 'tab'",
  balances: "p.method = 'stored_value'",
  gifts: `p.method IN (${GIVEN_AWAY.map((method) => `'${method}'`).join(', ')})`,
  bank: "p.method IN ('transfer', 'manual_transfer', 'va')",
} satisfies Partial<Record<Purpose, string>>;
const INTO = `CASE ${Object.entries(PAID_INTO)
  .map(([account, is]) => `WHEN ${is} THEN '${account}'`)
  .join(' ')} ELSE 'card' END`;

/** What the money was for, by the kind of its bill: as the ledger names it, and the account that it settles. */
const PAID_FOR: Record<string, [type: string, settles: Purpose]> = {
  '': ['payment_collected', 'deposits'],
  rental_dp: ['payment_collected', 'deposits'],
  debt_settlement: ['kasbon_settled', 'debts'],
  saldo_topup: ['stored_value.topped_up', 'balances'],
};

/** Money by the day on which it came in, less what went back. All kinds at once: after some years there are many. */
const paid: Source = {
  type: 'payment_collected',
  read: (db, span) =>
    selectPlaces<{ day: string; outlet_id: string; kind: string; into: Purpose; amount: number }>(
      db,
      span,
      `SELECT DATE(p.processed_at, places.day) AS day, places.id AS outlet_id, COALESCE(o.kind, '') AS kind,
        ${INTO} AS "into", SUM(p.amount) AS amount
      FROM places CROSS JOIN payments p ON p.processed_at >= places.from_at AND p.processed_at < places.to_at
        JOIN orders o ON o.id = p.order_id AND o.outlet_id = places.id
      GROUP BY 1, 2, 3, 4`,
    ).flatMap(({ day, outlet_id, kind, into, amount }) => {
      const known = PAID_FOR[kind];
      return known ? { day, outlet_id, type: known[0], way: [into, known[1]], amounts: { amount } } : [];
    }),
};

/**
 * What is paid for a bill waits among the deposits until the bill is sold, and at most counters that is at once: the
 * two come to nothing.
 */
const sales: Source = {
  type: 'sale_closed',
  read: rows(
    `SELECT day, outlet_id, SUM(goods) AS goods, SUM(PB1) AS PB1, SUM(PPN) AS PPN,
      SUM(PAJAK_HIBURAN) AS PAJAK_HIBURAN, SUM(service) AS service, SUM(tip) AS tips,
      SUM(total - goods - PB1 - PPN - PAJAK_HIBURAN - service - tip) AS rounding
    FROM (
      SELECT o.day, o.outlet_id, ${TAX_COLUMNS}, o.subtotal - o.discount_total AS goods, o.paid_total AS total,
        o.service_charge_total + COALESCE(o.delivery_fee_minor, 0) AS service, o.tip_amount AS tip
      FROM sold o
    ) GROUP BY 1, 2`,
    selectSold,
  ),
  rules: [
    ['goods', 'deposits', 'sales'],
    ['PB1', 'deposits', 'PB1'],
    ['PPN', 'deposits', 'PPN'],
    ['PAJAK_HIBURAN', 'deposits', 'PAJAK_HIBURAN'],
    ['service', 'deposits', 'service'],
    ['tips', 'deposits', 'tips'],
    ['rounding', 'deposits', 'rounding'],
  ],
};

/** On the day on which the money went back. */
const refunds: Source = {
  type: 'refund_issued',
  read: (db, span) => [
    ...rows(
      `SELECT day, outlet_id, SUM(pretax) AS goods, SUM(amount - pretax) AS service, SUM(kept) AS rounding
      FROM returned GROUP BY 1, 2`,
      selectSold,
    )(db, span),
    // The taxes are a part of what the service charge seems to be above.
    ...returnedTaxes(db, span).map(({ day, outlet_id, taxes }) => ({ day, outlet_id, amounts: taxes })),
  ],
  rules: [
    ['goods', 'sales', 'deposits'],
    ['service', 'service', 'deposits'],
    // What couldn't be handed out for want of coins.
    ['rounding', 'deposits', 'rounding'],
    ...TAX_CODES.map((code): [string, Purpose, Purpose] => [code, code, 'service']),
  ],
};

/** What members got without paying for it, and what they took out again. */
const balances: Source = {
  type: 'stored_value.corrected',
  read: rows(`
    SELECT DATE(m.created_at, places.day) AS day, places.id AS outlet_id, m.reason AS description,
      m.amount_minor - m.paid_minor AS given, (m.kind = 'cash_out') * -m.paid_minor AS cashed_out,
      (m.kind <> 'cash_out') * m.paid_minor * (m.kind = 'adjust') AS adjusted
    FROM places CROSS JOIN stored_value_moves m ON m.created_at >= places.from_at AND m.created_at < places.to_at
      LEFT JOIN payments p ON p.id = m.payment_id LEFT JOIN orders o ON o.id = p.order_id
    WHERE COALESCE(m.outlet_id, o.outlet_id) = places.id AND m.kind NOT IN ('spend', 'refund')
      AND (m.amount_minor <> m.paid_minor OR m.kind IN ('cash_out', 'adjust'))`),
  rules: [
    ['given', 'gifts', 'balances'],
    ['adjusted', 'gifts', 'balances'],
    ['cashed_out', 'balances', 'drawer'],
  ],
};

const CATEGORY = `CASE category_id ${expenseCategories.map(({ id, key }) => `WHEN '${id}' THEN '${key}'`).join(' ')} ELSE 'lainnya' END`;

/** Something that was spent, and perhaps turned out to be wrong on a later day than the one on which it was written. */
const spending = (spent: string): string => `
  SELECT DATE(at, places.day) AS day, outlet_id, description, amount, paid_for AS debit, paid_from AS credit
  FROM places CROSS JOIN (${spent}) ON outlet_id = places.id AND at >= places.from_at AND at < places.to_at
  WHERE voided_at IS NULL OR DATE(voided_at, places.day) > DATE(written_at, places.day)
  UNION ALL
  -- A drawer that has been counted since had that money in its difference.
  SELECT DATE(voided_at, places.day), outlet_id, description, amount,
    IIF(paid_from = 'drawer' AND (voided_at > counted_at OR at < begun_at), 'differences', paid_from), paid_for
  FROM places CROSS JOIN (${spent}) ON outlet_id = places.id AND voided_at >= places.from_at AND voided_at < places.to_at
  WHERE DATE(voided_at, places.day) > DATE(written_at, places.day)`;

const expensesFor = (paidFor: string, which: string) =>
  rows(
    spending(
      `SELECT e.outlet_id, e.paid_at AS at, e.created_at AS written_at, e.voided_at, e.amount_minor AS amount,
        COALESCE(NULLIF(e.note, ''), e.category) AS description, ${paidFor} AS paid_for,
        CASE e.payment_source WHEN 'drawer' THEN 'drawer' WHEN 'owner' THEN 'capital' ELSE 'bank' END AS paid_from,
        s.opened_at AS begun_at, s.closed_at AS counted_at
      FROM expenses e LEFT JOIN shifts s ON s.id = e.shift_id WHERE ${which}`,
    ),
  );

const expenses: Source = {
  type: 'expense_recorded',
  read: expensesFor(CATEGORY, 'e.supplier_invoice_id IS NULL'),
};

/** From elsewhere than the drawer. The goods are a cost when they are sold. */
const supplierPayments: Source = {
  type: 'supplier_payment.made',
  read: expensesFor("'suppliers'", 'e.supplier_invoice_id IS NOT NULL'),
};

/** What staff earned is spent when they get it; their tips were never the shop's. */
const staffPaid: Source = {
  type: 'staff_payout',
  read: rows(
    ['gaji', 'tips']
      .map(
        (account) => `
      SELECT DATE(p.paid_at, places.day) AS day, places.id AS outlet_id, staff.name AS description,
        '${account}' AS debit, IIF(p.source = 'drawer', 'drawer', 'bank') AS credit,
        p.${account === 'tips' ? 'tips_minor' : 'commission_minor'} AS amount
      FROM places CROSS JOIN staff_payouts p
          ON p.outlet_id = places.id AND p.paid_at >= places.from_at AND p.paid_at < places.to_at
        JOIN service_staff staff ON staff.id = p.service_staff_id`,
      )
      .join(' UNION ALL '),
  ),
};

const PURPOSE = `COALESCE(m.purpose ->> '$.kind', '')`;

const payOuts: Source = {
  type: 'pay_out',
  read: rows(
    spending(
      `SELECT s.outlet_id, m.created_at AS at, m.created_at AS written_at, m.voided_at, m.amount, m.reason AS description,
        CASE ${PURPOSE} WHEN 'supplier_payment' THEN IIF(m.purpose ->> '$.supplier_invoice_id' IS NULL, 'bank', 'suppliers')
           WHEN 'staff_advance' THEN 'advances'
          WHEN 'transfer' THEN 'bank' WHEN 'owner_capital' THEN 'capital'
          ELSE ${CATEGORY.replace('category_id', "m.purpose ->> '$.category_id'")} END AS paid_for,
        'drawer' AS paid_from, s.opened_at AS begun_at, s.closed_at AS counted_at
      FROM till_movements m JOIN shifts s ON s.id = m.shift_id WHERE m.type = 'pay_out'`,
    ),
  ),
};

const payIns: Source = {
  type: 'pay_in',
  read: rows(`
    SELECT DATE(m.created_at, places.day) AS day, places.id AS outlet_id, m.reason AS description,
      m.amount * (${PURPOSE} = 'staff_advance_repayment') AS advances,
      m.amount * (${PURPOSE} IN ('transfer', 'opening_float')) AS bank,
      m.amount * (${PURPOSE} NOT IN ('staff_advance_repayment', 'transfer', 'opening_float')) AS capital
    FROM places JOIN shifts s ON s.outlet_id = places.id JOIN till_movements m ON m.shift_id = s.id
    WHERE m.type = 'pay_in' AND m.voided_at IS NULL AND m.created_at >= places.from_at AND m.created_at < places.to_at`),
  rules: [
    ['advances', 'drawer', 'advances'],
    ['bank', 'drawer', 'bank'],
    ['capital', 'drawer', 'capital'],
  ],
};

const drops: Source = {
  type: 'till_drop',
  read: rows(`
    SELECT DATE(m.created_at, places.day) AS day, places.id AS outlet_id, m.reason AS description, m.amount
    FROM places JOIN shifts s ON s.outlet_id = places.id JOIN till_movements m ON m.shift_id = s.id
    WHERE m.type = 'drop' AND m.created_at >= places.from_at AND m.created_at < places.to_at`),
  rules: [['amount', 'bank', 'drawer']],
};

/** What was found in a drawer. Nobody says how much of a shift without a count was there: as much as should be. */
const FOUND = 'IIF(counted_cash IS NULL OR cash_count_skipped, expected_cash, counted_cash)';

interface Counted {
  id: string;
  day: string;
  outlet_id: string;
  description: string | null;
  amount: number;
}

/** The float of the first shift is the owner's; later ones are what the last count left, or come from the safe. */
const floats: Source = {
  type: 'till_opened',
  read: (db, span) => {
    const { opening } = movedBefore(db, span);
    return selectPlaces<Counted & { is_first: number }>(
      db,
      span,
      `SELECT id, DATE(opened_at, day) AS day, outlet_id, opening_float - COALESCE(before, 0) AS amount,
        before IS NULL AS is_first
      FROM (
        SELECT places.day, places.from_at, places.to_at, s.*, LAG(${FOUND}) OVER (
          PARTITION BY s.outlet_id ORDER BY s.opened_at) AS before
        FROM places JOIN shifts s ON s.outlet_id = places.id
      ) WHERE opened_at >= from_at AND opened_at < to_at`,
    ).map(({ id, day, outlet_id, amount, is_first }) => {
      const brought = amount - (opening.get(id) ?? 0);
      return { day, outlet_id, amounts: { capital: is_first ? brought : 0, bank: is_first ? 0 : brought } };
    });
  },
  rules: [
    ['capital', 'drawer', 'capital'],
    ['bank', 'drawer', 'bank'],
  ],
};

/** What arrived after a count, and had moved before it, explains what that count had found too much or too little. */
const variances: Source = {
  type: 'cash_variance',
  read: (db, span) => {
    const { count } = movedBefore(db, span);
    return selectPlaces<Counted>(
      db,
      span,
      `SELECT s.id, DATE(s.closed_at, places.day) AS day, places.id AS outlet_id, s.notes AS description,
        expected_cash - ${FOUND} AS amount
      FROM places JOIN shifts s ON s.outlet_id = places.id
      WHERE s.closed_at >= places.from_at AND s.closed_at < places.to_at`,
    ).map(({ id, amount, ...about }) => ({ ...about, amounts: { short: amount + (count.get(id) ?? 0) } }));
  },
  rules: [['short', 'differences', 'drawer']],
};

/** What comes from suppliers was paid at once, unless there is a bill for it. */
const stock: Source = {
  type: 'inventory_adjust',
  read: stockMoved,
  rules: (
    [
      ['capital', 'capital'],
      ['made', 'capital'],
      ['bought', 'bank'],
      ['returned', 'bank'],
      ['sold', 'goods'],
      ['lost', 'lost'],
    ] as const
  ).flatMap(([amount, account]): [StockAmount, Purpose, Purpose][] => [
    [amount, 'stock', account],
    [`uncounted_${amount}`, 'capital', account],
  ]),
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
  read: ofBills(`
    SELECT DATE(at, places.day) AS day, places.id AS outlet_id, invoice_number AS description,
      total_minor - IIF(${IS_UNDONE_LATER}, 0, COALESCE(cancelled_minor, 0)) AS owed
    FROM places CROSS JOIN (SELECT COALESCE(created_at, due_date) AS at, * FROM supplier_invoices)
      ON at >= places.from_at AND at < places.to_at`),
  rules: [['owed', 'bank', 'suppliers']],
};

const cancelledBills: Source = {
  type: 'supplier_invoice.cancelled',
  read: ofBills(`
    SELECT DATE(cancelled_at, places.day) AS day, places.id AS outlet_id, invoice_number AS description,
      cancelled_minor AS owed
    FROM places CROSS JOIN (SELECT COALESCE(created_at, due_date) AS at, * FROM supplier_invoices)
      ON cancelled_at >= places.from_at AND cancelled_at < places.to_at
    WHERE ${IS_UNDONE_LATER}`),
  rules: [['owed', 'suppliers', 'bank']],
};

/** Whoever makes a new kind of money or goods adds it here; nothing else has to know the books. */
export const sources: readonly Source[] = [
  sales,
  paid,
  refunds,
  balances,
  expenses,
  supplierPayments,
  staffPaid,
  payOuts,
  payIns,
  drops,
  floats,
  variances,
  stock,
  supplierBills,
  cancelledBills,
];
