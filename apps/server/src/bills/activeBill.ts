import { addAmounts } from '@meradin/domain/money/amounts';
import { orderedLine } from '@meradin/wire/bills/orderedLine';
import type { ActiveOrder, OrderLine, PaidAhead } from '@meradin/wire/bills/orders';
import type { Debt } from '@meradin/wire/customers/debts';
import { users } from '../core/identity.ts';
import { lookUp, lookUpBy } from '../core/store/lookUp.ts';
import type { Db } from '../core/store/store.ts';
import { debts } from '../customers/debts.ts';
import { qrisCharges, unbookedQris } from '../payment/qrisCharges.ts';
import { discountApprovals } from '../promo/discountApprovals.ts';
import { offersOf } from '../promo/promisedOff.ts';
import { floorTables } from '../tables/tables.ts';
import { paidOrder } from '../transactions/returnMoney.ts';
import { soldItems } from '../transactions/soldItems.ts';
import { deliveryView } from './delivery.ts';
import { grossOf, isStanding, orderedAt, quantityText, sharedDiscount } from './lines.ts';
import { isBeforeBill } from './money.ts';
import {
  type OrderItemRow,
  type OrderRow,
  orderItems,
  orders,
  type PaymentRow,
  payments,
  refunds,
} from './rows.ts';
import { isWanted } from './split/sharedDish.ts';

/** Open bills as the tills show them. */
export function activeBills(db: Db, open: readonly OrderRow[]): ActiveOrder[] {
  const ids = open.map(({ id }) => id);
  const linesOf = lookUpBy(db, orderItems, 'order_id', ids);
  const moneyOf = lookUpBy(db, payments, 'order_id', ids);
  const debtsOf = lookUpBy(db, debts, 'source_order_id', ids);
  const { itemOf, variantOf } = soldItems(db, ids.flatMap(linesOf));
  const tableOf = lookUp(db, floorTables, open, (order) => order.table_id);
  const userOf = lookUp(db, users, open, (order) => order.opened_by_user_id);

  const guestsOf = lookUpBy(db, orders, 'split_from', ids);
  const idsOfGuests = ids.flatMap(guestsOf).map(({ id }) => id);
  const apartOf = lookUpBy(db, orderItems, 'order_id', idsOfGuests);
  const refundsOf = lookUpBy(db, refunds, 'order_id', idsOfGuests);
  const chargesOf = lookUpBy(db, qrisCharges, 'order_id', ids);

  const approvedBy = lookUp(db, discountApprovals, open, ({ discount_approval_id }) => discount_approval_id);
  const approvalOf = ({ discount_approval_id = null }: OrderRow) => {
    const row = approvedBy(discount_approval_id);
    if (!row) return undefined;
    const { id, approver_user_id, amount, base, is_sum } = row;
    return { discount_approval_id: id, approver_user_id, amount, base, is_sum };
  };

  const lineOf = (line: OrderItemRow): OrderLine => {
    const view = lineView(line);
    // Set, not copied into another: with fifty fields, that takes longer than to read the lines.
    view.name_localized = itemOf(line.item_id)?.name_localized;
    view.variant_name_localized = variantOf(line.item_variant_id)?.name_localized;
    return view;
  };
  return open.map((order) => {
    const paidToDate = addAmounts(moneyOf(order.id).map(({ amount }) => amount));
    const arrived = unbookedQris(chargesOf(order.id));
    const { declared = {} } = order;
    const guests = guestsOf(order.id).filter(({ status }) => status === 'closed');
    return {
      id: order.id,
      outlet_id: order.outlet_id,
      order_number: order.order_number,
      kitchen_number: order.kitchen_number,
      status: order.status,
      source: order.source,
      client_event_id: order.client_event_id,
      vertical: order.vertical,
      fulfillment_type: order.fulfillment_type,
      table_id: order.table_id,
      table_code: tableOf(order.table_id)?.code,
      guest_count: order.guest_count,
      customer_id: order.customer_id,
      customer_name: order.customer_name,
      sales_platform: order.sales_platform,
      platform_order_ref: order.platform_order_ref,
      platform_app_total_minor: order.platform_app_total_minor,
      ...deliveryView(order),
      waiter_name: order.waiter_label ?? userOf(order.opened_by_user_id)?.display_name,
      opened_at: order.opened_at,
      updated_at: order.updated_at,
      paid_to_date_minor: Math.max(0, paidToDate),
      ...(paidToDate > 0 && {
        paid_ahead: paidAheadOf(moneyOf(order.id), debtsOf(order.id), order.opened_at),
      }),
      ...(arrived > 0 && { qris_arrived_minor: arrived }),
      deposit_event_ids: moneyOf(order.id).flatMap((payment) => payment.client_event_id ?? []),
      bill_check_printed_at: order.bill_check_printed_at,
      bill_check_total_minor: order.bill_check_total_minor,
      paid_in_full: order.grand_total > 0 && paidToDate >= order.grand_total,
      manual_discount_gross_minor: order.split_locked
        ? sharedDiscount(linesOf(order.id))
        : declared.manual_discount_gross,
      manual_discount_reason: declared.manual_discount_reason,
      tip_amount: declared.tip_amount,
      manual_discount_preset_id: declared.manual_discount_preset_id,
      manual_discount_rule: order.split_locked ? undefined : declared.manual_discount_rule,
      discount_approval: approvalOf(order),
      declared_promotions: offersOf(db, order),
      split_locked: order.split_locked,
      joined_numbers: order.joined_numbers,
      wanted_at: order.wanted_at,
      ...(guests.length > 0 && {
        split_paid_count: guests.length,
        split_paid_total_minor: addAmounts(
          guests.flatMap(({ id, grand_total }) => [
            grand_total,
            ...refundsOf(id).map(({ amount }) => -amount),
          ]),
        ),
        split_event_ids: guests.map(({ client_event_id }) => client_event_id),
        paid_apart: guests
          .flatMap(({ id }) => apartOf(id))
          .filter(isStanding)
          .map((line) => lineOf(isWanted(db, line) ? line : { ...line, dish_id: undefined })),
      }),
      lines: linesOf(order.id).map(lineOf),
    };
  });
}

const lineView = (line: OrderItemRow): OrderLine => ({
  ...orderedLine(line),
  id: line.id,
  name: line.name,
  quantity: quantityText(line.quantity),
  line_total: grossOf(line),
  kitchen_state: line.kitchen_state,
  batch_id: line.batch_id,
  batch_sent_at: line.batch_sent_at,
  ordered_at: line.ordered_ago_s ? orderedAt(line) : undefined,
  // Of played time; what is no time is an "item".
  line_kind: line.line_kind ?? 'item',
  rental_session_id: line.rental_session_id,
  tax_code_fixed: line.tax_code_fixed,
  tax_rate_fixed: line.tax_rate_fixed,
  tax_amount_fixed: line.tax_amount_fixed,
  time_service_minor: line.time_service_minor,
  rental_detail: line.rental_detail,
  rental_stop_reverted: line.rental_stop_reverted,
  rental_discount_approved_by_user_id: line.rental_discount_approved_by_user_id,
  rental_discount_preset_id: line.rental_discount_preset_id,
  rental_discount_promo_id: line.rental_discount_promo_id,
  rental_fine: line.rental_fine,
  parent_order_item_id: line.parent_order_item_id,
  cut_parts: line.cut_parts,
  dish_id: line.dish_id,
  split_discount_share: line.split_discount_share,
});

function paidAheadOf(rows: readonly PaymentRow[], owed: readonly Debt[], openedAt: string): PaidAhead {
  const { payments: taken, open_debt_amount } = paidOrder(rows, owed);
  const marked = taken.map((each) => (isBeforeBill(each, openedAt) ? { ...each, before_bill: true } : each));
  return { payments: marked, open_debt_amount };
}
