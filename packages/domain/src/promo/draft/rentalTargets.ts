/*
 * Converts a draft's rental targets to and from their stored form, and resolves them against the
 * rental setup into units, names and a sample price. The unit ids, the count in the summary and
 * the sample all rest on the same matching of units, so they agree on what is covered. Ids that
 * the setup does not know are dropped without an error.
 */
import type { PromoDraft, RentalTargets } from './promoDraft.ts';

/** One target as it is stored; "all" has no id. */
export interface StoredRentalTarget {
  kind: string;
  id?: string | null;
}

/** What these rules read of the rental setup. */
export interface RentalPromoSetup {
  categories: readonly { id: string; name: string }[];
  kelas: readonly {
    id: string;
    category_id: string;
    name: string;
    windows: readonly { kind: string; price_per_hour: number }[];
  }[];
  units: readonly { table_id: string; kelas_id: string; code: string; outlet_id: string }[];
  outlets?: readonly { id: string; tax: readonly { category_id: string; pajak_hiburan_bp: number }[] }[];
}

export type PromoScopeFields =
  { scope: 'order' } | { scope: 'rental_time'; targets: { kind: RentalTargets['kind']; id?: string }[] };

export function promoScopeFields({ target, rentalTargets }: PromoDraft): PromoScopeFields {
  if (target !== 'rental_time') return { scope: 'order' };
  const { kind, ids } = rentalTargets ?? { kind: 'all', ids: [] };
  // A set removes repeated ids and keeps their first order, so a, b, a is stored as a, b.
  const targets = kind === 'all' ? [{ kind }] : [...new Set(ids)].map((id) => ({ kind, id }));
  return { scope: 'rental_time', targets };
}

/** The editor holds targets of one kind; of a list that mixes them it takes the kind that comes first. */
export function targetsFromStored(stored: readonly StoredRentalTarget[]): RentalTargets {
  // The first entry alone decides; an empty list or an unknown kind there reads as "all".
  const kind =
    (['all', 'category', 'kelas', 'unit'] as const).find((known) => known === stored[0]?.kind) ?? 'all';
  // Entries of another kind or without an id are left out: unit a, kelas b, unit c becomes the
  // units a and c.
  const ids = stored.flatMap((target) => (target.kind === kind && target.id ? target.id : []));
  return { kind, ids: kind === 'all' ? [] : ids };
}

export function rentalTargetUnitIds(targets: RentalTargets, setup: RentalPromoSetup): string[] {
  return unitsOf(targets, setup).map((unit) => unit.table_id);
}

export function rentalTargetSummary(
  targets: RentalTargets,
  setup: RentalPromoSetup,
): { kind: RentalTargets['kind']; names: string[]; units: number } {
  // An id that resolves to no name is skipped, so there can be fewer names than ids.
  const names =
    targets.kind === 'all' ? [] : targets.ids.flatMap((id) => nameOf(targets.kind, id, setup) ?? []);
  return { kind: targets.kind, names, units: unitsOf(targets, setup).length };
}

export interface RentalPromoSample {
  categoryName: string;
  pricePerHour: number;
  phBp: number;
}

/** A price and tax to show the promotion by: those of the first unit or class that it covers. */
export function rentalPromoSample(targets: RentalTargets, setup: RentalPromoSetup): RentalPromoSample | null {
  const unit = unitsOf(targets, setup)[0];
  // The first covered unit decides the class. Without one, only the first target id counts: the
  // first class in that category, or the class itself. Targets of kind "unit" or "all" then find
  // no class, and the sample is null.
  const kelas = setup.kelas.find(({ id, category_id }) => {
    if (unit) return id === unit.kelas_id;
    if (targets.kind === 'category') return category_id === targets.ids[0];
    return targets.kind === 'kelas' && id === targets.ids[0];
  });
  // Closed windows and prices of 0 are passed over, since they would make a meaningless sample.
  const window = kelas?.windows.find(({ kind, price_per_hour }) => kind === 'price' && price_per_hour > 0);
  if (!kelas || !window) return null;

  const outlets = setup.outlets ?? [];
  const rateAt = (outlet: (typeof outlets)[number] | undefined) =>
    outlet?.tax.find((tax) => tax.category_id === kelas.category_id);
  // Another outlet's rate is used only when the unit's own outlet is not found. If that outlet is
  // found but does not tax the category, the rate is 0 and not borrowed from elsewhere.
  const outlet = outlets.find(({ id }) => id === unit?.outlet_id) ?? outlets.find(rateAt);
  return {
    categoryName: setup.categories.find(({ id }) => id === kelas.category_id)?.name ?? '',
    pricePerHour: window.price_per_hour,
    phBp: rateAt(outlet)?.pajak_hiburan_bp ?? 0,
  };
}

function unitsOf(
  { kind, ids }: RentalTargets,
  { units, kelas }: RentalPromoSetup,
): RentalPromoSetup['units'] {
  const chosen = new Set(ids);
  switch (kind) {
    case 'all':
      return units;
    case 'unit':
      return units.filter((unit) => chosen.has(unit.table_id));
    case 'kelas':
      return units.filter((unit) => chosen.has(unit.kelas_id));
    case 'category': {
      // A unit points to its class and not to a category, so the classes of the chosen categories
      // are collected first.
      const covered = new Set(kelas.filter((row) => chosen.has(row.category_id)).map((row) => row.id));
      return units.filter((unit) => covered.has(unit.kelas_id));
    }
  }
}

function nameOf(kind: RentalTargets['kind'], id: string, setup: RentalPromoSetup): string | undefined {
  const categoryName = (categoryId: string) => setup.categories.find((row) => row.id === categoryId)?.name;
  if (kind === 'category') return categoryName(id);
  if (kind === 'unit') return setup.units.find((unit) => unit.table_id === id)?.code;
  const kelas = setup.kelas.find((row) => row.id === id);
  // When the category is unknown, trimming removes the leading space and leaves the class name
  // alone.
  return kelas && `${categoryName(kelas.category_id) ?? ''} ${kelas.name}`.trim();
}
