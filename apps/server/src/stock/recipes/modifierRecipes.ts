import { costLine } from '@meradin/domain/costing/lineCost';
import { readQuantity } from '@meradin/domain/costing/quantityText';
import { ModifierRecipe, ModifierRecipeRow, NewModifierRecipeRow } from '@meradin/wire/stock/recipes';
import { modifiers } from '../../catalog/itemRows.ts';
import { menuRoutes } from '../../catalog/menuRoutes.ts';
import type { Callers } from '../../core/callers.ts';
import { refuse } from '../../core/refusal.ts';
import type { Db } from '../../core/store/store.ts';
import type { NewRow, RowOf } from '../../core/store/table.ts';
import { amountOf, entryOf, findIngredient, ingredientName, reckoned, stockUnitOf } from './ingredients.ts';
import { ingredientCost } from './itemRecipe.ts';
import { modifierRecipeRows } from './recipeRows.ts';

type StoredRow = RowOf<typeof modifierRecipeRows>;

const who: Callers = { can: 'menu.recipe.edit' };

export const modifierRecipeRoutes = menuRoutes('modifier_recipes', (route) => {
  const path = '/v1/modifiers/:modifier_id/recipe';

  route.get(
    path,
    { who: { everybody: 'Cooks look up how much goes in.' }, answer: ModifierRecipe },
    ({ db, params, can }) => {
      const rows = db.list(modifierRecipeRows, { modifier_id: db.get(modifiers, params.modifier_id).id });
      return { rows: rows.flatMap((row) => viewOf(db, row, can('report.sales.view'))) };
    },
  );

  route.post(path, { who, body: NewModifierRecipeRow, answer: ModifierRecipeRow }, ({ db, body, params }) => {
    const { mode, component_item_variant_id, quantity = '0', unit } = body;
    const { id: modifier_id } = db.get(modifiers, params.modifier_id);
    const found = findIngredient(db, component_item_variant_id) ?? refuse(404, 'not_found');
    if (mode === 'delta' && reckoned(() => readQuantity(quantity)).num === 0n) {
      refuse(422, 'recipe_quantity_invalid');
    }
    const amount =
      mode === 'delta'
        ? amountOf(found, quantity, unit)
        : { quantity: '0', entry_quantity: null, entry_unit: null };
    const row = { modifier_id, component_item_variant_id, mode, ...amount } as NewRow<StoredRow>;
    // Said twice it still goes in once.
    const before = db.list(modifierRecipeRows, { modifier_id, component_item_variant_id });
    for (const each of before) if (kindOf(each) === kindOf(row)) db.remove(modifierRecipeRows, each.id);
    return viewOf(db, db.insert(modifierRecipeRows, row), true)[0]!;
  });

  route.delete(`${path}/:modifier_row_id`, { who }, ({ db, params }) => {
    const row = db.find(modifierRecipeRows, params.modifier_row_id);
    if (row?.modifier_id === params.modifier_id) db.remove(modifierRecipeRows, row.id);
  });
});

const kindOf = ({ mode, quantity }: Pick<StoredRow, 'mode' | 'quantity'>) =>
  mode === 'remove' ? mode : quantity.startsWith('-') ? 'less' : 'more';

function viewOf(db: Db, stored: StoredRow, seesCosts: boolean): ModifierRecipeRow[] {
  const { modifier_id: _, entry_quantity: _typed, entry_unit: _unit, ...row } = stored;
  const found = findIngredient(db, row.component_item_variant_id);
  if (!found) return [];
  const cost = ingredientCost(db, found);
  const hasCost = seesCosts && row.mode === 'delta' && cost.source !== 'none';
  const { unit_cost_micros } = cost;
  return [
    {
      ...row,
      ...entryOf(found, stored),
      component_item_id: found.item.id,
      component_name: ingredientName(found),
      unit_label: stockUnitOf(found.item),
      ...(hasCost && {
        cost_micros: costLine([{ quantity: row.quantity, unit_cost_micros, tracked: true }]).tracked_micros,
      }),
    },
  ];
}
