import { Id, Nullable, Time } from '@meradin/wire/fields';
import {
  ExpiryQuery,
  ExpiryReport,
  ExpiryRow,
  InventoryLevelList,
  InventoryLevelQuery,
} from '@meradin/wire/stock/inventory';
import Type from 'typebox';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';
import { outlets } from '../outlet/outlets.ts';
import { levelsOf } from './levels.ts';
import { nameIn } from './nameIn.ts';

export const stockBatches = table(
  'stock_batches',
  Type.Object({
    id: Id,
    outlet_id: Id,
    item_variant_id: Id,
    batch_code: Type.String(),
    expiry_date: Nullable(ExpiryRow.properties.expiry_date),
    quantity_remaining: ExpiryRow.properties.available_qty,
    /** What is left in it has cost this much. */
    value_minor: Nullable(Type.Integer()),
    received_at: Time,
  }),
  { indexes: [['outlet_id', 'expiry_date']] },
);

export const inventoryRoutes = resource('inventory', (route) => {
  route.get(
    '/v1/inventory/levels',
    {
      who: { everybody: 'Tiles say how many are left.' },
      query: InventoryLevelQuery,
      answer: InventoryLevelList,
    },
    ({ db, query, can }) => {
      db.get(outlets, query.outlet_id);
      return levelsOf(db, query, can('report.sales.view'));
    },
  );

  route.get(
    '/v1/inventory/expiry-report',
    { who: { everybody: 'Whoever finds it throws it away.' }, query: ExpiryQuery, answer: ExpiryReport },
    ({ db, query, now, can }) => {
      const { id, utc_offset_min = 420 } = db.get(outlets, query.outlet_id);
      const today = new Date(Date.parse(now) + utc_offset_min * 60_000).toISOString().slice(0, 10);
      const rows = expiringAt(db, id, today, query.within_days ?? 30);
      return { rows: can('report.sales.view') ? rows : rows.map(({ value_minor: _, ...row }) => row) };
    },
  );
});

interface StoredNames {
  item_names: string;
  sku: string;
}

function expiringAt(db: Db, outletId: string, today: string, withinDays: number): ExpiryRow[] {
  const daysUntil = (day: string) => Math.round((Date.parse(day) - Date.parse(today)) / 86_400_000);
  const rows = db.select<StoredNames & Omit<ExpiryRow, 'item_name' | 'days_to_expiry' | 'expired'>>(
    `SELECT batch.id, items.name_localized AS item_names, COALESCE(size.sku, '') AS sku, batch.batch_code,
       batch.expiry_date, batch.quantity_remaining AS available_qty, batch.value_minor
     FROM stock_batches AS batch
     JOIN item_variants AS size ON size.id = batch.item_variant_id
     JOIN items ON items.id = size.item_id
     WHERE batch.outlet_id = :outlet AND CAST(batch.quantity_remaining AS REAL) > 0
       AND batch.expiry_date <= date(:today, :within)
     ORDER BY batch.expiry_date`,
    { outlet: outletId, today, within: `+${withinDays} days` },
  );
  return rows.map(({ item_names, value_minor, ...row }) => {
    const days = daysUntil(row.expiry_date);
    return {
      ...row,
      item_name: nameIn(item_names),
      value_minor: value_minor ?? undefined,
      days_to_expiry: days,
      expired: days < 0,
    };
  });
}
