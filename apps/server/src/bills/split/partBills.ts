import type { PartOrder } from '@meradin/wire/bills/orders';
import { moveSeatOf } from '../../booking/followSeats.ts';
import type { BusinessCall } from '../../core/call.ts';
import { refuse } from '../../core/refusal.ts';
import { tellMoved } from '../../kitchen/tellKitchen.ts';
import { hasSession } from '../../rental/onBill.ts';
import { changeOrder, LINES_CHANGED } from '../announce.ts';
import { isOpen } from '../openOrder.ts';
import { type OrderRow, orderItems, orders } from '../rows.ts';

/** What was promised to the guests of one bill, nobody can take out of the sums of both. */
const isPromised = ({ declared, given, promised, discount_approval_id }: OrderRow): boolean =>
  Boolean(
    declared?.manual_discount_gross ||
      declared?.tip_amount ||
      declared?.delivery_fee_minor ||
      given?.length ||
      promised?.length ||
      discount_approval_id,
  );

/** The wrong table was ticked: what this bill had brought to another one stands on its own again, at its own table. */
export function partBills(call: BusinessCall, source: OrderRow, body: PartOrder): void {
  const { db } = call;
  if (isOpen(source)) return;
  const target = source.status === 'merged' && source.merged_into && db.find(orders, source.merged_into);
  if (!target || !isOpen(target) || isPromised(source) || hasSession(call, target, 'played'))
    refuse(409, 'orders_not_parted');
  const known = new Set(body.order_item_ids);
  const theirs = db
    .list(orderItems, { order_id: target.id })
    .filter(({ id, parent_order_item_id }) => known.has(id) || known.has(parent_order_item_id ?? ''));
  const present = { ...source, table_id: target.table_id };
  moveSeatOf(call, present, source.table_id);
  tellMoved(call, present, theirs, { ...body, to: source.table_id });
  for (const { id } of theirs) db.update(orderItems, id, { order_id: source.id });
  const gone = [source.order_number, ...(source.joined_numbers ?? [])];
  changeOrder(call, target, {
    ...LINES_CHANGED,
    ...body.others,
    joined_numbers: target.joined_numbers?.filter((number) => !gone.includes(number)),
  });
  changeOrder(call, source, { ...LINES_CHANGED, status: 'open', merged_into: null });
}
