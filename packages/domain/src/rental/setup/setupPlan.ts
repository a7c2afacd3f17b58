/*
 * Turns a finished setup draft into the ordered operations that configure an outlet, plus the
 * tables to create beforehand. The draft's tax answers are first reconciled with what the outlet
 * has already settled. Kinds and classes then get ids, either those of the business they join or
 * freshly drawn ones, and the two maps of ids are handed to the helpers, which build the
 * operations from them. Ids are drawn by a callback with a running order, so moving a step that
 * draws one changes the ids after it.
 */
import { isPriced } from '../clock/priceWindow.ts';
import type { RentalCategory, RentalConfigOp, RentalKelas, RentalPackage } from '../config.ts';
import { effectiveWindows } from './draftKinds.ts';
import type { RentalSetupDraft, RentalSetupKelas, RentalSetupPackage } from './setupDraft.ts';
import { type RentalSetupFacts, rentalSetupOnOutlet } from './setupTax.ts';
import { rentalTemplate } from './templates.ts';
import { rentalKindName } from './wizardSteps.ts';

/**
 * Tables are listed apart from `ops` because the `unit.put` operations already refer to their ids.
 */
export interface RentalSetupPlan {
  ops: RentalConfigOp[];
  /** The new units, to be made as tables before the changes apply. */
  tables: { id: string; code: string }[];
}

/** The ids of the draft's kinds and classes in the configuration. */
interface PlannedIds {
  /**
   * By kind, such as "billiard".
   */
  category: Map<string, string>;
  /**
   * By class key, such as "billiard:vip".
   */
  kelas: Map<string, string>;
}

/**
 * The changes that turn a draft into a working rental outlet. Ids are drawn for the new kinds first, then for
 * the new classes, both in the draft's order: the preview counts on it.
 */
export function rentalSetupPlan(
  given: RentalSetupDraft & { outletId: string },
  newId: () => string,
  facts: RentalSetupFacts | null,
  { paidPriceAvailable }: { paidPriceAvailable: boolean },
): RentalSetupPlan {
  const draft = rentalSetupOnOutlet(given, facts);
  // A joined kind uses the id it has and draws none. With a new console and a joined billiard, the
  // console takes the first draw and the classes start at the second.
  const category = new Map(draft.kinds.map((each) => [each.kind, each.existing?.categoryId ?? newId()]));
  const kelas = new Map(draft.kelas.map((each) => [each.key, joinedKelasId(draft, each) ?? newId()]));
  const ids = { category, kelas };
  // The class key travels with the unit until it is bound below; `tables` leaves it out. Names are
  // trimmed here, as the draft may hold spaces around them.
  const units = draft.kelas.flatMap(({ key, unitNames }) =>
    unitNames.map((name) => ({ id: newId(), code: name.trim(), key })),
  );
  // New units and tables that the outlet already has are bound to a class in the same way, but
  // only the new ones are returned in `tables`.
  const bound = [
    ...units.map(({ id, key }) => [id, key] as const),
    ...draft.kelas.flatMap(({ key, existingTableIds }) => existingTableIds.map((id) => [id, key] as const)),
  ];
  // Categories come before the classes that name them, and classes before the units and packages
  // that name them. Joined kinds and classes get no `put`, so their own settings stay. Packages
  // draw their ids last, and one that is switched off draws none.
  const ops: RentalConfigOp[] = [
    ...draft.kinds
      .filter(({ existing }) => !existing)
      .map(({ kind }) => ({ op: 'category.put' as const, data: categoryOf(draft, kind, ids) })),
    ...draft.kelas
      .filter((each) => joinedKelasId(draft, each) === null)
      .map((each) => ({ op: 'kelas.put' as const, data: kelasOf(draft, each, ids) })),
    ...outletOps(draft, facts, ids),
    ...bound.map(([table_id, key]) => ({
      op: 'unit.put' as const,
      data: { table_id, kelas_id: idOf(kelas, key) },
    })),
    ...draft.packages
      .filter(({ on }) => on)
      .map((each) => ({
        op: 'package.put' as const,
        data: packageOf(each, newId(), idOf(kelas, each.kelasKey), paidPriceAvailable),
      })),
    ...draft.holidays.map(({ confirmed_at, ...holiday }) => ({
      op: 'holiday.put' as const,
      data: { ...holiday, confirmed: confirmed_at !== null },
    })),
  ];
  return { ops, tables: units.map(({ id, code }) => ({ id, code })) };
}

/** The class of the business that a draft's class joins: only the first of its kind can. */
export function joinedKelasId(
  { kinds, kelas }: Pick<RentalSetupDraft, 'kinds' | 'kelas'>,
  { key, kind }: Pick<RentalSetupKelas, 'key' | 'kind'>,
): string | null {
  // Position in the draft decides, not the class's name. If billiard joins class "regular",
  // "billiard:reguler" becomes that class, while "billiard:vip" gives null and is made new inside
  // the joined category.
  const isFirst = kelas.find((each) => each.kind === kind)?.key === key;
  return (isFirst && kinds.find((each) => each.kind === kind)?.existing?.kelasId) || null;
}

function categoryOf(draft: RentalSetupDraft, kind: string, ids: PlannedIds): RentalCategory {
  // The owner's few rules go over the template's full set; a kind without an entry in `rules`
  // keeps the template's values.
  const rules = { ...rentalTemplate(kind).category, ...draft.rules[kind] };
  return { ...rules, id: idOf(ids.category, kind), kind, name: rentalKindName(draft, kind) };
}

function kelasOf(
  draft: RentalSetupDraft,
  { key, kind, name }: RentalSetupKelas,
  ids: PlannedIds,
): RentalKelas {
  const windows = effectiveWindows(draft, key);
  // Without a priced window this is Infinity, so a positive discount stays. With a lowest price of
  // 15,000, a discount of 5,000 is kept; with a lowest price of 5,000 it is dropped, since it must
  // be strictly smaller.
  const lowest = Math.min(...windows.filter(isPriced).map((window) => window.price_per_hour));
  // A discount meant for dear tables must not make a cheap one free.
  const member_offset = draft.memberOffset > 0 && draft.memberOffset < lowest ? draft.memberOffset : null;
  const memberPrice = (price: number) => (member_offset === null ? null : price - member_offset);
  const leader = draft.follows[key];
  return {
    id: idOf(ids.kelas, key),
    category_id: idOf(ids.category, kind),
    name,
    windows: windows.map((window) =>
      isPriced(window) && !window.member_manual
        ? { ...window, member_price_per_hour: memberPrice(window.price_per_hour) }
        : window,
    ),
    follows_kelas_id: leader ? idOf(ids.kelas, leader.key) : null,
    follows_offset: leader?.offset ?? null,
    member_offset,
  };
}

function outletOps(
  { outletId: outlet_id, hours, kinds, tax }: RentalSetupDraft & { outletId: string },
  facts: RentalSetupFacts | null,
  ids: PlannedIds,
): RentalConfigOp[] {
  // An owner who doesn't know says nothing about an outlet that has long settled it.
  const unsettled = tax.unknown && !facts?.rents;
  // Not knowing counts as not collecting, unless the outlet already rents.
  const pajak_hiburan_collect = tax.collect && !unsettled;
  const settings = { ...facts?.settings, pajak_hiburan_collect, npwpd: tax.npwpd };
  const taxes = kinds.flatMap(({ kind, existing }): RentalConfigOp[] => {
    // An entry at 0 says that the tax was thought of; one that exists keeps its rate.
    const rate = tax.ratesBp[kind] ?? (pajak_hiburan_collect || existing ? undefined : 0);
    // With collection off, a new kind without a rate gets an entry at 0, while a joined kind
    // without one gets no entry. While the answer is unsettled no entries are written, even for
    // rates already typed.
    if (unsettled || rate === undefined) return [];
    const bapenda_confirmed = pajak_hiburan_collect && tax.bapendaChecked;
    const category_id = idOf(ids.category, kind);
    return [
      { op: 'outlet_tax.put', data: { outlet_id, category_id, pajak_hiburan_bp: rate, bapenda_confirmed } },
    ];
  });
  return [
    { op: 'outlet_hours.put', data: { outlet_id, hours: hours.mode === '24h' ? [] : hours.days } },
    { op: 'outlet_settings.put', data: { outlet_id, settings } },
    ...taxes,
  ];
}

function packageOf(
  { paidMin, itemVariantIds, ...given }: RentalSetupPackage,
  id: string,
  kelas_id: string,
  paidPriceAvailable: boolean,
): RentalPackage {
  // Paid minutes need a time package, support for that price mode and a value above zero;
  // otherwise the package falls back to its fixed price.
  const paid_minutes = given.kind === 'table' && paidPriceAvailable && paidMin ? paidMin : null;
  // The draft repeats an item to mean more of it: "tea" twice becomes one entry with `qty` 2.
  return {
    id,
    kind: given.kind,
    kelas_id,
    name: given.name,
    price: given.price,
    price_mode: paid_minutes === null ? 'fixed' : 'paid_minutes',
    paid_minutes,
    duration_min: given.durationMin,
    crossing_mode: 'fixed',
    sales_days: given.salesDays,
    sales_start_min: given.salesStartMin,
    sales_end_min: given.salesEndMin,
    items: [...new Set(itemVariantIds)].map((item_variant_id) => ({
      item_variant_id,
      qty: itemVariantIds.filter((each) => each === item_variant_id).length,
    })),
  };
}

/**
 * A key without an entry gives the empty text; nothing is thrown.
 */
function idOf(ids: ReadonlyMap<string, string>, key: string): string {
  return ids.get(key) ?? '';
}
