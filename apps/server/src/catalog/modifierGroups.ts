import { Modifier, ModifierGroup } from '@meradin/wire/catalog/items';
import {
  AttachModifierGroup,
  ModifierChange,
  ModifierGroupChange,
  ModifierGroupList,
  NewModifier,
  NewModifierGroup,
} from '@meradin/wire/catalog/itemWrites';
import type { Callers } from '../core/callers.ts';
import type { Db } from '../core/store/store.ts';
import { allModifierGroups } from './catalogItems.ts';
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
      const last = db.first(modifierGroups, {}, { order: '-display_order' });
      const made = db.insert(modifierGroups, { display_order: (last?.display_order ?? 0) + 1, ...body });
      return { ...made, modifiers: [] };
    },
  );

  route.patch('/v1/modifier-groups/:group_id', { who, body: ModifierGroupChange }, ({ db, body, params }) => {
    db.update(modifierGroups, params.group_id, body);
    groupChanged(db, params.group_id);
  });

  route.post(
    '/v1/modifier-groups/:group_id/modifiers',
    { who, body: NewModifier, answer: Modifier },
    ({ db, body, params }) => {
      const group_id = db.get(modifierGroups, params.group_id).id;
      const last = db.first(modifiers, { group_id }, { order: '-display_order' });
      const made = db.insert(modifiers, { display_order: (last?.display_order ?? 0) + 1, ...body, group_id });
      groupChanged(db, group_id);
      const { group_id: _group, ...option } = made;
      return option;
    },
  );

  route.patch('/v1/modifiers/:modifier_id', { who, body: ModifierChange }, ({ db, body, params }) => {
    groupChanged(db, db.update(modifiers, params.modifier_id, body).group_id);
  });

  route.delete('/v1/modifiers/:modifier_id', { who }, ({ db, params, now }) => {
    // Open bills still name it.
    groupChanged(db, db.update(modifiers, params.modifier_id, { archived_at: now }).group_id);
  });

  route.post(
    '/v1/items/:item_id/modifier-groups',
    { who, body: AttachModifierGroup },
    ({ db, body, params }) => {
      const pair = {
        item_id: db.get(items, params.item_id).id,
        group_id: db.get(modifierGroups, body.group_id).id,
      };
      if (!db.first(itemModifierGroups, pair)) db.insert(itemModifierGroups, pair);
      changeItem(db, params.item_id);
    },
  );

  route.delete('/v1/items/:item_id/modifier-groups/:group_id', { who }, ({ db, params }) => {
    const found = db.first(itemModifierGroups, { item_id: params.item_id, group_id: params.group_id });
    if (found) db.remove(itemModifierGroups, found.id);
    changeItem(db, params.item_id);
  });
});

function groupChanged(db: Db, group_id: string): void {
  for (const { item_id } of db.list(itemModifierGroups, { group_id })) changeItem(db, item_id);
}
