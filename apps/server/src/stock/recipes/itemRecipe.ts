import { pickName } from '@meradin/domain/catalog/localizedName';
import { microsToMinor } from '@meradin/domain/costing/costAmount';
import { explodeLine } from '@meradin/domain/costing/explodeLine';
import { costLine } from '@meradin/domain/costing/lineCost';
import { RecipeCostError } from '@meradin/domain/costing/recipeCostError';
import type { UnitCost } from '@meradin/domain/costing/unitCost';
import type { ItemRecipe, RecipeRow } from '@meradin/wire/stock/recipes';
import { type ItemRow, itemVariants, type VariantRow } from '../../catalog/itemRows.ts';
import type { Db } from '../../core/store/store.ts';
import { costEverywhere } from '../unitCosts.ts';
import { entryOf, findIngredient, type Ingredient, ingredientName, stockUnitOf } from './ingredients.ts';
import { planOf } from './plannedRecipes.ts';
import { explodable, type Recipe, recipeOf, type StoredRow, stockModeOf } from './recipeRows.ts';

/** The recipe of a size as people see it; with what it costs for those who may know. */
export function itemRecipe(db: Db, item: ItemRow, size: VariantRow, seesCosts: boolean): ItemRecipe {
  const recipe = recipeOf(db, size.id);
  const plan = planOf(db, size.id);
  const sizes = db.list(itemVariants, { item_id: item.id, archived_at: null });
  return {
    ...(seesCosts ? withCosts(db, recipe) : { rows: recipe.rows.flatMap((row) => rowOf(db, row)) }),
    recipe_yield_qty: recipe.yieldQty,
    stock_mode: stockModeOf(item),
    parent_variant_id: size.id,
    variants: sizes.map((each, at) => ({
      id: each.id,
      label: pickName(each, 'id-ID'),
      is_default: at === 0,
    })),
    is_inventory_tracked: item.is_inventory_tracked ?? false,
    is_weighed: item.kind === 'weight',
    ...(plan && {
      scheduled: {
        id: plan.id,
        valid_from: plan.valid_from,
        rows: recipeOf(db, plan.id).rows.flatMap((row) => rowOf(db, row)),
      },
    }),
  };
}

function rowOf(db: Db, stored: StoredRow): RecipeRow[] {
  const { parent_variant_id: _, entry_quantity: _typed, entry_unit: _unit, ...row } = stored;
  const found = findIngredient(db, row.component_item_variant_id);
  if (!found) return [];
  const unit = stockUnitOf(found.item);
  const gone = goneOf(db, found);
  return [
    {
      ...row,
      ...entryOf(found, stored),
      component_item_id: found.item.id,
      component_name: ingredientName(found),
      component_unit_label: unit,
      uom_code: unit,
      ...(gone && { component_gone: gone }),
    },
  ];
}

/** What is made to order itself isn't counted either, but its own ingredients are. */
function goneOf(db: Db, { size, item }: Ingredient): RecipeRow['component_gone'] {
  if (item.archived_at || size.archived_at) return 'archived';
  return item.is_inventory_tracked || recipeOf(db, size.id).rows.length > 0 ? undefined : 'uncounted';
}

function withCosts(
  db: Db,
  recipe: Recipe,
): Pick<ItemRecipe, 'rows' | 'total_cost_minor' | 'batch_cost_minor'> {
  const costs = costsOf(db, recipe);
  return {
    rows: recipe.rows.flatMap((row) =>
      rowOf(db, row).map((view) => ({ ...view, ...costFields(row, costs) })),
    ),
    total_cost_minor: minorOf(costOfRecipe(recipe, '1', costs)),
    batch_cost_minor: minorOf(costOfRecipe(recipe, recipe.yieldQty, costs)),
  };
}

type Costs = Map<string, UnitCost>;

/** What is made to order costs what goes into it, else what somebody has typed. */
export function ingredientCost(db: Db, { size, item }: Ingredient): UnitCost {
  const micros = stockModeOf(item) === 'made_to_order' ? recipeCostMicros(db, size.id) : undefined;
  return micros ? { unit_cost_micros: micros, source: 'catalog' } : costEverywhere(db, size, item);
}

/** Of the ingredients that have one. */
function costsOf(db: Db, { rows }: Recipe): Costs {
  const costs = rows.map(({ component_item_variant_id: id }) => {
    const found = findIngredient(db, id);
    return [id, found && ingredientCost(db, found)] as const;
  });
  return new Map(
    costs.filter((cost): cost is [string, UnitCost] => cost[1] !== undefined && cost[1].source !== 'none'),
  );
}

function costFields(row: StoredRow, costs: Costs): Partial<RecipeRow> {
  const cost = costs.get(row.component_item_variant_id);
  if (!cost || cost.source === 'none') return { unit_cost_minor: null, line_cost_minor: null };
  const { unit_cost_micros, source } = cost;
  const line = minorOf(costOfRecipe({ rows: [row], yieldQty: '1' }, '1', costs));
  return {
    unit_cost_minor: microsToMinor(unit_cost_micros),
    unit_cost_micros,
    cost_source: source,
    line_cost_minor: line ?? null,
    ...(line === undefined && { cost_error: true }),
  };
}

/** What so many cost, as far as costs are known. Nothing without any, or when it is more than can be reckoned with. */
function costOfRecipe(recipe: Recipe, quantity: string, costs: Costs): number | undefined {
  const rows = recipe.rows.filter(({ component_item_variant_id: id }) => costs.has(id));
  if (rows.length === 0) return undefined;
  try {
    const draws = explodeLine(explodable({ ...recipe, rows }), [], quantity, recipe.yieldQty, false);
    const parts = draws.map(({ component, quantity }) => {
      const { unit_cost_micros } = costs.get(component)!;
      return { quantity, unit_cost_micros, tracked: true };
    });
    return costLine(parts).tracked_micros;
  } catch (error) {
    if (error instanceof RecipeCostError) return undefined;
    throw error;
  }
}

const minorOf = (micros: number | undefined) => (micros === undefined ? undefined : microsToMinor(micros));

/** One of what is made to order costs what goes into it today. Nothing where no cost is known. */
export function recipeCostMicros(db: Db, sizeId: string): number | undefined {
  const recipe = recipeOf(db, sizeId);
  return costOfRecipe(recipe, '1', costsOf(db, recipe));
}
