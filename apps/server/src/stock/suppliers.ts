import { nameKey } from '@meradin/domain/catalog/nameKey';
import { Id } from '@meradin/wire/fields';
import {
  ItemSupplier,
  ItemSupplierList,
  ItemSupplierQuery,
  NewItemSupplier,
  NewSupplier,
  Supplier,
  SupplierChange,
  SupplierList,
} from '@meradin/wire/stock/purchasing';
import Type from 'typebox';
import { items } from '../catalog/itemRows.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { table } from '../core/store/table.ts';

export const suppliers = table('suppliers', Supplier);

const itemSuppliers = table('item_suppliers', Type.Object({ id: Id, ...ItemSupplier.properties }), {
  unique: [['item_id', 'supplier_id']],
});

const who = { canWithPin: 'inventory.adjust' } as const;

export const supplierRoutes = resource('suppliers', (route) => {
  route.get('/v1/suppliers', { who, answer: SupplierList }, ({ db }) => ({ suppliers: db.list(suppliers) }));

  route.post('/v1/suppliers', { who, body: NewSupplier, answer: Supplier }, ({ db, body }) => {
    const name = body.name.trim() || refuse(422, 'name_missing');
    // Two tills may write down the same one.
    const known = db.list(suppliers).find((other) => nameKey(other.name) === nameKey(name));
    if (known?.archived_at) return db.update(suppliers, known.id, { archived_at: null });
    return known ?? db.insert(suppliers, { name });
  });

  route.patch(
    '/v1/suppliers/:supplier_id',
    { who, body: SupplierChange, answer: Supplier },
    ({ db, params, body, now }) => {
      const { id, archived_at } = db.get(suppliers, params.supplier_id);
      const name = body.name === undefined ? undefined : body.name.trim() || refuse(422, 'name_missing');
      const isTaken = db
        .list(suppliers)
        .some(
          (other) => name && other.id !== id && !other.archived_at && nameKey(other.name) === nameKey(name),
        );
      if (isTaken) refuse(422, 'supplier_exists');
      return db.update(suppliers, id, {
        ...(name && { name }),
        ...(body.archived !== undefined && { archived_at: body.archived ? (archived_at ?? now) : null }),
      });
    },
  );

  route.get(
    '/v1/item-suppliers',
    { who, query: ItemSupplierQuery, answer: ItemSupplierList },
    ({ db, query }) => ({ item_suppliers: db.list(itemSuppliers, { item_id: query.item_id }) }),
  );

  route.post('/v1/item-suppliers', { who, body: NewItemSupplier, answer: ItemSupplier }, ({ db, body }) => {
    const pair = {
      item_id: db.get(items, body.item_id).id,
      supplier_id: db.get(suppliers, body.supplier_id).id,
    };
    return db.first(itemSuppliers, pair) ?? db.insert(itemSuppliers, pair);
  });
});
