/*
 * Turns the lines that a client sends for a booking into the lines that are kept, priced and named
 * from the catalog, and checks that whoever is to serve can do so. bookedLines gathers faulty
 * fields over the whole request before it refuses, and afterwards notes prices below the menu.
 * withDaysOff and refuseStrangers work on lines that already have their people and times, and both
 * read the outlet's staff afresh. What comes from a queue is held to fewer checks throughout,
 * since it was agreed with a customer before it got here.
 */
import { isBookableAt } from '@meradin/domain/booking/bookable';
import { pickLocalized, pickName } from '@meradin/domain/catalog/localizedName';
import { selectionFromIds, selectionPriceDelta } from '@meradin/domain/options/selection';
import { workingOn } from '@meradin/domain/service/workingOn';
import type { NewBookingLine } from '@meradin/wire/booking/bookings';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { OrderItemRow } from '../bills/rows.ts';
import { businessDefaults, catalogItems } from '../catalog/catalogItems.ts';
import { items } from '../catalog/itemRows.ts';
import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { openDate } from '../outlet/businessDate.ts';
import { belowMenu } from '../promo/menuPrices.ts';
import { serviceStaff } from '../service/serviceStaff.ts';
import type { KeptLine } from './rows.ts';

/**
 * Even with 0 minutes the time is parsed and written anew, so kept times share one UTC form and
 * can be compared as text. '2026-07-08T10:00:00+07:00' with 45 minutes gives
 * '2026-07-08T03:45:00.000Z'. A time that can't be parsed makes toISOString throw.
 */
const after = (time: string, minutes: number) => new Date(Date.parse(time) + minutes * 60_000).toISOString();

/** How long a line lasts, and how long its people are taken after it. */
export const spanOf = (starts_at: string, minutes: number, buffer: number) => ({
  starts_at: after(starts_at, 0),
  ends_at: after(starts_at, minutes),
  block_until: after(starts_at, minutes + buffer),
});

/** Names and prices are those of the catalog. What a queue brings was promised, whatever has changed since. */
export function bookedLines(
  call: BusinessCall,
  outlet: Outlet,
  lines: readonly NewBookingLine[],
): KeptLine[] {
  const { db, settings, isFromQueue } = call;
  // An item booked on several lines is looked up once. Ids that aren't found drop out here and
  // show up as faults below, where known has no entry for them.
  const rows = [...new Set(lines.map(({ item_id }) => item_id))].flatMap((id) => db.find(items, id) ?? []);
  const known = new Map(
    catalogItems(db, rows, businessDefaults(db, settings.url)).map((item) => [item.id, item]),
  );
  const faults: string[] = [];
  const booked = lines.map((line, sort): KeptLine => {
    const field = (name: string) => faults.push(`lines[${sort}].${name}`);
    const item = known.get(line.item_id);
    // An item that doesn't exist is a fault even from a queue, as there would be nothing to name
    // or price. Whether it can be booked at this outlet matters only for a live call.
    if (!item || (!isFromQueue && !isBookableAt(item, outlet))) field('item_id');
    const size = item?.variants?.find(({ id }) => id === line.item_variant_id);
    // From a queue a missing size is let through: the line then keeps no size and takes the price
    // of the item itself.
    if (line.item_variant_id && !size && !isFromQueue) field('item_variant_id');
    const options = optionsOf(item, line);
    if (options === null && !isFromQueue) field('modifier_ids');
    const named = item ? pickName(item, 'id-ID') : '';
    const sizeName =
      (item?.variants?.length ?? 0) > 1 ? pickLocalized(size?.name_localized, 'id-ID', '') : '';
    // The price of a size replaces that of the item, and options come on top: a size at 80000 with
    // options of 10000 makes 90000, whatever the item costs. Options that don't fit count as 0,
    // which lasts only for a queue, since a live call is refused for them.
    const price = (size?.unit_price_minor ?? item?.unit_price_minor ?? 0) + (options ?? 0);
    // The price that the client was told wins over the catalog only if the call has already
    // happened. Otherwise it is ignored, so a live client can't set its own price.
    const told = call.hasHappened ? line.price_told_minor : undefined;
    return {
      id: line.id,
      item_id: line.item_id,
      item_variant_id: size?.id ?? null,
      name: sizeName ? `${named} · ${sizeName}` : named,
      price_snapshot_minor: Math.max(0, told ?? price),
      ...(line.modifier_ids?.length && { modifier_ids: line.modifier_ids }),
      staff_id: line.staff_id ?? null,
      assistant_staff_id: line.assistant_staff_id ?? null,
      requested_staff: line.requested_staff ?? false,
      guest_no: line.guest_no,
      guest_name: line.guest_name?.trim() || null,
      ...spanOf(line.starts_at, line.duration_min, item?.buffer_minutes ?? 0),
      sort,
      cancelled_at: null,
    };
  });
  // This comes before the audit, so a refused booking leaves no note about its prices.
  if (faults.length > 0) refuse(422, 'booking_invalid', { fields: faults });
  if (call.hasHappened) noteCheaper(call, outlet, booked);
  return booked;
}

/** What a customer was told stands. But the owner hears of a price that no till could have known. */
function noteCheaper({ db, saidAt, user }: BusinessCall, outlet: Outlet, lines: readonly KeptLine[]): void {
  // belowMenu reads bill lines, so the booked ones are dressed up as such, one piece each at the
  // price just kept. The cast hides missing fields from the type checker: whatever else belowMenu
  // comes to read has to be added here by hand.
  const sold = lines.map(({ price_snapshot_minor: unit_price_minor, ...line }) => {
    return {
      ...line,
      unit_price_minor,
      quantity: 1,
      batch_id: '',
      batch_sent_at: saidAt,
    } as unknown as OrderItemRow;
  });
  // The position of an amount is used to find its line, so sold has to keep the order and length
  // of lines.
  for (const [at, amount] of belowMenu(db, sold, { queued: true }).entries()) {
    if (amount === 0) continue;
    recordAudit(db, {
      event_type: 'price_below_menu',
      outlet_id: outlet.id,
      actor_user_id: user.id,
      is_unproven: true,
      payload_summary: lines[at]!.name,
      details: { amount },
    });
  }
}

/**
 * Uses the same isBookableAt test as bookedLines does for live calls, so what is offered and what
 * is accepted agree.
 */
export const bookableItems = (db: Db, outlet: Outlet): CatalogItem[] =>
  catalogItems(db, db.list(items, { archived_at: null }), businessDefaults(db, '')).filter((item) =>
    isBookableAt(item, outlet),
  );

/** What the chosen options add; null when the service doesn't have them. What is still to choose is asked at the chair. */
function optionsOf(item: CatalogItem | undefined, { modifier_ids = [], item_variant_id }: NewBookingLine) {
  const groups = item?.modifier_groups ?? [];
  const chosen = selectionFromIds(groups, modifier_ids);
  // Compares how many ids found a place in a group with how many were sent: if 2 of 3 did, the
  // third belongs to no group of this item and the result is null.
  const isKnown = Object.values(chosen).flat().length === modifier_ids.length;
  const fits = groups.every(({ id, selection_max }) => (chosen[id]?.length ?? 0) <= selection_max);
  return isKnown && fits ? selectionPriceDelta(groups, chosen, undefined, item_variant_id) : null;
}

/** Notes who comes on their day off because a customer has asked for them: it was known when the visit was planned. */
export function withDaysOff(db: Db, outlet: Outlet, lines: readonly KeptLine[]): KeptLine[] {
  const staff = new Map(db.list(serviceStaff, { outlet_id: outlet.id }).map((each) => [each.id, each]));
  // The old mark is dropped before it is worked out again, so a line that moved to a working day,
  // or to somebody else, doesn't keep it.
  return lines.map(({ comes_anyway: _before, ...line }) => {
    const person = line.requested_staff && line.staff_id ? staff.get(line.staff_id) : undefined;
    const isOff = person && !person.archived_at && !workingOn(person, openDate(outlet, line.starts_at));
    return isOff ? { ...line, comes_anyway: true } : line;
  });
}

/**
 * Who serves must work at the outlet, and on that day, unless the customer asked for this very person: then somebody has
 * agreed to it at the till.
 */
export function refuseStrangers(
  { db, isFromQueue }: Pick<BusinessCall, 'db' | 'isFromQueue'>,
  outlet: Outlet,
  lines: readonly Pick<KeptLine, 'staff_id' | 'assistant_staff_id' | 'requested_staff' | 'starts_at'>[],
): void {
  const staff = new Map(db.list(serviceStaff, { outlet_id: outlet.id }).map((each) => [each.id, each]));
  const faults: string[] = [];
  for (const [at, line] of lines.entries()) {
    for (const field of ['staff_id', 'assistant_staff_id'] as const) {
      const id = line[field];
      if (!id) continue;
      const person = staff.get(id);
      // The map holds this outlet's staff alone, so somebody from another outlet counts as
      // unknown, and that is a fault for a queue too. Having left, or not serving, counts only
      // against a live call.
      if (!person || (!isFromQueue && (person.archived_at || !person.serves))) {
        faults.push(`lines[${at}].${field}`);
      } else if (
        !isFromQueue &&
        !line.requested_staff &&
        !workingOn(person, openDate(outlet, line.starts_at))
      ) {
        // Unlike the faults above this ends the check at once, with a code of its own that names
        // the person.
        refuse(422, 'staff_not_working', { staff_id: id });
      }
    }
  }
  if (faults.length > 0) refuse(422, 'booking_invalid', { fields: faults });
}
