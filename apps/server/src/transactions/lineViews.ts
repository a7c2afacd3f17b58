/*
 * Turns the lines of sold bills into what tills show of them. lineViews sets up its lookups for
 * the whole batch of lines and returns a function that builds the view of one line with its order.
 * That function should only get lines from the same batch, because promotions, catalog items,
 * correctors and sessions are looked up for those. The helpers at the end work out times, minutes
 * and whose work a line is from the stored row. Nothing is written.
 */
import { writtenNames } from '@meradin/domain/bill/writtenNames';
import { playedTime } from '@meradin/domain/rental/bill/timeDetail';
import type { RecentOrder } from '@meradin/wire/transactions/recentOrders';
import { grossOf, isStanding, quantityText } from '../bills/lines.ts';
import type { OrderItemRow, OrderRow, RefundRow } from '../bills/rows.ts';
import type { ItemRow } from '../catalog/itemRows.ts';
import { users } from '../core/identity.ts';
import { lookUp, lookUpBy } from '../core/store/lookUp.ts';
import type { Db } from '../core/store/store.ts';
import { standingUses } from '../packs/useSession.ts';
import { promotionUses } from '../promo/promotionRows.ts';
import { classOfLine, sellersEarn } from '../service/earnings.ts';
import { sizeOfLine, soldItems, weightUnitOf } from './soldItems.ts';

type LineView = RecentOrder['lines'][number];

/** The lines of sold bills as tills read them: what was had, what it cost, and who served it. */
export function lineViews(
  db: Db,
  lines: readonly OrderItemRow[],
  refundsOf: (orderId: string) => readonly RefundRow[],
): (order: OrderRow, line: OrderItemRow) => LineView {
  // The set names each order once, however many of its lines are in the batch.
  const usesOf = lookUpBy(db, promotionUses, 'order_id', [...new Set(lines.map(({ order_id }) => order_id))]);
  const { itemOf, variantOf } = soldItems(db, lines);
  const correctorOf = lookUp(db, users, lines, (line) => line.staff_corrected_by_user_id);

  // Lines that no session pays for have no event id, and drop out here.
  const useOf = standingUses(
    db,
    lines.flatMap(({ paket_use }) => paket_use?.client_event_id ?? []),
  );

  // Without a promotion this is undefined, not an empty list. Units are only named where they were
  // free; for a plain discount the amount says it all.
  const promotionsOn = ({ id, order_id }: OrderItemRow) => {
    const uses = usesOf(order_id).filter(({ order_item_id }) => order_item_id === id);
    if (uses.length === 0) return undefined;
    return uses.map(({ discount_net, free, units }) => ({
      discount_minor: discount_net,
      ...(free && { free_units: units }),
    }));
  };

  /** Each numbered piece has a line of its own, or comes back with its package. */
  const isBack = ({ id, parent_order_item_id, order_id, serial_nos }: OrderItemRow) =>
    serial_nos?.length === 1 &&
    refundsOf(order_id).some(({ lines }) =>
      lines.some(({ order_item_id }) => order_item_id === id || order_item_id === parent_order_item_id),
    );

  // Set up once for all lines. lacksSeller asks it last, after parts of a set and whatever isn't
  // goods are ruled out.
  const sellerEarnsOn = sellersEarn(db);
  /** Somebody can still say who sold it. */
  const lacksSeller = (order: OrderRow, line: OrderItemRow) =>
    !line.parent_order_item_id &&
    classOfLine(line, itemOf(line.item_id || null)) === 'goods' &&
    sellerEarnsOn(order);

  // Several fields say something by being absent. An empty staff list means that a seller can
  // still be named, while undefined means that nobody is missing. The gross discount appears only
  // on orders with promo_totals, and a discount of 0 is left out. A session counts as used only
  // while its use still stands. Played minutes go out under one of two names: billed_minutes if
  // the time was sold as a package, else rental_minutes. Cancelled lines are included and marked,
  // not dropped.
  return (order, line) => ({
    id: line.id,
    parent_order_item_id: line.parent_order_item_id ?? undefined,
    name: line.name,
    name_localized: asText(itemOf(line.item_id)?.name_localized ?? writtenNames(line)),
    variant_name_localized: asText(sizeOfLine(itemOf(line.item_id), variantOf(line.item_variant_id), line)),
    quantity: quantityText(line.quantity),
    cut_parts: line.cut_parts,
    weight_unit_label: weightUnitOf(line, itemOf(line.item_id)),
    measured_grams: line.measured_grams,
    charged_grams: line.charged_grams,
    bag_grams: line.bag_grams,
    receipt_rows: line.receipt_rows,
    unit_price: line.unit_price_minor,
    line_subtotal: line.line_subtotal,
    line_tax_total: line.line_tax_total ?? 0,
    line_discount_gross_minor: (order.promo_totals && line.engine_line_discount_gross) || undefined,
    line_discount_net_minor: line.line_discount,
    no_service: itemOf(line.item_id)?.apply_service_charge === false,
    line_total: grossOf(line),
    ...(line.paket_use && useOf(line.paket_use.client_event_id) && { uses_session: true }),
    line_kind: line.line_kind ?? 'item',
    rental_session_id: line.rental_session_id,
    // A package has one price, so that it only comes back whole.
    ...(line.rental_detail?.['packageMinutes']
      ? { billed_minutes: minutesOf(line) }
      : { rental_minutes: minutesOf(line) }),
    played_from: playedAt(line, 'startedAt'),
    played_to: playedAt(line, 'stoppedAt'),
    played: playedTime(line.rental_detail),
    rental_stop_reverted: line.rental_stop_reverted,
    time_service_minor: line.time_service_minor,
    cancelled: !isStanding(line),
    cancel_reason: line.cancel_reason || undefined,
    replaced: line.cancel_approval && REPLACED[line.cancel_approval],
    kitchen_state: line.kitchen_state,
    modifiers: line.modifiers ?? [],
    note: line.note,
    allergy: line.allergy,
    promotions: promotionsOn(line),
    staff: line.staff ?? (lacksSeller(order, line) ? [] : undefined),
    staff_slot: order.vertical === 'service' ? staffSlotOf(line, itemOf(line.item_id || null)) : undefined,
    staff_corrected_by_name: correctorOf(line.staff_corrected_by_user_id)?.display_name,
    staff_corrected_at: line.staff_corrected_at,
    serials: line.serial_nos?.map((serial_no) => ({ serial_no, refunded: isBack(line) })),
  });
}

/**
 * From the reason why a line was cancelled to the word that tills know for what replaced it.
 * money_kept gives undefined, so that such a line is shown as cancelled but not as replaced.
 */
const REPLACED = {
  titipan_reweighed: 'reweigh',
  estimate_approved: 'estimate',
  resized: 'resize',
  money_kept: undefined,
} as const;

/** Whose work a line is, if anybody's. */
function staffSlotOf(line: OrderItemRow, item: ItemRow | undefined): LineView['staff_slot'] {
  // Other charges are nobody's work and become 'none'. Every other class goes to the tills under
  // its own name, so a new class in classOfLine has to be one that they know.
  const lineClass = classOfLine(line, item);
  return lineClass === 'biaya_lain' ? 'none' : lineClass;
}

/**
 * Names in several languages travel as one JSON text; without names the field stays undefined.
 */
const asText = (names: object | undefined) => names && JSON.stringify(names);

function playedAt({ rental_detail }: OrderItemRow, end: 'startedAt' | 'stoppedAt'): string | undefined {
  // Stored in seconds, while Date counts milliseconds: 3600 becomes one hour after the epoch.
  // Anything but a number, as on lines without rental, gives undefined.
  const seconds = rental_detail?.[end];
  return typeof seconds === 'number' ? new Date(seconds * 1000).toISOString() : undefined;
}

function minutesOf({ rental_detail }: OrderItemRow): number | undefined {
  // Rounded to whole minutes, so 89.6 is shown as 90. With 0, or without a number, the field is
  // left out.
  const minutes = rental_detail?.['billedMinutes'];
  return typeof minutes === 'number' && minutes > 0 ? Math.round(minutes) : undefined;
}
