/*
 * Turns the editor's draft into the bodies that create or change an item on the server. Both go
 * through fieldsOf, which maps a complete draft to wire fields and clears those that do not fit
 * its kind. A new item then leaves out what is empty, while a change is compared with the stored
 * item after the same mapping. Because both sides of that comparison are normalised alike,
 * defaults and trimmed texts do not show up as edits.
 */
import type { Vertical } from '@meradin/domain/outlet/vertical';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { ItemChange, NewItem } from '@meradin/wire/catalog/itemWrites';
import { type ItemDraft, type LocaleMap, toDraft } from './itemDraft';
import { isSame } from './mergeDraft';
import { isSoldAnew, switchSizeVariantPrices } from './weigh/sellUnit';

/** Every field as the server takes it. What is empty is sent as the value that empties it there. */
function fieldsOf(draft: ItemDraft) {
  const isWeighed = draft.kind === 'weight';
  const variant_prices = switchSizeVariantPrices(draft.sizePrices);
  // Which value empties a field differs: null, an empty text or -1, so a cost of 0 goes out as -1
  // while a price of 0 stays 0. With prices by size the item takes the lowest, so 5000 and 8000
  // give 5000; the length check also keeps Math.min from answering Infinity for an empty list.
  // Batches and serials need tracked stock, whatever the draft still holds.
  return {
    name_localized: filledTexts(draft.name),
    description_localized: filledTexts(draft.desc),
    subtitle_localized: filledTexts(draft.subtitle),
    kind: draft.kind,
    revenue_class: draft.revenueClass || null,
    category_id: draft.categoryId || null,
    image_url: draft.imageUrl || null,
    unit_price_minor: variant_prices.length
      ? Math.min(...variant_prices.map(({ unit_price_minor }) => unit_price_minor))
      : draft.priceMinor,
    variant_prices,
    unit_cost_minor: draft.costMinor || -1,
    is_sellable: draft.status !== 'nonaktif',
    kitchen_station: draft.kitchenStation.trim(),
    prep_time_seconds: draft.prepTimeSeconds || -1,
    sku: draft.sku.trim(),
    barcode: draft.barcode.trim(),
    is_inventory_tracked: draft.trackStock,
    tracks_batches: draft.trackStock && draft.tracksBatches,
    tracks_serials: draft.trackStock && draft.tracksSerials,
    reorder_threshold: (draft.trackStock && draft.reorderThreshold) || -1,
    min_order_qty: isWeighed ? 0 : readMinOrder(draft.minOrderText),
    is_signature: draft.isSignature,
    halal_status: (draft.halalStatus as CatalogItem['halal_status']) || null,
    contains_pork: draft.containsPork,
    contains_alcohol: draft.containsAlcohol,
    allergens: [...draft.allergens],
    tags: [...draft.tags],
    weight_unit_label: isWeighed ? draft.weightUnitLabel.trim() : '',
    weight_step_qty: isWeighed ? draft.weightStepQty.trim() : '',
    dual_unit: isWeighed && draft.trackStock ? draft.dualUnit : null,
    tax_inclusive_override:
      draft.taxInclusiveMode === 'inherit' ? null : draft.taxInclusiveMode === 'inclusive',
    apply_ppn: draft.applyPpn,
    apply_pb1: draft.applyPb1,
    apply_ppn_bm: draft.applyPpnBm,
    apply_service_charge: draft.applyServiceCharge,
    alt_units: [...draft.altUnits],
    preorder_enabled: draft.isOrderedAhead || null,
    preorder_lead_days: draft.leadDays || null,
    ...workFieldsOf(draft),
    ...(draft.kind === 'member' && draft.member && { member: draft.member }),
    ...(draft.kind === 'paket' && draft.paket && { paket: draft.paket }),
    ...(draft.kind === 'service' && serviceFields(draft)),
  } satisfies ItemChange;
}

/**
 * Spread in for services only, so for other kinds these names are missing and a patch leaves the
 * stored values alone. An amount left in the draft is dropped unless the mode is fixed or percent.
 */
const serviceFields = (draft: ItemDraft) => ({
  turnaround_minutes: draft.turnaroundMin || null,
  duration_minutes: draft.durationMin || null,
  buffer_minutes: draft.bufferMin || null,
  // Services can be booked unless somebody says otherwise.
  bookable: draft.isBookable ? null : false,
  booking_dp_mode: draft.dpMode || null,
  booking_dp_value: draft.dpMode === 'fixed' || draft.dpMode === 'percent' ? draft.dpValue : null,
});

/** Goods and what is sold ahead have none of it. */
function workFieldsOf(draft: ItemDraft) {
  const isWork = draft.kind === 'service';
  const isPerKg = isWork && draft.isPerKg;
  // Unlike serviceFields, this names its fields for every kind, so a service that becomes goods
  // sends the nulls that clear them. Per kilogram, the least weight replaces the minimum price:
  // 3000 grams go out with their scope, while 0 makes both null.
  return {
    staff_mode: isWork && draft.isNobodysWork ? 'none' : null,
    price_is_minimum: (isWork && !isPerKg && draft.priceIsMinimum) || null,
    price_basis: isPerKg ? ('per_kg' as const) : null,
    min_charge_grams: (isPerKg && draft.minChargeGrams) || null,
    min_charge_scope: isPerKg && draft.minChargeGrams > 0 ? draft.minChargeScope : null,
  };
}

type Fields = ReturnType<typeof fieldsOf>;

/**
 * Trims before filtering, so a text of spaces disappears, too: ' Es Teh ' beside an empty English
 * name leaves only 'Es Teh'.
 */
export const filledTexts = (texts: LocaleMap): LocaleMap =>
  Object.fromEntries(
    Object.entries(texts)
      .map(([locale, text]) => [locale, text.trim()])
      .filter(([, text]) => text),
  );

/** An order of one is none; more than 99 is a mistake. */
function readMinOrder(text: string): number {
  // "12" gives 12; "1", "100", an empty text and anything but digits give 0.
  const least = /^\d{1,2}$/.test(text.trim()) ? Number(text) : 0;
  return least > 1 ? least : 0;
}

/** The photo is sent apart, once the item has an id. */
export function draftToCreateBody(draft: ItemDraft): NewItem {
  // Name, kind and price are taken out before the filter below, so a new item with a price of 0
  // still says so.
  const { image_url: _, name_localized, kind, unit_price_minor, ...others } = fieldsOf(draft);
  const said = Object.fromEntries(Object.entries(others).filter(([, value]) => !isNothing(value)));
  return { name_localized, kind, unit_price_minor, ...said };
}

/**
 * Compares as JSON, so false is not taken for 0 and is still sent for a new item.
 */
const isNothing = (value: unknown) => [null, '', -1, 0, {}, []].some((nothing) => isSame(value, nothing));

/** Only what the draft changes: whatever else somebody has written meanwhile stays. */
export function draftToPatchBody(draft: ItemDraft, item: CatalogItem, vertical: Vertical): ItemChange {
  // The stored item takes the same way through toDraft: a stored minimum order of 1 becomes 0 on
  // both sides and is not sent.
  const base = toDraft(item, vertical);
  const stored = fieldsOf(base);
  const { unit_cost_minor, ...others } = fieldsOf(draft);
  // Nobody has typed what the new unit costs: the server works it out where it can.
  const leavesCost = draft.costMinor === 0 && isSoldAnew({ draft, base });
  // With the cost left in, its 0 would go out as -1 and clear what is stored.
  const wanted = leavesCost ? others : { ...others, unit_cost_minor };
  // Values are compared and sent whole, so one more tag sends the full list. A name that the
  // stored side lacks always counts as changed, even with null, as happens when goods become a
  // service.
  return Object.fromEntries(
    Object.entries(wanted).filter(([name, value]) => !isSame(value, stored[name as keyof Fields])),
  );
}
