/*
 * Turns the items picked from a starter list into rows of the menu. The route's handler takes them
 * in the order sent, passes over those whose name is on the menu already, and has the rest made
 * one by one, with their category and modifier groups looked up by name first and inserted where
 * none is found. A map from name to id is shared by the whole request and grows with each new
 * item, so a paket can contain what stands above it in the list. Memberships are completed in a
 * second pass, since the ones they renew may come later.
 */
import { nameKey } from '@meradin/domain/catalog/nameKey';
import type { NewItem } from '@meradin/wire/catalog/itemWrites';
import { SeedMenuAnswer, SeedMenuRequest } from '@meradin/wire/catalog/starterMenu';
import type { MemberPlan } from '@meradin/wire/membership/memberPlan';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { changeMemberSettings, memberSettingsOf } from '../membership/memberSettings.ts';
import { outlets } from '../outlet/outlets.ts';
import { refuseTakenBarcode } from './barcodes.ts';
import { categories } from './categories.ts';
import {
  changeItem,
  itemModifierGroups,
  items,
  itemVariants,
  modifierGroups,
  modifiers,
} from './itemRows.ts';
import { menuRoutes } from './menuRoutes.ts';
import { makeItem } from './newItem.ts';
import { refuseFaultyTerms, withNormalPrices } from './soldAhead.ts';

type Named = { name_id: string; name_en?: string; name_zh?: string };
type Group = SeedMenuRequest['modifier_groups'][number];
type Seed = SeedMenuRequest['items'][number];
type Asked = BusinessCall & { body: SeedMenuRequest };

/**
 * What an item becomes when its seed names no kind of its own, by the vertical of the request.
 */
const KIND = { fnb: 'menu_item', retail: 'good', service: 'service' } as const;
/** How goods are weighed that are sold by these, and how many of that are in one. */
const WEIGHED: Record<string, { label: string; each: number }> = {
  kg: { label: 'kg', each: 1 },
  '100g': { label: 'gram', each: 100 },
};

const namesOf = ({ name_id, name_en, name_zh }: Named) => ({
  'id-ID': name_id.trim(),
  ...(name_en && { 'en-US': name_en.trim() }),
  ...(name_zh && { 'zh-CN': name_zh.trim() }),
});

export const starterMenuRoutes = menuRoutes('starter_menu', (route) => {
  route.post(
    '/v1/onboarding/seed-menu',
    { who: { can: 'menu.item.edit' }, body: SeedMenuRequest, answer: SeedMenuAnswer },
    (call) => {
      const { db, body } = call;
      // One outlet of the asked vertical is enough. This stands before the first write.
      if (!db.list(outlets).some(({ vertical }) => vertical === body.vertical))
        refuse(422, 'vertical_mismatch');
      // Archived items are left out, so a name that only an archived item bears is made anew
      // rather than skipped.
      const known = new Map(
        db
          .list(items, { archived_at: null })
          .map(({ id, name_localized }) => [nameKey(name_localized['id-ID']), id]),
      );
      // Answers for items that were there before as well as for those made so far in this request.
      // A name that is neither ends the request, and the refusal says which one it was.
      const idOf = (name: string) =>
        known.get(nameKey(name)) ?? refuse(422, 'starter_item_missing', { details: { item: name } });
      // Groups are made at their first use, so one that no new item asks for is not inserted. The
      // map keeps a group that several items share from being looked up again.
      const groupIds = new Map<string, string>();
      const groupOf = (key: string) => {
        const group = body.modifier_groups.find((each) => each.key === key);
        if (!group) return refuse(400, 'invalid_request', { fields: ['modifier_group_keys'] });
        const id = groupIds.get(key) ?? addGroup(db, group);
        groupIds.set(key, id);
        return id;
      };
      let created_count = 0;
      const made: (Seed & { id: string; member: MemberPlan })[] = [];
      for (const seed of body.items) {
        const name = nameKey(seed.name_id);
        // A name that comes twice in one request is made once, and its second mention counts as
        // skipped.
        if (known.has(name)) continue;
        const id = addSeed(call, seed, idOf);
        // Noted after the item is made, so a paket that names itself among its contents is refused
        // as missing.
        known.set(name, id);
        // The set drops a key that is listed twice, which would otherwise link the same group to
        // the item twice.
        for (const key of new Set(seed.modifier_group_keys)) {
          db.insert(itemModifierGroups, { item_id: id, group_id: groupOf(key) });
        }
        created_count += 1;
        if (seed.is_registration_fee) askAtEnrolment(call, id);
        if (seed.member) made.push({ id, ...seed, member: seed.member });
      }
      // Each of them may renew one that stands below it.
      for (const { id, member, member_renews_from = [] } of made) {
        // By now the map holds all items of the request, whatever their order. A membership that
        // names none gets an empty list.
        changeItem(db, id, { member: { ...member, renews_from: member_renews_from.map(idOf) } });
      }
      // With five items sent and two of them on the menu already, this answers 3 created and 2
      // skipped.
      return { created_count, skipped_count: body.items.length - created_count };
    },
  );
});

/** What an owner has chosen stays. */
function askAtEnrolment({ db, publish }: Asked, kursus_registration_item_id: string): void {
  for (const { id } of db.list(outlets)) {
    const { version, kursus_registration_item_id: chosen } = memberSettingsOf(db, id);
    if (chosen) continue;
    // The version was read in the same turn of the loop, so the change is made against the
    // settings just looked at.
    changeMemberSettings(db, id, { expected_version: version, kursus_registration_item_id });
    publish(id, { kind: 'settings_changed' });
  }
}

function addSeed(call: Asked, seed: Seed, idOf: (name: string) => string): string {
  const { db } = call;
  const { vertical } = call.body;
  // The fields taken out here need translating or are handled elsewhere; what is left in `others`
  // goes into the new item as it is. The underscored ones are named merely to keep them out: the
  // handler deals with groups, renewals and the registration fee once the item has its id.
  const {
    name_id,
    name_en,
    name_zh,
    category,
    category_en,
    category_zh,
    price_minor,
    variants = [],
    track_stock,
    unit,
    modifier_group_keys: _groups,
    kind = KIND[vertical],
    member,
    member_renews_from: _renews,
    is_registration_fee: _asked,
    paket,
    ...others
  } = seed;
  // A seed may name its own kind in a service business alone; elsewhere the vertical decides.
  if (seed.kind && vertical !== 'service') refuse(422, 'vertical_mismatch', { fields: [name_id] });
  // A price per 100g is stored per gram: 15000 becomes 150, while 15050 leaves a remainder of 50
  // and is refused. For kg the divisor is 1 and the price stays. Other units are no weights and
  // become the label of the base unit.
  const weighed = unit ? WEIGHED[unit] : undefined;
  // A gram costs whole rupiah, too.
  if (weighed && price_minor % weighed.each > 0) refuse(422, 'item_invalid', { fields: ['price_minor'] });
  // The order of the spreads matters: for weighed goods the later `kind` and `unit_price_minor`
  // replace the earlier ones. Stock tracking still goes by the kind before that, so a good sold by
  // weight is tracked unless the seed says no.
  const item: NewItem = {
    ...others,
    name_localized: namesOf({ name_id, name_en, name_zh }),
    kind,
    category_id:
      category && categoryNamed(db, { name_id: category, name_en: category_en, name_zh: category_zh }),
    unit_price_minor: price_minor,
    // As everything that is made in a shop.
    is_inventory_tracked: kind === 'good' && track_stock !== false,
    ...(unit && !weighed && { base_unit_label: unit }),
    ...(weighed && {
      kind: 'weight',
      weight_unit_label: weighed.label,
      unit_price_minor: price_minor / weighed.each,
    }),
    member,
    ...(paket && { paket: withNormalPrices(db, { contents: contentsOf(paket, idOf), rules: PAKET_RULES }) }),
  };
  refuseFaultyTerms(item);
  if (item.barcode) refuseTakenBarcode(db, item.barcode);
  const { id } = makeItem(call, item);
  const [first, ...more] = variants;
  // The new item is expected to have one variant already. The first size takes over that row and
  // the others are added, so three sizes mean one update and two inserts, with no unnamed variant
  // left beside them.
  if (first) {
    const only = db.first(itemVariants, { item_id: id })!;
    db.update(itemVariants, only.id, { name_localized: namesOf(first), unit_price_minor: first.price_minor });
    for (const size of more) {
      const { price_minor: unit_price_minor } = size;
      db.insert(itemVariants, { item_id: id, name_localized: namesOf(size), unit_price_minor });
    }
  }
  return id;
}

/** Until the owner says otherwise. */
const PAKET_RULES = { use_scope: 'any_outlet', transfer: 'none', refund: 'none' } as const;

/**
 * Contents are named in the request but stored by id, so each must be on the menu or stand higher
 * in the list.
 */
const contentsOf = ({ contents }: NonNullable<Seed['paket']>, idOf: (name: string) => string) =>
  contents.map(({ name_id, sessions }) => ({ item_id: idOf(name_id), sessions }));

function categoryNamed(db: Db, names: Named): string {
  // Archived categories are searched too: one with the same name is brought back instead of
  // doubled. The order makes the last row the one with the highest `display_order`, so after 7 a
  // new one gets 8, and the very first gets 1.
  const all = db.list(categories, {}, { order: 'display_order' });
  const known = all.find(({ name_localized }) => nameKey(name_localized['id-ID']) === nameKey(names.name_id));
  if (known?.archived_at) db.update(categories, known.id, { archived_at: null });
  if (known) return known.id;
  const display_order = (all.at(-1)?.display_order ?? 0) + 1;
  return db.insert(categories, { name_localized: namesOf(names), display_order }).id;
}

/** One that an earlier pick has made is used again. */
function addGroup(db: Db, { required, selection_min, selection_max, options, ...group }: Group): string {
  // A group found by its name is linked as it stands; the options and limits sent with the request
  // don't change it.
  const all = db.list(modifierGroups);
  const known = all.find(({ name_localized }) => nameKey(name_localized['id-ID']) === nameKey(group.name_id));
  if (known) return known.id;
  const { id } = db.insert(modifierGroups, {
    name_localized: namesOf(group),
    is_required: required,
    selection_min,
    selection_max,
    display_order: all.length + 1,
  });
  for (const [at, option] of options.entries()) {
    db.insert(modifiers, {
      group_id: id,
      name_localized: namesOf(option),
      price_delta_minor: option.price_delta,
      display_order: at + 1,
    });
  }
  return id;
}
