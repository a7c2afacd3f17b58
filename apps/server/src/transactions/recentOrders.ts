/*
 * Answers a query for orders page by page, and turns order rows into the views that the client
 * gets. The query yields only ids, in their final order, and one more than the page holds where
 * there are more. The rows of the page go to viewOf, which gathers the related rows for the whole
 * page before it builds the first view. The helpers at the end work out the fields that take more
 * than a copy: the bill that an order went on as, the names on a delivery, and the change of
 * deposits.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import type { RecentOrder, RecentOrderPage, RecentOrderQuery } from '@meradin/wire/transactions/recentOrders';
import { isKept } from '../bills/keptMoney.ts';
import { keptByRounding } from '../bills/money.ts';
import { wasCalledOff } from '../bills/openAgain.ts';
import { isOpen } from '../bills/openOrder.ts';
import { overpaidBills } from '../bills/overpaid.ts';
import {
  type OrderRow,
  orderItems,
  orders,
  type PaymentRow,
  payments,
  type RefundRow,
  refunds,
} from '../bills/rows.ts';
import { figuresOfBills } from '../bills/workedOut.ts';
import { auditEvents } from '../core/audit.ts';
import { users } from '../core/identity.ts';
import { lookUp, lookUpBy } from '../core/store/lookUp.ts';
import type { Db } from '../core/store/store.ts';
import { debtorName } from '../customers/debtPaymentRows.ts';
import { debts } from '../customers/debts.ts';
import { customers } from '../customers/rows.ts';
import { vouchers } from '../customers/vouchers.ts';
import { stampedLine } from '../packs/stamps.ts';
import { qrisCharges, unbookedQris } from '../payment/qrisCharges.ts';
import { toldTotals } from '../payment/toldTotals.ts';
import { floorTables } from '../tables/tables.ts';
import { owedNow } from '../titipan/goodsAccount.ts';
import { receiptGoods } from '../titipan/receiptGoods.ts';
import { titipanStates } from '../titipan/rows.ts';
import { lineViews } from './lineViews.ts';
import { paymentViews } from './paymentViews.ts';
import { isFullyRefunded } from './refundOf.ts';
import { refundsIssued } from './refundsIssued.ts';

const USUAL_LIMIT = 50;

/** The outlet's orders, the latest first. */
export function recentOrders(db: Db, query: RecentOrderQuery): RecentOrderPage {
  const { limit = USUAL_LIMIT, offset = 0 } = query;
  // One id beyond the page tells whether more follow, without counting them all: for a limit of 50
  // it asks for 51, and the last one is cut off again below.
  const ids = matchingIds(db, query, limit + 1, offset);
  const found = lookUp(db, orders, ids);
  // Goes by the ids and not by the rows found, so that the order of the query is kept. The ids
  // have just come from the same table, hence no check for a missing row.
  const page = ids.slice(0, limit).map((id) => found(id)!);
  const truncated = ids.length > limit;
  // The refunds are a sum over the whole range and not over the page, so they come with the first
  // page only, and not with a search by number.
  return {
    orders: viewOf(db, page),
    truncated,
    ...(truncated && { next_offset: offset + limit }),
    ...(offset === 0 && !query.number && { refunds_issued: refundsIssued(db, query) }),
  };
}

/**
 * Pairs each condition with its value, drops the pairs without one, and joins the rest into a
 * single statement.
 */
function matchingIds(db: Db, query: RecentOrderQuery, limit: number, offset: number): string[] {
  const from = query.from ?? query.since;
  // The chosen column rules the range, the sorting and the check for NULL alike. For settled
  // orders that is closed_at, so those that were never closed drop out.
  const time = query.updated_since ? 'updated_at' : query.window === 'settled' ? 'closed_at' : 'opened_at';
  const wanted: [condition: string, value: string | undefined][] = [
    ['outlet_id = :outlet_id', query.outlet_id],
    ['customer_id = :customer_id', query.customer_id],
    ['status = :status', query.status],
    // "29" is 0029, and all that people read off the end of "K1-0029"; drivers ask by the end of theirs, too.
    [
      `(order_number = :number OR SUBSTR(local_receipt_number, -LENGTH(:number)) = :number COLLATE NOCASE
        OR SUBSTR(platform_order_ref, -LENGTH(:number)) = :number COLLATE NOCASE
        OR id IN (SELECT id FROM titipan_states WHERE outlet_id = :outlet_id
          AND (SUBSTR(nota_number, -LENGTH(:number)) = :number COLLATE NOCASE
            OR INSTR(UPPER(REPLACE(ref_label, ' ', '')), UPPER(:number)))))`,
      query.number?.padStart(4, '0'),
    ],
    [`${time} >= :from`, query.updated_since ?? from],
    [`${time} < :to`, query.to],
    [
      'EXISTS (SELECT 1 FROM payments p WHERE p.order_id = orders.id AND p.method = :payment_method)',
      query.payment_method,
    ],
  ];
  const asked = wanted.filter((one): one is [string, string] => one[1] !== undefined);
  // The name of a value is read from the first parameter in its condition, so that one has to be
  // its own. The search by number also uses :outlet_id further on, which the first pair binds.
  const values = Object.fromEntries(
    asked.map(([condition, value]) => [/:(\w+)/.exec(condition)![1]!, value]),
  );
  // Only fixed text goes into the statement, and what was asked for is bound as values. The
  // sequence decides between orders of the same time; without it, pages by offset could repeat or
  // skip some.
  return db
    .select<{ id: string }>(
      `SELECT id FROM orders WHERE ${time} IS NOT NULL AND ${asked.map(([condition]) => condition).join(' AND ')}
      ORDER BY ${time} DESC, sequence DESC LIMIT :limit OFFSET :offset`,
      { ...values, limit, offset },
    )
    .map(({ id }) => id);
}

/**
 * All look-ups are made for the whole page up front. A look-up added here has to cover every key
 * that the views below ask it for.
 */
export function viewOf(db: Db, page: readonly OrderRow[]): RecentOrder[] {
  const ids = page.map(({ id }) => id);
  const linesOf = lookUpBy(db, orderItems, 'order_id', ids);
  const moneyOf = lookUpBy(db, payments, 'order_id', ids);
  const refundsOf = lookUpBy(db, refunds, 'order_id', ids);
  const chargesOf = lookUpBy(db, qrisCharges, 'order_id', ids);
  const surplusOf = lookUpBy(db, overpaidBills, 'order_id', ids);
  const debtsOf = lookUpBy(db, debts, 'source_order_id', ids);
  const vouchersOf = lookUpBy(db, vouchers, 'redeemed_order_id', ids);
  const tableOf = lookUp(db, floorTables, page, (order) => order.table_id);
  // Includes those who owe the debts, who need not be the customer of the order. It therefore has
  // to come after debtsOf.
  const customerOf = lookUp(
    db,
    customers,
    [...page, ...ids.flatMap(debtsOf)],
    ({ customer_id }) => customer_id,
  );
  const cashierOf = lookUp(db, users, page, (order) => order.cashier_user_id ?? order.opened_by_user_id);
  const parentOf = lookUp(db, orders, page, (order) => order.split_from);
  // The states share the id of their order. An empty list asks for nothing, so ordinary orders
  // cost no look-up.
  const notaOf = lookUp(db, titipanStates, page, ({ id, titipan }) => (titipan ? id : []));

  // Only a voided order can have gone on as another one. What took up its goods comes before the
  // bill it was merged into.
  const heirOf = ({ id, status, merged_into }: OrderRow) =>
    status === 'voided' ? (notaOf(id)?.taken_up_as ?? merged_into) : null;
  const standingOf = lookUp(db, orders, page.map(heirOf));
  // Only voided orders need their audit events, which tell when and why.
  const voided = page.filter(({ status }) => status === 'voided').map(({ id }) => id);
  const eventsOf = lookUpBy(db, auditEvents, 'order_id', voided);

  const lineOf = lineViews(db, ids.flatMap(linesOf), refundsOf);
  const paidOf = paymentViews(db, ids.flatMap(moneyOf));

  // Guests go on ordering after they have paid a part, and what was paid ahead has no total at all.
  const isStillOpen = (order: OrderRow) => isOpen(order) && !order.titipan;
  // The stored total of an open bill may be out of date, so it is worked out anew. Ask figuresOf
  // only for orders that pass isStillOpen, as no others were given to it.
  const figuresOf = figuresOfBills(db, page.filter(isStillOpen));

  return page.map((order) => {
    const lines = linesOf(order.id);
    const money = moneyOf(order.id);
    const owed = debtsOf(order.id);
    const given = refundsOf(order.id);
    const taken = eventsOf(order.id).find(({ event_type }) => event_type === 'void');
    // An open bill has nothing to return here, whatever its charges are.
    const unused = isOpen(order) ? 0 : unbookedQris(chargesOf(order.id));
    // Counts only what has not gone back yet: of 3000 returned and 2000 still kept, 2000 is left.
    const overpaid = addAmounts(
      surplusOf(order.id).flatMap(({ amount, returned_at }) => (returned_at ? [] : amount)),
    );
    const nota = notaOf(order.id);
    const [voucher] = vouchersOf(order.id);
    // Only for goods whose order is closed; before that the field is left out.
    const unpaid = nota && order.status === 'closed' ? owedNow(order, money, given) : 0;
    const sold = {
      id: order.id,
      outlet_id: order.outlet_id,
      order_number: order.order_number,
      kitchen_number: order.kitchen_number,
      ...(nota && { [order.titipan === 'preorder' ? 'preorder' : 'dropoff']: receiptGoods(db, nota) }),
      ...(nota?.status === 'cancelled' && !nota.taken_up_as && { goods_called_off: true as const }),
      ...(wasCalledOff(order, lines, money) && { bill_called_off: true as const }),
      status: order.status,
      continued_as: goesOnAs(db, standingOf(heirOf(order)))?.order_number,
      kind: order.kind,
      vertical: order.vertical,
      opened_at: order.opened_at,
      ...((order.closed_by_event_id !== order.client_event_id || order.split_from) &&
        !lines.some(isKept) && { was_open: true as const }),
      closed_at: order.closed_at,
      updated_at: order.updated_at,
      ...(taken && { voided_at: taken.occurred_at, voided_reason: taken.payload_summary }),
      table_id: order.table_id,
      table_code: tableOf(order.table_id)?.code,
      customer_id: order.customer_id,
      ...namesOf(order, customerOf(order.customer_id)?.name),
      cashier_name: cashierOf(order.cashier_user_id ?? order.opened_by_user_id)?.display_name,
      sales_platform: order.sales_platform,
      platform_order_ref: order.platform_order_ref,
      customer_tier: customerOf(order.customer_id)?.tier,
      fulfillment_type: order.fulfillment_type,
      split_from_order_number: parentOf(order.split_from)?.order_number,
      price_list: order.terms.price_list,
      local_receipt_number: order.local_receipt_number,
      subtotal: order.subtotal,
      tax_total: order.tax_total,
      taxes_by_code: order.taxes_by_code,
      discount_total: order.discount_total,
      promo_totals: toldTotals(order),
      promo_discount_amount: order.terms.promo_discount_amount,
      service_charge_total: order.service_charge_total,
      rounding_adjustment: order.rounding_adjustment,
      tip_amount: order.tip_amount,
      ...(order.delivery_fee_minor && { delivery_fee_minor: order.delivery_fee_minor }),
      grand_total: isStillOpen(order) ? figuresOf(order).grand_total : order.grand_total,
      open_debt_amount: addAmounts(owed.map((debt) => debt.amount_minor - debt.paid_minor)),
      debtor_name: debtorName(
        order,
        owed.map(({ customer_id }) => customerOf(customer_id)),
      ),
      ...(unpaid > 0 && { left_unpaid_minor: unpaid }),
      ...(unused > 0 && { money_to_return_minor: unused }),
      ...(overpaid > 0 && { overpaid_minor: overpaid }),
      refund_count: given.length,
      refund_cash_rounding_minor: keptByRounding(money),
      tip_staff: order.terms.tip_staff,
      offers: order.offers,
      voucher: voucher && { code: voucher.code, valid_to: voucher.valid_to },
      dp_paid_out: order.status === 'closed' ? handedBack(money, given) : undefined,
      payments: paidOf(money),
      stamped_line_id: money.some(({ method }) => method === 'stamp_card_reward')
        ? stampedLine(db, order)?.id
        : undefined,
      lines: lines.map((line) => lineOf(order, line)),
    };
    // Takes the totals from the stored row but the goods from the view, so it has to wait until
    // the view is built.
    return { ...sold, fully_refunded: isFullyRefunded(order, given, sold) };
  });
}

/** The bill that its guests have now, also where it went onto another one since. */
function goesOnAs(db: Db, order: OrderRow | undefined): OrderRow | undefined {
  // Follows merged bills until it meets one that is not merged: where A went into B and B into C,
  // the answer is C. It ends only because merges never lead back in a circle.
  const isElsewhere = order?.status === 'merged' && order.merged_into;
  return isElsewhere ? goesOnAs(db, db.find(orders, isElsewhere)) : order;
}

/** A delivery is called after its driver while it waits. Whoever asks about it later is the one who got it. */
function namesOf(
  { fulfillment_type, customer_name, delivery = {} }: OrderRow,
  member: string | undefined,
): Partial<RecentOrder> {
  if (fulfillment_type !== 'delivery') return { customer_name };
  const { recipient } = delivery;
  // The name of the member goes before that of the recipient, and an empty name counts as none.
  // Without a member, the recipient becomes the customer and customer_name the driver. With one, a
  // recipient of another name stays as delivery_recipient.
  const guest = member || recipient;
  return {
    customer_name: guest,
    // Somebody may have ordered it for somebody else.
    delivery_recipient: recipient === guest ? undefined : recipient,
    driver_name: customer_name === guest ? undefined : customer_name || undefined,
    delivery_phone: delivery['phone'],
    delivery_address: delivery['address'],
  };
}

/** The change of deposits. */
function handedBack(money: readonly PaymentRow[], given: readonly RefundRow[]): RecentOrder['dp_paid_out'] {
  // A refund and the payments it gave back bear the same time, and that alone ties them together.
  // A negative payment without such a refund is change.
  const refunded = new Set(given.map(({ created_at }) => created_at));
  const change = money.filter(({ amount, processed_at }) => amount < 0 && !refunded.has(processed_at));
  if (change.length === 0) return undefined;
  const byMethod: Record<string, number> = {};
  // The amounts are negative, so taking them away adds up: -3000 and -2000 in cash become 5000.
  for (const { method, amount } of change) byMethod[method] = (byMethod[method] ?? 0) - amount;
  return byMethod;
}
