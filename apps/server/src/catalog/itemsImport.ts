import { cleanLine } from '@meradin/domain/text/cleanLine';
import {
  IMPORT_MAX_ROWS,
  type ImportRow,
  ItemsImport,
  ItemsImported,
} from '@meradin/wire/catalog/itemsImport';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { barcodeOwners } from './barcodes.ts';
import { categories } from './categories.ts';
import { menuRoutes } from './menuRoutes.ts';
import { makeItem } from './newItem.ts';

const LONGEST_BARCODE = 80;
const LONGEST_BATCH = 100;
const MOST_MONEY = 1e12;

/** Many goods at once. A row that is refused says why, and holds up no other; an existing item never changes. */
export const itemsImportRoutes = menuRoutes('items_import', (route) => {
  route.post(
    '/v1/items/import',
    { who: { can: 'menu.item.create' }, body: ItemsImport, answer: ItemsImported },
    (call) => {
      const { db, body } = call;
      if (body.rows.length > IMPORT_MAX_ROWS) refuse(422, 'too_many_rows');
      if (body.batch_id.length > LONGEST_BATCH) refuse(422, 'batch_id_too_long');
      const seen = new Set<string>();
      return {
        results: body.rows.map((row) => {
          const { line_number } = row;
          const barcode = cleanLine(row.barcode ?? '');
          const code = seen.has(barcode) ? 'barcode_duplicate_in_file' : faultOf(call, row, barcode);
          if (code) return { line_number, status: 'error', codes: [code] };
          if (barcode) seen.add(barcode);
          const { name_id, price_minor, kind = 'good', is_inventory_tracked, unit_cost_minor } = row;
          const category = row.category_id ? db.get(categories, row.category_id) : undefined;
          if (!body.dry_run) {
            makeItem(call, {
              name_localized: { 'id-ID': cleanLine(name_id) },
              kind,
              unit_price_minor: price_minor,
              is_inventory_tracked,
              unit_cost_minor,
              ...(kind === 'weight' && { weight_unit_label: cleanLine(row.weight_unit_label ?? '') || 'kg' }),
              ...(category && { category_id: category.id }),
              ...(barcode && { barcode }),
            });
          }
          return { line_number, status: 'ok' };
        }),
      };
    },
  );
});

const isMoney = (amount: number) => Number.isInteger(amount) && amount >= 0;

function faultOf({ db, can }: BusinessCall, row: ImportRow, barcode: string): string | undefined {
  const { name_id, price_minor, unit_cost_minor: cost, category_id, kind = 'good' } = row;
  if (!cleanLine(name_id) || !isMoney(price_minor) || !isMoney(cost ?? 0)) return 'row_invalid';
  if (!['good', 'menu_item', 'service', 'weight'].includes(kind)) return 'row_invalid';
  if (Math.max(price_minor, cost ?? 0) > MOST_MONEY) return 'price_too_large';
  if (cost !== undefined && !can('menu.recipe.edit')) return 'cost_edit_forbidden';
  if (category_id && !db.find(categories, category_id)) return 'category_not_found';
  if (barcode.length > LONGEST_BARCODE) return 'barcode_too_long';
  return barcodeOwners(db, barcode).length > 0 ? 'barcode_conflict' : undefined;
}
