/*
 * Sends the open delivery to the server as a new order, a transfer, goods received against an
 * order, or loose goods, depending on which one is chosen. The draft is forgotten only once the
 * server has accepted it; on failure it is marked and the error goes on to the caller. Goods
 * received also clear matching entries from the stock draft, so both stores change together. The
 * small builders at the end shape a line for each kind of request.
 */
import { roundQuantity, sum } from '@meradin/domain/stock/stockSnapshot';
import type { PurchaseOrder } from '@meradin/wire/stock/purchasing';
import { ApiError } from '../../api/http/apiError';
import { apiErrorCode, errorStatus, gotNoAnswer } from '../../api/http/errors';
import { clockNow } from '../../api/http/serverClock';
import { outletDayBegan } from '../../api/outlet/outlets';
import { createPurchaseOrder, receivePurchaseOrder, refreshOpenOrders } from '../../api/stock/purchaseOrders';
import { receiveInventory, transferStock } from '../../api/stock/stockMovements';
import { createStore } from '../../platform/createStore';
import { receivedLine } from '../receivedLine';
import { dropEntry, entryQuantity, readyEntries, stockDraft } from '../stockDraft';
import {
  cameOf,
  chosenDelivery,
  comingLines,
  costOf,
  type Delivery,
  deliveries,
  expiryOf,
  forgetDelivery,
  markDelivery,
  markSent,
  ORDER,
  type ReceiveLine,
  receivedOf,
  TRANSFER,
  toPay,
  wayOf,
} from './deliveries';
import { piecesGiven } from './piecesCame';

export const isReceiving = createStore(false);

/** The order is another one by now, so it has to be looked at again. */
const CHANGED = ['po_received_beyond_owed', 'po_receive_stale'];

/** Books the delivery that is open. Rejects when that fails: then everything stays as it was typed. */
export async function sendDelivery(
  outletId: string,
  about: { approval?: string | undefined; supplierId?: string | undefined; paidFor?: string },
): Promise<(Delivery & { asked?: PurchaseOrder }) | undefined> {
  const { approval, supplierId } = about;
  // Set before the first await, so a second tap finds it and gets undefined instead of booking
  // again.
  if (isReceiving.get()) return undefined;
  isReceiving.set(true);
  // Read once: the later steps work on this choice, even if somebody opens another delivery while
  // the request is out.
  const { chosen, all } = deliveries.get();
  const delivery = chosenDelivery({ chosen, all });
  const { eventId: client_event_id, order, paidBy: paid_by } = delivery;
  const lines = comingLines(delivery);
  // Only the two ways of receiving send this; a new order and a transfer go without it.
  const payment = delivery.payment && {
    from: delivery.payment.from,
    total_minor: toPay(delivery),
    due_date: delivery.payment.due,
    reason: about.paidFor,
  };
  markSent(chosen);
  try {
    let asked: PurchaseOrder | undefined;
    if (chosen === ORDER) {
      asked = await createPurchaseOrder({
        client_event_id,
        outlet_id: outletId,
        supplier_id: supplierId ?? '',
        expected_at: delivery.expected,
        lines: lines.map(askedLine),
      });
    } else if (chosen === TRANSFER) {
      await transferStock(
        {
          client_event_id,
          source_outlet_id: outletId,
          destination_outlet_id: delivery.to ?? '',
          ...(delivery.note && { note: delivery.note }),
          lines: lines.map((line) => ({
            item_variant_id: line.variantId,
            quantity: String(receivedOf(line)),
            ...(line.both && { pieces: piecesGiven({ both: line.both }).pieces }),
            ...(line.serials && { serials: [...line.serials] }),
          })),
        },
        approval,
      );
    } else if (order)
      await receivePurchaseOrder(
        order,
        { client_event_id, payment, paid_by, lines: lines.map(orderedLine) },
        approval,
      );
    else {
      const goods = {
        client_event_id,
        outlet_id: outletId,
        supplier_id: supplierId,
        purchase_order_id: delivery.cameOf ?? undefined,
        payment,
        paid_by,
        lines: lines.map(looseLine),
      };
      await receiveInventory(goods, approval);
    }
    // Must come after the await above, since a rejected request still needs the draft for another
    // try.
    forgetDelivery(chosen);
    if (wayOf(chosen) === 'receive') dropFromShelf(outletId, lines);
    // Not awaited: the goods are booked already, and the caller needn't wait for the list.
    if (order || delivery.cameOf) void refreshOpenOrders(outletId);
    return { ...delivery, lines, ...(asked && { asked }) };
  } catch (error) {
    // Without an answer, or with a 500 and above, the server may have booked it all the same. The
    // draft keeps its eventId, so another try carries the same client_event_id. A plain refusal
    // such as 409 clears the mark.
    const isUnsure = gotNoAnswer(error) || (errorStatus(error) ?? 0) >= 500;
    markDelivery(chosen, isUnsure || undefined);
    // Whoever has taken back what they said of an order is asked about it as it is now.
    if (delivery.cameOf && !isUnsure) cameOf(undefined);
    // Awaited, so the orders have been fetched again before the caller hears of the error.
    if (CHANGED.includes(apiErrorCode(error) ?? '')) await refreshOpenOrders(outletId);
    throw error;
  } finally {
    isReceiving.set(false);
  }
}

/**
 * What was typed today on its shelf as coming in has come with these, where it is just as many: saved there, too, it would
 * come twice. Yesterday's bread isn't today's.
 */
function dropFromShelf(outletId: string, lines: readonly ReceiveLine[]): void {
  const today = outletDayBegan(outletId, clockNow());
  // One size may stand on several lines, so they are added up; rounding keeps 0.1 and 0.2 equal to
  // a typed 0.3.
  const cameOfSize = (id: string) =>
    roundQuantity(sum(lines.map((line) => (line.variantId === id ? receivedOf(line) : 0))));
  for (const entry of readyEntries(stockDraft.get())) {
    const { variantId, intent, isUnsure, isSent, at = 0 } = entry;
    // Entries sent or unsure may be booked already and are left alone. One without a time counts
    // as 0, so as older than today.
    if (intent !== 'in' || isUnsure || isSent || at < today) continue;
    // With 12 typed and 12 come the entry goes; with 10 come it stays whole.
    if (entryQuantity(entry) === cameOfSize(variantId)) dropEntry(variantId);
  }
}

/** Somebody has deleted one of the goods since it was put on the list: which one. */
export function deletedGoods(error: unknown): string | undefined {
  // Errors of another kind, or without details, give an empty object and so end in undefined.
  const { table, id } = (error instanceof ApiError && error.body?.details) || {};
  if (table !== 'item_variants') return undefined;
  return chosenDelivery(deliveries.get()).lines.find(({ variantId }) => variantId === id)?.name;
}

/**
 * Spread last into a received line; what doesn't apply adds no field at all.
 */
const batchOf = (line: ReceiveLine) => ({
  ...(line.tracksBatches && { batch_code: line.batch.trim(), expiry_date: expiryOf(line) || undefined }),
  ...(line.serials && { serials: [...line.serials] }),
  ...(line.both && piecesGiven({ both: line.both })),
});

const askedLine = (line: ReceiveLine) => ({
  item_variant_id: line.variantId,
  quantity_ordered: String(receivedOf(line)),
  ...(line.unit.factor > 1 && { alt_unit_factor: line.unit.factor, alt_unit_label: line.unit.label }),
  line_subtotal: costOf(line),
});

/**
 * The zero cost of free goods has to follow the spread of receivedLine, to win over a unit cost
 * from there.
 */
const looseLine = (line: ReceiveLine) => ({
  item_variant_id: line.variantId,
  ...(line.both
    ? { quantity: receivedOf(line), line_total_minor: costOf(line) }
    : receivedLine(line, receivedOf(line))),
  ...(line.isFree && { unit_cost_minor: 0 }),
  ...batchOf(line),
});

/**
 * Needs a line with owed. The order counts in its own unit, so 24 at a factor of 12 goes as
 * "2.000000" and 10 as "0.833333". Free wins over a price; with neither, no cost is sent.
 */
const orderedLine = (line: ReceiveLine) => ({
  purchase_order_item_id: line.key,
  quantity: (receivedOf(line) / line.owed!.factor).toFixed(6),
  ...(line.isFree ? { free: true as const } : line.price && { line_total_minor: costOf(line) }),
  ...batchOf(line),
});
