/*
 * Turns what was sold and what went back within a span into the sums of the sales reports. The
 * queries run through selectSold and read `sold`, `returned` or, where both sides matter, `flows`,
 * which has gross and refunds in one place. Money received is counted apart and joined to days and
 * hours by withMoney, since it can come in at another time than the sale. The summary also uses
 * the sums by method, to know what is still owed on the tab.
 */
import { outletClock } from '@meradin/domain/schedule/businessDay';
import type * as Wire from '@meradin/wire/reports/salesReports';
import type { Db } from '../core/store/store.ts';
import { keptSurplus, type SurplusPart, sumOfParts } from './keptSurplus.ts';
import { moneyIn, moneyInBy } from './moneyIn.ts';
import { oncePerSpan } from './oncePerSpan.ts';
import { owedWithin } from './owedGoods.ts';
import { returnedOtherwise } from './paidMore.ts';
import { IS_ON_MENU, ITEMS, ITEMS_BACK, ITEMS_LEFT } from './soldGoods.ts';
import { COUNTS, type SalesSpan, selectSold } from './soldWithin.ts';
import { addTaxes, returnedTaxes, TAX_COLUMNS, type Taxes } from './taxes/taxFlows.ts';

/**
 * Two subqueries, one over sales and one over refunds, each give a single row, with zeros where
 * nothing happened, so joining them gives one row too. Voids count on the day they were made,
 * whenever the sale was. Items are the pieces sold, less those returned by line, less those that a
 * void still took back: 8 sold and 1 returned are 7. An order that doesn't say its guests counts
 * as one, unless it was split from another.
 */
export function salesSummary(db: Db, span: SalesSpan): Wire.SalesSummary {
  const [sums] = selectSold<Wire.SalesSummary>(
    db,
    span,
    `SELECT s.*, r.*, s.goods - r.refund_pretax_minor AS net_sales_minor,
      s.tips - r.refund_tip_minor AS tip_total_minor,
      (SELECT COUNT(*) FROM places CROSS JOIN audit_events e
          ON e.event_type = 'void' AND e.occurred_at >= places.from_at AND e.occurred_at < places.to_at
        JOIN orders o ON o.id = e.order_id AND o.outlet_id = places.id
        -- Guests who have a deposit back had bought nothing.
        WHERE o.kind IS NOT 'rental_dp' AND EXISTS (SELECT 1 FROM payments p WHERE p.order_id = o.id AND p.amount < 0)
          -- Also an order that nobody had paid: it had been made.
          OR o.cashier_user_id IS NULL AND o.kind IS NULL AND o.titipan IS NULL) AS void_count,
      (SELECT COALESCE(SUM(${ITEMS}), 0) FROM sold JOIN order_items l ON l.order_id = sold.id
        WHERE kitchen_state <> 'cancelled' AND parent_order_item_id IS NULL AND ${IS_ON_MENU})
      - (SELECT COALESCE(SUM(${ITEMS_BACK}), 0) FROM returned CROSS JOIN json_each(returned.lines) back
        JOIN order_items l ON l.id = back.value ->> 'order_item_id' WHERE ${IS_ON_MENU})
      - (SELECT COALESCE(SUM(${ITEMS_LEFT}), 0) FROM returned JOIN order_items l ON l.order_id = returned.order_id
        WHERE is_void AND kitchen_state <> 'cancelled' AND parent_order_item_id IS NULL AND ${IS_ON_MENU}) AS items_sold
    FROM (
      SELECT COUNT(*) AS transactions_count,
        COALESCE(SUM(COALESCE(NULLIF(guest_count, 0), split_from IS NULL)), 0) AS guest_count,
        COALESCE(SUM(paid_total), 0) AS gross_sales_minor,
        COALESCE(SUM(subtotal - discount_total), 0) AS goods,
        COALESCE(ROUND(AVG(paid_total)), 0) AS average_ticket_minor,
        COALESCE(SUM(discount_total), 0) AS discount_total_minor,
        COALESCE(SUM(tip_amount), 0) AS tips,
        COALESCE(SUM(delivery_fee_minor), 0) AS delivery_total_minor,
        COALESCE(SUM(rounding_adjustment + COALESCE(change_kept_minor, 0)), 0) AS rounding_total_minor
      FROM sold
    ) s, (
      SELECT COUNT(*) AS refund_count,
        COALESCE(SUM(amount), 0) AS refund_amount_minor,
        COALESCE(SUM(kept), 0) AS refund_rounding_minor,
        COALESCE(SUM(pretax), 0) AS refund_pretax_minor,
        COALESCE(SUM(tip), 0) AS refund_tip_minor
      FROM returned
    ) r`,
  );
  // Goods and tips before refunds were needed only to work out the net sums in SQL, and are taken
  // out of the answer here.
  const {
    goods: _goods,
    tips: _tips,
    ...summary
  } = sums as Wire.SalesSummary & { goods: number; tips: number };
  // What is charged to a tab counts as sold but is still owed, less what was taken back: 28,000
  // with 3,000 refunded leaves 25,000. No row means no such debt.
  const onAccount = salesByMethod(db, span).find(({ method }) => method === 'tab');
  return {
    ...summary,
    ...moneyIn(db, span),
    unpaid_minor:
      owedWithin(db, span).unpaid + (onAccount ? onAccount.gross_minor - onAccount.refunded_minor : 0),
  };
}

/**
 * A refund falls on the day it was made, so a day with 40,000 sold and 28,000 paid back on an
 * older sale has a net of 12,000, and a day with only refunds is below zero.
 */
export function salesByDay(db: Db, span: SalesSpan): Wire.DaySales[] {
  const sold = selectSold<Omit<Wire.DaySales, 'received'>>(
    db,
    span,
    `SELECT day AS date, SUM(gross) AS gross, SUM(gross - back) AS net, SUM(tx) AS tx_count
    FROM flows GROUP BY day`,
  );
  const rows = withMoney(
    moneyInBy(db, span, 'day'),
    sold,
    ({ date }) => date,
    (date) => ({
      date,
      gross: 0,
      net: 0,
      tx_count: 0,
    }),
  );
  return rows.sort((a, b) => (a.date < b.date ? -1 : 1));
}

/** By the clock on the wall, from the hour in which the business day begins. */
export function salesByHour(db: Db, span: SalesSpan): Wire.HourSales[] {
  // Reads sales alone, so refunds take nothing off an hour's gross.
  const sold = selectSold<Omit<Wire.HourSales, 'received'>>(
    db,
    span,
    'SELECT hour, SUM(paid_total) AS gross, COUNT(*) AS tx_count FROM sold GROUP BY hour',
  );
  // The money's hours are text of two digits, so 7 has to become '07' to meet them. Otherwise one
  // hour would stand in the list twice.
  const rows = withMoney(
    moneyInBy(db, span, 'hour'),
    sold,
    ({ hour }) => String(hour).padStart(2, '0'),
    (hour) => ({
      hour: Number(hour),
      gross: 0,
      tx_count: 0,
    }),
  );
  // With several outlets the earliest start counts, rounded down to the full hour: 14,400 seconds
  // are 4, and so are 16,200.
  const first = Math.floor(
    Math.min(...span.outlets.map((outlet) => outletClock(outlet).cutoffSeconds)) / 3600,
  );
  // Hours since that start. From 4 on, 4 gives 0, 23 gives 19 and 3 gives 23, so the night comes
  // last. Adding 24 keeps the remainder from being negative.
  const since = (hour: number) => (hour - first + 24) % 24;
  return rows.sort((a, b) => since(a.hour) - since(b.hour));
}

/** Money may come in when nothing is sold. */
function withMoney<Row extends object>(
  money: ReadonlyMap<string, number>,
  sold: readonly Row[],
  partOf: (row: Row) => string,
  without: (part: string) => Row,
): (Row & { received: number })[] {
  // Takes the parts of both sides, each once. Those with money alone get an empty row from
  // `without`, those with sales alone receive 0. They come in no useful order, so callers sort
  // them.
  const known = new Map(sold.map((row) => [partOf(row), row]));
  return [...new Set([...known.keys(), ...money.keys()])].map((part) => ({
    ...(known.get(part) ?? without(part)),
    received: money.get(part) ?? 0,
  }));
}

/**
 * Sunday is 0. The weekday is that of the business day, so what is sold after midnight counts with
 * the evening before, and a weekday without sales has no row.
 */
export const salesByWeekday = (db: Db, span: SalesSpan): Wire.WeekdaySales[] =>
  selectSold(
    db,
    span,
    `SELECT CAST(STRFTIME('%w', day) AS INTEGER) AS dow, SUM(paid_total) AS gross, COUNT(*) AS tx_count
    FROM sold GROUP BY dow ORDER BY dow`,
  );

/**
 * Shared by the lists of cashiers, waiters and outlets, so that net means the same in each. It
 * needs the columns of `flows`.
 */
const TAKINGS = `SUM(tx) AS tx_count, SUM(gross) AS gross_minor, SUM(back) AS refund_minor,
  SUM(gross - back) AS net_minor`;

/** Refunds count with whoever had made the sale. */
export const salesByCashier = (db: Db, span: SalesSpan): Wire.CashierSales[] =>
  selectSold(
    db,
    span,
    `SELECT cashier_user_id AS user_id, COALESCE(users.display_name, '') AS display_name, ${TAKINGS}
    FROM flows LEFT JOIN users ON users.id = cashier_user_id
    GROUP BY cashier_user_id ORDER BY net_minor DESC`,
  );

/** Whoever took the order, where that wasn't someone at the till: with an account, or with a code of their own. */
export const salesByWaiter = (db: Db, span: SalesSpan): Wire.WaiterSales[] =>
  selectSold(
    db,
    span,
    `SELECT CASE WHEN waiter_label IS NULL THEN users.id ELSE '' END AS waiter_qr_id,
      COALESCE(waiter_label, users.display_name) AS waiter_name, ${TAKINGS}
    FROM flows LEFT JOIN users ON users.id = opened_by_user_id AND COALESCE(opened_as, users.role) = 'waiter'
    WHERE waiter_label IS NOT NULL OR users.id IS NOT NULL
    GROUP BY COALESCE(waiter_label, users.id) ORDER BY net_minor DESC`,
  );

/**
 * An outlet with neither sales nor refunds in the span has no row.
 */
export const salesByOutlet = (db: Db, span: SalesSpan): Wire.OutletSales[] =>
  selectSold(
    db,
    span,
    `SELECT outlets.id AS outlet_id, outlets.name, ${TAKINGS}
    FROM flows JOIN outlets ON outlets.id = outlet_id GROUP BY outlets.id ORDER BY net_minor DESC`,
  );

/** Of deposits that were more than the bill: a part of the sale, not a refund. */
const IS_CHANGE = `(p.amount < 0 AND p.processed_at <= o.closed_at AND (p.returns_payment_id IS NULL
  OR EXISTS (SELECT 1 FROM payments d WHERE d.id = p.returns_payment_id AND d.deposit)))`;

/** How the sales were paid, deposits of earlier days included, and over which methods money went back. */
export const salesByMethod = oncePerSpan((db, span): Wire.MethodSales[] => {
  // The first half takes payments by their sale, whenever they were made; the second takes money
  // that went back by its own time. IS_CHANGE decides which half a negative payment belongs to.
  // With a deposit of 50,000 on a bill of 40,000, the 10,000 handed back lowers the gross to
  // 40,000 and is no refund. Only positive payments are counted.
  const found = selectSold<Omit<Wire.MethodSales, 'name'> & { name: string | null; change: string }>(
    db,
    span,
    `SELECT method, NULLIF(name, '') AS name, SUM(amount > 0) AS count,
      json_group_array(id) FILTER (WHERE amount < 0 AND NOT is_back) AS change,
      SUM(CASE WHEN is_back THEN 0 ELSE amount END) AS gross_minor,
      SUM(CASE WHEN is_back THEN -amount ELSE 0 END) AS refunded_minor
    FROM (
      SELECT p.id, p.method, p.custom_method_name AS name, p.amount, 0 AS is_back
      FROM sold o JOIN payments p ON p.order_id = o.id WHERE p.amount > 0 OR ${IS_CHANGE}
      UNION ALL
      SELECT p.id, p.method, paid.custom_method_name, p.amount, 1
      FROM places CROSS JOIN payments p
          ON p.processed_at >= places.from_at AND p.processed_at < places.to_at AND p.amount < 0
        CROSS JOIN orders o ON o.id = p.order_id AND o.outlet_id = places.id
        LEFT JOIN payments paid ON paid.id = p.returns_payment_id
      WHERE ${COUNTS} AND NOT ${IS_CHANGE}
    ) GROUP BY method, NULLIF(name, '') ORDER BY gross_minor DESC`,
  );
  // A group without change has an empty JSON array, so there is a list to parse for each row.
  const otherwise = returnedOtherwise(
    db,
    found.flatMap(({ change }): string[] => JSON.parse(change)),
  );
  const rows = found.map(({ change: _, ...row }) => row);
  const { kept, returned } = keptSurplus(db, span);
  // An empty name is treated as none, as NULLIF does in the query; otherwise such a payment would
  // match no row and its part would stay in the sums.
  const partIn = (parts: readonly SurplusPart[], { method, name }: (typeof rows)[number]) =>
    sumOfParts(
      parts.filter(
        ({ payment }) => payment.method === method && (payment.custom_method_name || null) === name,
      ),
    );
  // The filter has to come after the subtraction, which can bring both sums of a row to zero. A
  // row stays if it has a count or a sum, and the name is left out where there is none.
  return rows
    .map((row) => ({
      ...row,
      gross_minor: row.gross_minor - partIn(kept, row) - partIn(otherwise, row),
      refunded_minor: row.refunded_minor - partIn(returned, row),
    }))
    .filter(
      ({ gross_minor, refunded_minor, count }) => count > 0 || gross_minor !== 0 || refunded_minor !== 0,
    )
    .map(({ name, ...row }) => (name === null ? row : { ...row, name }));
});

/** On the day on which the money came in or went back. What no code explains is no tax. */
export function salesTaxes(db: Db, span: SalesSpan): Wire.TaxSums {
  // Taxes and service charge of the sales themselves, before what went back.
  const [sold] = selectSold<Taxes & { service: number }>(
    db,
    span,
    `SELECT COALESCE(SUM(PB1), 0) AS PB1, COALESCE(SUM(PPN), 0) AS PPN,
      COALESCE(SUM(PAJAK_HIBURAN), 0) AS PAJAK_HIBURAN, COALESCE(SUM(service), 0) AS service
    FROM (SELECT ${TAX_COLUMNS}, o.service_charge_total AS service FROM sold o)`,
  );
  const [returned] = selectSold<{ service: number }>(
    db,
    span,
    'SELECT COALESCE(SUM(service), 0) AS service FROM returned',
  );
  const back = addTaxes(returnedTaxes(db, span).map(({ taxes }) => taxes));
  // Adding with a factor of -1 subtracts: 33,000 PPN less 11,000 returned leaves 22,000.
  const left = addTaxes([sold!, addTaxes([back], -1)]);
  // The refunded total holds the service charge as well as the taxes: 10,000 of tax and 500 of
  // service make 10,500. The three taxes and the service charge are already less their own part of
  // it, so it must not be taken off them again.
  return {
    ppn_total_minor: left.PPN,
    pb1_total_minor: left.PB1,
    pajak_hiburan_total_minor: left.PAJAK_HIBURAN,
    refunded_total_minor: back.PPN + back.PB1 + back.PAJAK_HIBURAN + returned!.service,
    service_charge_total_minor: sold!.service - returned!.service,
  };
}
