/*
 * Turns the lines of a bill from the server into the lines that the cart works with, and reads
 * back a discount on the whole bill. Active and cancelled lines go through the same mapping, split
 * by one test of the kitchen state. The mapping works out name, size, quantity and price, then
 * spreads in what open items, services and played time have beside them. The catalog item is
 * optional: without it the line's own stored data has to do. The kind of till isn't passed in but
 * read while a line is mapped.
 */
import { writtenNames } from '@meradin/domain/bill/writtenNames';
import { pickLocalized, pickName } from '@meradin/domain/catalog/localizedName';
import type { MoneyMinor } from '@meradin/domain/money/amounts';
import { percentOfFixedRate } from '@meradin/domain/rental/bill/fixedRate';
import { lineClassOf, typedLineClass } from '@meradin/domain/service/lineClass';
import { piecesText } from '@meradin/domain/stock/dualUnit';
import type { ActiveOrder, OrderLine } from '@meradin/wire/bills/orders';
import type { CatalogItem, Names } from '@meradin/wire/catalog/items';
import type { CartLine } from './cartLine';
import { optionNames } from './optionNames';
import { getTillKind } from './tillKind';
import { weighedUnitOf } from './weighedUnitOf';

/**
 * Some of these fields are read only by helpers that get the whole item, such as `kind` in
 * `weighedUnitOf`.
 */
type KnownItem = Pick<
  CatalogItem,
  | 'name_localized'
  | 'kind'
  | 'weight_unit_label'
  | 'sole_variant_id'
  | 'dual_unit'
  | 'min_charge_grams'
  | 'min_charge_scope'
  | 'revenue_class_resolved'
  | 'staff_mode'
  | 'modifier_groups'
>;

type KnownItems = ReadonlyMap<string, KnownItem>;
type Bill = Pick<ActiveOrder, 'lines'>;

/** The lines of an open bill as the cart has them; cancelled ones stay away. */
export const projectActiveTabLines = (bill: Bill, locale: string, itemsById?: KnownItems): CartLine[] =>
  bill.lines
    .filter((line) => !isCancelled(line))
    .map((line) => cartLineOf(line, locale, itemsById?.get(line.item_id)));

/**
 * A line whose item the map doesn't know is still listed, from its stored names and prices.
 */
export const cancelledTabLines = (bill: Bill, locale: string, itemsById?: KnownItems): CartLine[] =>
  bill.lines.filter(isCancelled).map((line) => cartLineOf(line, locale, itemsById?.get(line.item_id)));

/**
 * Both lists split on this one test, so a line of the bill lands in exactly one of them.
 */
const isCancelled = ({ kitchen_state }: OrderLine) => kitchen_state === 'cancelled';

function cartLineOf(line: OrderLine, locale: string, item: KnownItem | undefined): CartLine {
  // With `cut_parts` 8 this reads "1/8"; without a number it stays falsy. A piece is shown as
  // quantity 1 at its line total, other lines with their stored quantity and unit price.
  const piece = line.cut_parts && `1/${line.cut_parts}`;
  // An item with a sole variant has nothing to tell apart, so its variant isn't named.
  const variant = item?.sole_variant_id ? '' : sizeOf(line.variant_name_localized, locale);
  const counted = piecesText(item?.dual_unit, line.pieces);
  // Empty parts drop out before each join, so no separator is left over: a variant "L" and a piece
  // "1/8" give "L 1/8", the variant alone gives "L". An empty size leaves the name bare and sets
  // no `variantLabel`.
  const size = [[variant, counted].filter(Boolean).join(' · '), piece].filter(Boolean).join(' ');
  const names = line.name_localized ?? writtenNames(line);
  // The catalog's name goes first; where it is missing or empty, the names that the line carries
  // are used.
  const name = (item && pickName(item, locale)) || pickLocalized(names, locale, line.name);
  const quantities = line.modifier_quantities;
  // The server sends quantities as a list in step with the ids; the cart wants them by id. Ids
  // `['oat']` with `[2]` become `{ oat: 2 }`, and an id without a number at its place counts once.
  const options = {
    modifiers: line.modifiers,
    modifierIds: line.modifier_ids,
    ...(quantities && {
      modifierQuantities: Object.fromEntries(
        (line.modifier_ids ?? []).map((id, at) => [id, quantities[at] ?? 1]),
      ),
    }),
  };
  const weighed = line.weight_unit_label ?? weighedUnitOf(item);
  // Order matters here: `modifiers` comes after `...options` and so replaces the stored texts with
  // names for this locale.
  return {
    // The server's, which stays when another line is cancelled. A round that still waits has only the till's own.
    id: line.id || line.local_id || line.batch_id,
    ...(line.id && { serverLineId: line.id }),
    name: size ? `${name} — ${size}` : name,
    nameLocalized: names,
    itemId: line.item_id,
    itemVariantId: line.item_variant_id ?? undefined,
    ...(size && { variantLabel: size }),
    qty: piece ? 1 : Number(line.quantity),
    price: piece ? line.line_total : line.unit_price,
    ...(piece && { cutParts: line.cut_parts }),
    lineAddOn: line.line_add_on_minor,
    ...(line.line_discount_gross_minor && {
      lineDiscount: line.line_discount_gross_minor,
      lineDiscountPresetId: line.line_discount_preset_id,
      lineDiscountReason: line.line_discount_reason,
    }),
    ...options,
    modifiers: optionNames(item, options, locale),
    note: line.note,
    allergy: line.allergy,
    ...(weighed && { qtyUnitLabel: weighed }),
    ...(item?.dual_unit && { pieceLabel: item.dual_unit.label }),
    pieces: line.pieces,
    serialNos: line.serial_nos,
    ...openLineFromServer(line),
    ...serviceLineFromServer(line, item),
    ...timeLineFromServer(line),
    ...(line.parent_order_item_id && { parentServerLineId: line.parent_order_item_id }),
    bundleSlotId: line.bundle_slot_id,
    kitchenState: line.kitchen_state,
    batchId: line.batch_id,
    batchSentAt: line.batch_sent_at,
    orderedAt: line.ordered_at ?? line.batch_sent_at,
    serverCourseNo: line.course_no,
  };
}

/** Who does it, and how it was weighed. What a kilogram costs is the price of the line by its weight. */
function serviceLineFromServer(line: OrderLine, item: KnownItem | undefined): Partial<CartLine> {
  const { staff, measured_grams: measuredGrams, bag_grams: bags } = line;
  const { hasPeople } = getTillKind();
  const minChargeGrams = item?.min_charge_grams ?? 0;
  // The server's figure wins. Without it the larger of weight and minimum counts: 1,800 g with a
  // minimum of 3,000 g are charged as 3,000 g. A unit price of 24,000 then gives 24,000 × 1,000 /
  // 3,000 = 8,000 per kilogram. No `weighed` is made without a measured weight, so this fallback
  // is never zero where it divides.
  const chargedGrams = line.charged_grams ?? Math.max(measuredGrams ?? 0, minChargeGrams);
  return {
    ...(staff && { people: staff.map(({ staff_id, name, kind }) => ({ staffId: staff_id, name, kind })) }),
    ...(hasPeople && { cls: item ? lineClassOf(item) : typedLineClass(line) }),
    ...(line.booking_line_id && { bookingLineId: line.booking_line_id }),
    ...(measuredGrams && {
      weighed: {
        measuredGrams,
        chargedGrams,
        minChargeGrams,
        minScope: item?.min_charge_scope ?? 'nota',
        pricePerKg: Math.round((line.unit_price * 1000) / chargedGrams),
        ...(bags && { bags }),
      },
    }),
  };
}

/** Something that no catalog has brings its taxes along. */
const openLineFromServer = (line: OrderLine): Partial<CartLine> =>
  line.is_open_item
    ? {
        isOpenItem: true,
        openApplyPpn: line.open_apply_ppn,
        openApplyPb1: line.open_apply_pb1,
        openTaxInclusive: line.open_tax_inclusive,
        openCategoryId: line.open_category_id,
      }
    : {};

/** Played time brings its price and taxes along; nothing here may work them out again. */
function timeLineFromServer(line: OrderLine): Partial<CartLine> {
  // An ordinary item has at most the mark of a fine; other kinds are copied field by field, and
  // only the tax rate is converted.
  if (line.line_kind === 'item') return line.rental_fine ? { rentalFine: true } : {};
  return {
    lineKind: line.line_kind,
    rentalSessionId: line.rental_session_id,
    rentalDetail: line.rental_detail,
    rentalStopReverted: line.rental_stop_reverted,
    rentalDiscountApprovedBy: line.rental_discount_approved_by_user_id,
    rentalDiscountPresetId: line.rental_discount_preset_id,
    rentalDiscountPromoId: line.rental_discount_promo_id,
    taxCodeFixed: line.tax_code_fixed,
    taxRateFixed: percentOfFixedRate(line.tax_rate_fixed),
    taxAmountFixed: line.tax_amount_fixed,
    timeServiceMinor: line.time_service_minor,
  };
}

/**
 * A blank variant name becomes an empty string, which the size then leaves out.
 */
const sizeOf = (names: Names | undefined, locale: string) => pickLocalized(names, locale, '').trim();

/** What a cashier took off the whole bill before. Without a reason it doesn't count. */
export function storedTabManualDiscount(
  bill: Pick<ActiveOrder, 'manual_discount_gross_minor' | 'manual_discount_reason'>,
): { amount: MoneyMinor; reason: string } | null {
  // A missing amount counts as 0 and a reason of spaces as none, so both end in null.
  const amount = bill.manual_discount_gross_minor ?? 0;
  const reason = bill.manual_discount_reason?.trim() ?? '';
  return amount > 0 && reason ? { amount, reason } : null;
}
