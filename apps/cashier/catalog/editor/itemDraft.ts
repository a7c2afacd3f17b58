import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import type { Vertical } from '@meradin/domain/outlet/vertical';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { SUPPORTED_LOCALES } from '../../i18n/lang';
import { selectableVariants } from '../variantLabel';

/** One text for each language, empty where there is none. */
export type LocaleMap = Record<string, string>;

const NEW_KIND: Record<Vertical, string> = { fnb: 'menu_item', retail: 'good', service: 'service' };

/** What is being edited of an item: complete, as its fields show it. */
export type ItemDraft = ReturnType<typeof toDraft>;

/** Of an item as it is stored, or of one that is yet to be made. */
export function toDraft(item: CatalogItem | undefined, vertical: Vertical) {
  const isFood = vertical === 'fnb';
  const revenueClass: 'goods' | 'service' | '' =
    item?.revenue_class ?? (vertical === 'service' ? (item?.revenue_class_resolved ?? 'service') : '');
  const inclusive = item?.tax_inclusive_override;
  const taxInclusiveMode: 'inherit' | 'inclusive' | 'exclusive' =
    inclusive === undefined ? 'inherit' : inclusive ? 'inclusive' : 'exclusive';
  return {
    name: localeMap(item?.name_localized),
    desc: localeMap(item?.description_localized),
    /** A few words below the name, where guests choose. */
    subtitle: localeMap(item?.subtitle_localized),
    kind: item?.kind ?? NEW_KIND[vertical],
    /** Empty where the kind says it, as it does outside of service businesses. */
    revenueClass,
    categoryId: item?.category_id ?? '',
    imageUrl: item?.image_url ?? '',
    priceMinor: item?.unit_price_minor ?? 0,
    costMinor: costOf(item),
    /** "jadwal" is sold at certain hours only. */
    status: itemStatus(item),
    kitchenStation: item?.kitchen_station ?? '',
    prepTimeSeconds: item?.prep_time_seconds ?? 0,
    sku: item?.sku ?? '',
    barcode: item?.barcode ?? '',
    trackStock: item?.is_inventory_tracked ?? vertical === 'retail',
    tracksBatches: item?.tracks_batches ?? false,
    tracksSerials: item?.tracks_serials ?? false,
    reorderThreshold: item?.reorder_threshold ?? 0,
    /** Digits; empty for none. */
    minOrderText: (item?.min_order_qty ?? 0) > 1 ? String(item?.min_order_qty) : '',
    isSignature: item?.is_signature ?? false,
    halalStatus: item?.halal_status ?? '',
    containsPork: item?.contains_pork ?? false,
    containsAlcohol: item?.contains_alcohol ?? false,
    allergens: listOf(item?.allergens),
    tags: listOf(item?.tags),
    weightUnitLabel: item?.weight_unit_label ?? '',
    weightStepQty: item?.weight_step_qty ?? '',
    /**
     * Digits by size: of a copy by those of the first one, and of an item in the unit in which it is sold from now on; empty
     * for as long as that stays.
     */
    sizePrices: {} as Readonly<Record<string, string>>,
    /** Counted in pieces, too. */
    dualUnit: item?.dual_unit ?? null,
    taxInclusiveMode,
    applyPpn: item?.apply_ppn ?? true,
    applyPb1: item ? (item.apply_pb1 ?? true) : isFood,
    applyPpnBm: item?.apply_ppn_bm ?? false,
    applyServiceCharge: item ? (item.apply_service_charge ?? true) : isFood || vertical === 'service',
    /** What it comes in, such as a sack, and how many stock units that is. */
    altUnits: listOf(item?.alt_units),
    /** An extra charge, such as for coming to the customer. */
    isNobodysWork: item?.staff_mode === 'none',
    /** The till may ask for more, and for less only with a manager. */
    priceIsMinimum: item?.price_is_minimum ?? false,
    isPerKg: item?.price_basis === 'per_kg',
    /** Lighter ones cost as much. */
    minChargeGrams: item?.min_charge_grams ?? 0,
    minChargeScope: item?.min_charge_scope ?? 'nota',
    /** What somebody buys ahead with it: a time, or sessions. */
    member: item?.member ?? null,
    paket: item?.paket ?? null,
    /** Until what was left here is ready; 0 where nobody has said. */
    turnaroundMin: item?.turnaround_minutes ?? 0,
    /** Of a service: its work, and what has to follow on it before the next customer. 0 where nobody has said. */
    durationMin: item?.duration_minutes ?? 0,
    bufferMin: item?.buffer_minutes ?? 0,
    isBookable: item?.bookable ?? true,
    /** Customers order it ahead, and wait so many days; 0 for those of the outlet. */
    isOrderedAhead: item?.preorder_enabled ?? false,
    leadDays: item?.preorder_lead_days ?? 0,
    /** What is paid ahead for it; empty as for all bookings. */
    dpMode: item?.booking_dp_mode ?? '',
    /** Rupiah, or hundredths of a percent. */
    dpValue: item?.booking_dp_value ?? 0,
  };
}

const listOf = <T>(stored: readonly T[] | undefined): readonly T[] => stored ?? [];

const localeMap = (texts: LocaleMap = {}): LocaleMap => ({
  ...Object.fromEntries(SUPPORTED_LOCALES.map((locale) => [locale, ''])),
  ...texts,
});

export const itemStatus = (
  item?: Pick<CatalogItem, 'is_sellable' | 'availability_schedule' | 'availability_periods'>,
): 'aktif' | 'jadwal' | 'nonaktif' => {
  if (item && !item.is_sellable) return 'nonaktif';
  return item?.availability_schedule || item?.availability_periods?.length ? 'jadwal' : 'aktif';
};

/** Sizes to choose from. The only size of an item is the item itself. */
export const sizesOf = (item: CatalogItem | undefined) => {
  const sizes = selectableVariants(item?.variants ?? []);
  return sizes.length > 1 ? sizes : [];
};

/** Stock that comes in sets the cost of the only size. */
function costOf(item: CatalogItem | undefined): number {
  const [only, ...others] = (item?.variants ?? []).filter(({ archived_at }) => !archived_at);
  const soleCost = others.length === 0 ? only?.unit_cost_minor : undefined;
  return soleCost ?? item?.unit_cost_minor ?? 0;
}

/** A copy to change into something similar. Its codes and its photo stay those of the first. */
export function toDuplicateDraft(item: CatalogItem, vertical: Vertical, suffix: string): ItemDraft {
  const draft = toDraft(item, vertical);
  return {
    ...draft,
    name: localeMap({ 'id-ID': `${pickLocalized(item.name_localized, 'id-ID', '').trim()} ${suffix}` }),
    sku: '',
    barcode: '',
    imageUrl: '',
    sizePrices: Object.fromEntries(
      sizesOf(item).map(({ id, unit_price_minor }) => [id, String(unit_price_minor || '')]),
    ),
  };
}
