import { isDeepStrictEqual as isSame } from 'node:util';
import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import { Modifier, ModifierGroup } from '@meradin/wire/catalog/items';
import {
  AttachModifierGroup,
  ModifierChange,
  ModifierGroupChange,
  ModifierGroupList,
  ModifierGroupOrder,
  NewModifier,
  NewModifierGroup,
} from '@meradin/wire/catalog/itemWrites';
import type { BusinessCall } from '../core/call.ts';
import type { Callers } from '../core/callers.ts';
import { requireOwnRight } from '../core/ownRight.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import type { RowOf } from '../core/store/table.ts';
import { allModifierGroups } from './catalogItems.ts';
import { noteChange } from './itemChanges.ts';
import { changeItem, itemModifierGroups, items, modifierGroups, modifiers } from './itemRows.ts';
import { menuRoutes, readsMenu } from './menuRoutes.ts';

const who: Callers = { can: 'menu.item.edit' };

export const modifierGroupRoutes = menuRoutes('modifier_groups', (route) => {
  route.get('/v1/modifier-groups', { who: readsMenu, answer: ModifierGroupList }, ({ db }) => ({
    modifier_groups: [...allModifierGroups(db).values()],
  }));

  route.post(
    '/v1/modifier-groups',
    { who, body: NewModifierGroup, answer: ModifierGroup },
    ({ db, body }) => {
      refuseImpossible(body);
      const last = db.first(modifierGroups, {}, { order: '-display_order' });
      const made = db.insert(modifierGroups, { display_order: (last?.display_order ?? 0) + 1, ...body });
      return { ...made, modifiers: [] };
    },
  );

  route.patch('/v1/modifier-groups/:group_id', { who, body: ModifierGroupChange }, ({ db, body, params }) => {
    refuseImpossible(db.update(modifierGroups, params.group_id, body));
    groupChanged(db, params.group_id);
  });

  route.post(
    '/v1/modifier-groups/:group_id/modifiers',
    { who, body: NewModifier, answer: Modifier },
    (call) => {
      const { db, body, params } = call;
      const group_id = db.get(modifierGroups, params.group_id).id;
      if (!isSame(pricesOf(body), FREE)) requireOwnRight(call, 'menu.item.price_edit');
      const last = db.first(modifiers, { group_id }, { order: '-display_order' });
      const made = db.insert(modifiers, { display_order: (last?.display_order ?? 0) + 1, ...body, group_id });
      notePrice(call, made, 0);
      groupChanged(db, group_id);
      const { group_id: _group, ...option } = made;
      return option;
    },
  );

  route.patch('/v1/modifiers/:modifier_id', { who, body: ModifierChange }, (call) => {
    const { db, body, params } = call;
    const before = db.get(modifiers, params.modifier_id);
    if (!isSame(pricesOf({ ...before, ...body }), pricesOf(before))) {
      requireOwnRight(call, 'menu.item.price_edit');
    }
    const changed = db.update(modifiers, before.id, body);
    notePrice(call, changed, before.price_delta_minor);
    groupChanged(db, changed.group_id);
  });

  route.delete('/v1/modifiers/:modifier_id', { who }, ({ db, params, now }) => {
    // Open bills still name it.
    groupChanged(db, db.update(modifiers, params.modifier_id, { archived_at: now }).group_id);
  });

  route.post(
    '/v1/items/:item_id/modifier-groups',
    { who, body: AttachModifierGroup },
    ({ db, body, params }) => {
      const item_id = db.get(items, params.item_id).id;
      const pair = { item_id, group_id: db.get(modifierGroups, body.group_id).id };
      const others = db.list(itemModifierGroups, { item_id });
      if (others.some(({ group_id }) => group_id === pair.group_id)) return;
      const orders = others.map(({ group_id, display_order }) => {
        return display_order ?? db.get(modifierGroups, group_id).display_order;
      });
      db.insert(itemModifierGroups, { ...pair, display_order: Math.max(0, ...orders) + 1 });
      changeItem(db, item_id);
    },
  );

  route.put(
    '/v1/items/:item_id/modifier-groups',
    { who, body: ModifierGroupOrder },
    ({ db, body, params }) => {
      for (const pair of db.list(itemModifierGroups, { item_id: db.get(items, params.item_id).id })) {
        const at = body.group_ids.indexOf(pair.group_id);
        // What a colleague has added meanwhile comes last.
        const display_order = at < 0 ? body.group_ids.length + 1 : at + 1;
        db.update(itemModifierGroups, pair.id, { display_order });
      }
      changeItem(db, params.item_id);
    },
  );

  route.delete('/v1/items/:item_id/modifier-groups/:group_id', { who }, ({ db, params }) => {
    const found = db.first(itemModifierGroups, { item_id: params.item_id, group_id: params.group_id });
    if (found) db.remove(itemModifierGroups, found.id);
    changeItem(db, params.item_id);
  });
});

type OptionRow = RowOf<typeof modifiers>;

const FREE = [0, {}];
const pricesOf = ({
  price_delta_minor,
  size_overrides,
}: Pick<OptionRow, 'price_delta_minor' | 'size_overrides'>) => [price_delta_minor, size_overrides ?? {}];

/** In the history of each item that offers it. */
function notePrice(call: BusinessCall, option: OptionRow, from: number): void {
  const { group_id, name_localized, price_delta_minor: to } = option;
  const about = { name: pickLocalized(name_localized, 'id-ID', '') };
  for (const { item_id } of call.db.list(itemModifierGroups, { group_id })) {
    noteChange(call, { item_id, field: 'option_price', about, from, to });
  }
}

function refuseImpossible(group: { selection_min: number; selection_max: number }): void {
  if (group.selection_min > group.selection_max) refuse(422, 'selection_range');
}

function groupChanged(db: Db, group_id: string): void {
  for (const { item_id } of db.list(itemModifierGroups, { group_id })) changeItem(db, item_id);
}
