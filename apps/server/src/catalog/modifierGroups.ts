import { Modifier, ModifierGroup } from '@meradin/wire/catalog/items';
import {
  AttachModifierGroup,
  ModifierChange,
  ModifierGroupChange,
  ModifierGroupList,
  NewModifier,
  NewModifierGroup,
} from '@meradin/wire/catalog/itemWrites';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { allModifierGroups } from './catalogItems.ts';
import { changeItem, itemModifierGroups, items, modifierGroups, modifiers } from './itemRows.ts';

const needs = 'menu.item.edit';

export const modifierGroupRoutes = resource('modifier_groups', (route) => {
  route.get('/v1/modifier-groups', { answer: ModifierGroupList }, ({ db }) => ({
    modifier_groups: [...allModifierGroups(db).values()],
  }));

  route.post(
    '/v1/modifier-groups',
    { body: NewModifierGroup, answer: ModifierGroup, needs },
    ({ db, body }) => {
      const last = db.first(modifierGroups, {}, { order: '-display_order' });
      const made = db.insert(modifierGroups, { display_order: (last?.display_order ?? 0) + 1, ...body });
      return { ...made, modifiers: [] };
    },
  );

  route.patch('/v1/modifier-groups/:id', { body: ModifierGroupChange, needs }, ({ db, body, params }) => {
    db.update(modifierGroups, params.id, body);
    groupChanged(db, params.id);
  });

  route.post(
    '/v1/modifier-groups/:id/modifiers',
    { body: NewModifier, answer: Modifier, needs },
    ({ db, body, params }) => {
      const group_id = db.get(modifierGroups, params.id).id;
      const last = db.first(modifiers, { group_id }, { order: '-display_order' });
      const made = db.insert(modifiers, { display_order: (last?.display_order ?? 0) + 1, ...body, group_id });
      groupChanged(db, group_id);
      const { group_id: _group, ...option } = made;
      return option;
    },
  );

  route.patch('/v1/modifiers/:id', { body: ModifierChange, needs }, ({ db, body, params }) => {
    groupChanged(db, db.update(modifiers, params.id, body).group_id);
  });

  route.delete('/v1/modifiers/:id', { needs }, ({ db, params, now }) => {
    // Open bills still name it.
    groupChanged(db, db.update(modifiers, params.id, { archived_at: now }).group_id);
  });

  route.post(
    '/v1/items/:id/modifier-groups',
    { body: AttachModifierGroup, needs },
    ({ db, body, params }) => {
      const pair = {
        item_id: db.get(items, params.id).id,
        group_id: db.get(modifierGroups, body.group_id).id,
      };
      if (!db.first(itemModifierGroups, pair)) db.insert(itemModifierGroups, pair);
      changeItem(db, params.id);
    },
  );

  route.delete('/v1/items/:id/modifier-groups/:group', { needs }, ({ db, params }) => {
    const found = db.first(itemModifierGroups, { item_id: params.id, group_id: params.group });
    if (found) db.remove(itemModifierGroups, found.id);
    changeItem(db, params.id);
  });
});

function groupChanged(db: Db, group_id: string): void {
  for (const { item_id } of db.list(itemModifierGroups, { group_id })) changeItem(db, item_id);
}
