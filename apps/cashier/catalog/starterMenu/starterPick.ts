import type { SeedMenuRequest } from '@meradin/wire/catalog/starterMenu';
import {
  BUSINESS_PACKS,
  type BusinessPack,
  type PackItem,
  type PackOptions,
  SECTION_NAMES,
} from './businessPacks';

/** The picked items with the prices that the owner sells at. */
export type StarterPick = ReadonlyMap<PackItem, number>;

export function togglePick(pick: StarterPick, item: PackItem): StarterPick {
  const next = new Map(pick);
  if (!next.delete(item)) next.set(item, item.price);
  return next;
}

export const setPickPrice = (pick: StarterPick, item: PackItem, price: number): StarterPick =>
  price >= 1 ? new Map(pick).set(item, price) : pick;

export function pickAll(pick: StarterPick, items: readonly PackItem[]): StarterPick {
  const next = new Map(pick);
  for (const item of items) if (!next.has(item)) next.set(item, item.price);
  return next;
}

export function packItemGroups({ items }: BusinessPack): { category: string; items: PackItem[] }[] {
  const groups = new Map<string, PackItem[]>();
  for (const item of items) groups.set(item.category, [...(groups.get(item.category) ?? []), item]);
  return [...groups].map(([category, ofIt]) => ({ category, items: ofIt }));
}

const names = ([name_id, name_en, name_zh]: PackItem['name']) => ({ name_id, name_en, name_zh });

function sectionNames({ category }: PackItem) {
  const [category_en, category_zh] = SECTION_NAMES[category] ?? [];
  return category_en ? { category_en, category_zh } : {};
}

/** In the order of the packs, so that the menu is sorted however it was picked. */
export function seedRequest(pick: StarterPick, vertical: BusinessPack['vertical']): SeedMenuRequest {
  const picked = BUSINESS_PACKS.flatMap((pack) =>
    pack.items.flatMap((item) => (pick.has(item) ? [{ pack, item }] : [])),
  );
  const groups = [...new Set(picked.flatMap(({ item }) => item.options ?? []))];
  const keyOf = (options: PackOptions) => `g${groups.indexOf(options) + 1}`;
  return {
    business_type: picked[0]?.pack.slug ?? 'lainnya',
    vertical,
    modifier_groups: groups.map((group) => ({
      key: keyOf(group),
      ...names(group.name),
      required: true,
      selection_min: 1,
      selection_max: 1,
      options: group.options.map((option) => ({ ...names(option), price_delta: 0 })),
    })),
    items: picked.map(({ item }) => ({
      ...names(item.name),
      price_minor: pick.get(item) ?? item.price,
      category: item.category,
      ...sectionNames(item),
      ...(item.options && { modifier_group_keys: [keyOf(item.options)] }),
    })),
  };
}
