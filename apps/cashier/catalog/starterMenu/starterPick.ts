import { nameKey } from '@meradin/domain/catalog/nameKey';
import type { SeedMenuRequest } from '@meradin/wire/catalog/starterMenu';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { nameByKilo } from '../byKilo';
import type { BusinessPack, PackItem, PackNames, PackOptions } from './packs/packParts';

/** The picked items with the prices that the owner sells at. */
export type StarterPick = ReadonlyMap<PackItem, number>;

export const keyOfItem = ({ name }: PackItem): string => nameKey(name[0]);

export function togglePick(pick: StarterPick, item: PackItem): StarterPick {
  const next = new Map(pick);
  if (!next.delete(item)) next.set(item, item.price);
  return next;
}

/** What is sold by 100 grams is weighed by the gram, which costs whole rupiah. */
export const wholePrice = ({ unit }: PackItem, price: number): number =>
  unit === '100g' ? price - (price % 100) : price;

export function setPickPrice(pick: StarterPick, item: PackItem, price: number): StarterPick {
  const whole = wholePrice(item, price);
  return whole >= 1 ? new Map(pick).set(item, whole) : pick;
}

export function pickAll(pick: StarterPick, items: readonly PackItem[]): StarterPick {
  const next = new Map(pick);
  for (const item of items) if (!next.has(item)) next.set(item, item.price);
  return next;
}

const changePrices = (pick: StarterPick, items: readonly PackItem[], price: (item: PackItem) => number) =>
  items.reduce((now, item) => (now.has(item) ? setPickPrice(now, item, price(item)) : now), pick);

const STEP = 500;

/** Dearer or cheaper by so many percent, in steps that can be paid with coins. */
export const bulkAdjustPicked = (pick: StarterPick, { items }: BusinessPack, percent: number): StarterPick =>
  changePrices(pick, items, (item) => Math.round((pick.get(item)! * (100 + percent)) / 100 / STEP) * STEP);

export const resetPickedPrices = (pick: StarterPick, { items }: BusinessPack): StarterPick =>
  changePrices(pick, items, ({ price }) => price);

export const pickTotalValue = (pick: StarterPick): number =>
  [...pick.values()].reduce((sum, price) => sum + price, 0);

/** An item of the owner's own, which no list has. */
export function ownItem(name: string, price: number, cls?: 'service' | 'goods'): PackItem {
  const weighed = cls === 'service' ? null : nameByKilo(name);
  return {
    name: [(weighed ?? name).trim().replace(/\s+/g, ' '), '', ''],
    price,
    ...(weighed !== null && { unit: 'kg' }),
    ...(cls === 'goods' && { isGood: true }),
  };
}

type Features = Pick<Outlet, 'modules'>;

/** Sections in the order of their first item. What is sold ahead is left out where nobody could use it up. */
export function packItemGroups(
  { items }: BusinessPack,
  { modules = [] }: Features,
): { category: PackNames; items: PackItem[] }[] {
  const groups = new Map<string, { category: PackNames; items: PackItem[] }>();
  for (const item of items) {
    const { category, paket, member } = item;
    if (!category || (paket && !modules.includes('paket_sesi'))) continue;
    if (member && !modules.includes('member_bulanan')) continue;
    const group = groups.get(category[0]) ?? { category, items: [] };
    group.items.push(item);
    groups.set(category[0], group);
  }
  return [...groups.values()];
}

/** What is ticked before the owner has looked: kitchens begin with their first section, everybody else sells all of it. */
export function firstPick(pack: BusinessPack | undefined, outlet: Features): StarterPick {
  if (!pack) return new Map();
  const groups = packItemGroups(pack, outlet);
  const first = pack.vertical === 'fnb' ? groups.slice(0, 1) : groups;
  return pickAll(
    new Map(),
    first.flatMap(({ items }) => items),
  );
}

type Seed = SeedMenuRequest['items'][number];

const names = ([name_id, name_en, name_zh]: PackNames) => ({
  name_id,
  ...(name_en && { name_en }),
  ...(name_zh && { name_zh }),
});

const isPlan = ({ member }: PackItem) => member && !member.day_pass && member.billing !== 'monthly_due';

function seedOf(item: PackItem, price_minor: number, together: readonly PackItem[]): Seed {
  const { unit, perKg, minGrams, from, minutes, isExtra, isRegistration, readyHours, paket, member } = item;
  const { isGood, noPpn, noStock, hasPork, hasAlcohol, category } = item;
  const others = isPlan(item) ? together.filter((each) => each !== item && isPlan(each)) : [];
  return {
    ...names(item.name),
    price_minor,
    ...(category && { category: category[0], category_en: category[1], category_zh: category[2] }),
    ...(unit && { unit }),
    ...(perKg && { price_basis: 'per_kg', min_charge_grams: minGrams, min_charge_scope: 'nota' }),
    ...(from && { price_is_minimum: true }),
    ...(minutes && { duration_minutes: minutes }),
    ...(isExtra && { bookable: false }),
    ...(isRegistration && { is_registration_fee: true, staff_mode: 'none' }),
    ...(readyHours && { turnaround_minutes: readyHours * 60 }),
    ...(noPpn && { apply_ppn: false }),
    ...(noStock && { track_stock: false }),
    ...((hasPork || hasAlcohol) && { halal_status: 'contains_non_halal' }),
    ...(hasPork && { contains_pork: true }),
    ...(hasAlcohol && { contains_alcohol: true }),
    ...(isGood && { kind: 'good' }),
    ...(member && { kind: 'member', member, member_renews_from: others.map(({ name }) => name[0]) }),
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
  packs: readonly BusinessPack[],
  pick: StarterPick,
  { vertical, business_type = '' }: { vertical: BusinessPack['vertical']; business_type?: string },
): SeedMenuRequest[] {
  const packed = packs.flatMap(({ items }) => {
    const held = new Set(
      items.flatMap(({ paket = [] }, at) => (pick.has(items[at]!) ? paket.map(([name]) => name) : [])),
    );
    return items.filter((item) => pick.has(item) || held.has(item.name[0]));
  });
  const own = [...pick.keys()].filter((item) => !packed.includes(item));
  const seen = new Set<string>();
  // Two lists may have the same drink: the one that was ticked counts.
  const picked = [...packed, ...own].filter((item) => {
    const name = keyOfItem(item);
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
        ...seedOf(item, pick.get(item) ?? item.price, items),
        ...(item.options && { modifier_group_keys: [keyOf(item.options)] }),
      })),
    };
  });
}
