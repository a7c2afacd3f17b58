import { nameKey } from '@meradin/domain/catalog/nameKey';
import type { SeedMenuRequest } from '@meradin/wire/catalog/starterMenu';
import { BUSINESS_PACKS, SECTION_NAMES } from './businessPacks';
import type { BusinessPack, PackItem, PackOptions } from './packParts';

/** The picked items with the prices that the owner sells at. */
export type StarterPick = ReadonlyMap<PackItem, number>;

export function togglePick(pick: StarterPick, item: PackItem): StarterPick {
  const next = new Map(pick);
  if (!next.delete(item)) next.set(item, item.price);
  return next;
}

/** What is sold by 100 grams is weighed by the gram, which costs whole rupiah. */
export function setPickPrice(pick: StarterPick, item: PackItem, price: number): StarterPick {
  const whole = item.unit === '100g' ? price - (price % 100) : price;
  return whole >= 1 ? new Map(pick).set(item, whole) : pick;
}

/** How many items that adds to those with names in `taken`: two lists may have the same drink. */
export const addedCount = (pick: StarterPick, taken: ReadonlySet<string>): number =>
  new Set([...pick.keys()].map(({ name }) => nameKey(name[0])).filter((name) => !taken.has(name))).size;

export function pickAll(pick: StarterPick, items: readonly PackItem[]): StarterPick {
  const next = new Map(pick);
  for (const item of items) if (!next.has(item)) next.set(item, item.price);
  return next;
}

/** An item of the owner's own, which no list has. */
export const ownItem = (name: string, price: number): PackItem => {
  const written = name.trim().replace(/\s+/g, ' ');
  return { name: [written, '', ''], price, category: '' };
};

/** Sections in the order of their first item. A package of sessions is left out where nobody could use it up. */
export function packItemGroups(
  { items }: BusinessPack,
  { withPackages = true } = {},
): { category: string; items: PackItem[] }[] {
  const groups = new Map<string, PackItem[]>();
  for (const item of items) {
    if (item.paket && !withPackages) continue;
    groups.set(item.category, [...(groups.get(item.category) ?? []), item]);
  }
  return [...groups].map(([category, ofIt]) => ({ category, items: ofIt }));
}

type Seed = SeedMenuRequest['items'][number];

const names = ([name_id, name_en, name_zh]: PackItem['name']) => ({
  name_id,
  ...(name_en && { name_en }),
  ...(name_zh && { name_zh }),
});

function sectionNames({ category }: PackItem) {
  const [category_en, category_zh] = SECTION_NAMES[category] ?? [];
  return {
    ...(category && { category }),
    ...(category_en && { category_en, category_zh }),
  };
}

function seedOf(item: PackItem, price_minor: number): Seed {
  const { unit, perKg, minGrams, from, minutes, readyHours, paket, hasPork, hasAlcohol } = item;
  return {
    ...names(item.name),
    price_minor,
    ...sectionNames(item),
    ...(unit && { unit }),
    ...(perKg && { price_basis: 'per_kg', min_charge_grams: minGrams, min_charge_scope: 'nota' }),
    ...(from && { price_is_minimum: true }),
    ...(minutes && { duration_minutes: minutes }),
    ...(readyHours && { turnaround_minutes: readyHours * 60 }),
    ...((hasPork || hasAlcohol) && { halal_status: 'contains_non_halal' }),
    ...(hasPork && { contains_pork: true }),
    ...(hasAlcohol && { contains_alcohol: true }),
    ...(paket && {
      kind: 'paket',
      paket: { contents: paket.map(([name_id, sessions]) => ({ name_id, sessions })) },
    }),
  };
}

/** What the server takes at once. */
const MOST_ITEMS = 100;

/**
 * In the order of the packs, so that the menu is sorted however it was picked. A package comes with what it holds, also
 * when that wasn't ticked.
 */
export function seedRequests(
  pick: StarterPick,
  { vertical, business_type = '' }: { vertical: BusinessPack['vertical']; business_type?: string },
): SeedMenuRequest[] {
  const packed = BUSINESS_PACKS.flatMap(({ items }) => {
    const held = new Set(
      items.flatMap(({ paket = [] }, at) => (pick.has(items[at]!) ? paket.map(([name]) => name) : [])),
    );
    return items.filter((item) => pick.has(item) || held.has(item.name[0]));
  });
  const own = [...pick.keys()].filter((item) => !packed.includes(item));
  const seen = new Set<string>();
  // Two lists may have the same drink: the one that was ticked counts.
  const picked = [...packed, ...own].filter((item) => {
    const name = nameKey(item.name[0]);
    return !seen.has(name) && seen.add(name);
  });
  const batches = Array.from({ length: Math.ceil(picked.length / MOST_ITEMS) }, (_, at) =>
    picked.slice(at * MOST_ITEMS, (at + 1) * MOST_ITEMS),
  );
  return batches.map((items) => {
    const groups = [...new Set(items.flatMap(({ options }) => options ?? []))];
    const keyOf = (options: PackOptions) => `g${groups.indexOf(options) + 1}`;
    return {
      business_type: business_type || 'lainnya',
      vertical,
      modifier_groups: groups.map((group) => ({
        key: keyOf(group),
        ...names(group.name),
        required: true,
        selection_min: 1,
        selection_max: 1,
        options: group.options.map((option) => ({ ...names(option), price_delta: 0 })),
      })),
      items: items.map((item) => ({
        ...seedOf(item, pick.get(item) ?? item.price),
        ...(item.options && { modifier_group_keys: [keyOf(item.options)] }),
      })),
    };
  });
}
