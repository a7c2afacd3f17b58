import { isService } from '@meradin/domain/costing/serviceRecipe';
import { IdOf } from '@meradin/wire/fields';
import { PlannedRecipe } from '@meradin/wire/stock/plannedRecipes';
import { ModifierRecipeRow, RecipeRow, type StockMode } from '@meradin/wire/stock/recipes';
import Type, { type Static } from 'typebox';
import { quantityText } from '../../bills/lines.ts';
import { type ItemRow, items, itemVariants } from '../../catalog/itemRows.ts';
import type { Db } from '../../core/store/store.ts';
import { type RowOf, table } from '../../core/store/table.ts';

const { id, component_item_variant_id, quantity, entry_quantity, entry_unit, yield_pct } =
  RecipeRow.properties;

export const recipeRows = table(
  'recipe_rows',
  Type.Object({
    id,
    parent_variant_id: IdOf('item_variants'),
    component_item_variant_id,
    quantity,
    entry_quantity,
    entry_unit,
    yield_pct,
  }),
  {
    unique: [['parent_variant_id', 'component_item_variant_id']],
    // From an ingredient to its dishes.
    indexes: [['component_item_variant_id']],
  },
);
export type StoredRow = RowOf<typeof recipeRows>;

/** How much a batch of a size makes, where that isn't one. */
const recipeYields = table(
  'recipe_yields',
  Type.Object({ id, parent_variant_id: IdOf('item_variants'), quantity }),
  {
    unique: [['parent_variant_id']],
  },
);

export const modifierRecipeRows = table(
  'modifier_recipe_rows',
  Type.Object({
    id,
    modifier_id: IdOf('modifiers'),
    component_item_variant_id,
    mode: ModifierRecipeRow.properties.mode,
    quantity: ModifierRecipeRow.properties.quantity,
    entry_quantity,
    entry_unit,
  }),
  { indexes: [['modifier_id'], ['component_item_variant_id']] },
);

/** All that a sale asks of a recipe. */
const Makings = Type.Object({
  rows: Type.Array(Type.Object({ component_item_variant_id, quantity, yield_pct })),
  yieldQty: quantity,
});
type Makings = Static<typeof Makings>;

export interface Recipe extends Makings {
  rows: StoredRow[];
}

/** The rows of a planned recipe stand where those of sizes do, under the plan's id in the place of the size's. */
export const plannedRecipes = table(
  'planned_recipes',
  Type.Object({
    ...PlannedRecipe.properties,
    /** What it has taken the place of: late sales of the time before are still made by that. */
    before: Type.Optional(Makings),
  }),
  { indexes: [['item_variant_id', 'status'], ['status']] },
);

export const recipeOf = (db: Db, parent_variant_id: string): Recipe => ({
  rows: db.list(recipeRows, { parent_variant_id }),
  yieldQty: db.first(recipeYields, { parent_variant_id })?.quantity ?? '1',
});

/** The recipe by which a size was made then, as far as plans have changed it since. */
export function recipeAt(db: Db, item_variant_id: string, at: string): Makings {
  const since = db
    .list(plannedRecipes, { item_variant_id, status: 'applied' }, { order: 'valid_from' })
    .find(({ valid_from, before }) => valid_from > at && before);
  return since?.before ?? recipeOf(db, item_variant_id);
}

export function setYield(db: Db, parent_variant_id: string, quantity: string): void {
  const known = db.first(recipeYields, { parent_variant_id });
  if (known) db.update(recipeYields, known.id, { quantity });
  else db.insert(recipeYields, { parent_variant_id, quantity });
}

/** Where some sizes are kept in another unit from now on, what is made of them still needs as much. */
export function scaleRecipes(db: Db, sizes: readonly string[], smaller: number): void {
  const scaled = ({ quantity }: { quantity: string }) => ({
    quantity: quantityText(Number(quantity) * smaller),
  });
  const goesIn = { component_item_variant_id: sizes };
  for (const row of db.list(recipeRows, goesIn)) db.update(recipeRows, row.id, scaled(row));
  for (const row of db.list(modifierRecipeRows, goesIn)) db.update(modifierRecipeRows, row.id, scaled(row));
  // A load of laundry takes its recipe by the kilogram, whatever it is sold by.
  const made = sizes.filter((size) => !isService(db.get(items, db.get(itemVariants, size).item_id)));
  const plans = db.list(plannedRecipes, { item_variant_id: made, status: 'pending' });
  for (const parent of [...made, ...plans.map(({ id }) => id)]) {
    const { rows, yieldQty } = recipeOf(db, parent);
    if (rows.length > 0 || yieldQty !== '1') setYield(db, parent, scaled({ quantity: yieldQty }).quantity);
  }
  for (const { id, item_variant_id, before } of db.list(plannedRecipes, { status: 'applied' })) {
    if (!before) continue;
    const rows = before.rows.map((row) =>
      sizes.includes(row.component_item_variant_id) ? { ...row, ...scaled(row) } : row,
    );
    const yieldQty = made.includes(item_variant_id)
      ? scaled({ quantity: before.yieldQty }).quantity
      : before.yieldQty;
    db.update(plannedRecipes, id, { before: { rows, yieldQty } });
  }
}

/** Gives a size that has none yet the recipe of another. */
export function copyRecipe(db: Db, from: string, parent_variant_id: string): void {
  const { rows, yieldQty } = recipeOf(db, from);
  for (const { id: _, ...row } of rows) db.insert(recipeRows, { ...row, parent_variant_id });
  if (rows.length > 0) setYield(db, parent_variant_id, yieldQty);
}

/** What is counted itself was made before anybody orders it, unless the business says otherwise. */
export const stockModeOf = ({ stock_mode, is_inventory_tracked }: ItemRow): StockMode =>
  stock_mode ?? (is_inventory_tracked ? 'from_stock' : 'made_to_order');

/**
 * Whoever begins or ends to count a dish leaves alone what a sale of it takes. What is only an ingredient is counted in
 * order to be made ahead.
 */
export const keptStockMode = (
  db: Db,
  item: ItemRow,
  { is_inventory_tracked: isCounted = item.is_inventory_tracked }: { is_inventory_tracked?: boolean },
): { stock_mode?: StockMode } =>
  isCounted !== item.is_inventory_tracked && item.is_sellable && hasRecipe(db, item)
    ? { stock_mode: stockModeOf(item) }
    : {};

const hasRecipe = (db: Db, { id: item_id }: ItemRow): boolean =>
  db
    .list(itemVariants, { item_id, archived_at: null })
    .some(({ id }) => db.first(recipeRows, { parent_variant_id: id }));

/** Nobody counts it: there are as many as its ingredients allow. */
export const isDerived = (db: Db, item: ItemRow): boolean =>
  stockModeOf(item) === 'made_to_order' && hasRecipe(db, item);

export const explodable = ({ rows }: Makings) =>
  rows.map(({ component_item_variant_id, quantity, yield_pct }) => ({
    component: component_item_variant_id,
    quantity,
    yield_pct: yield_pct ?? '',
  }));

/** Whether `sizeId` is made of `ingredientId`, at whatever depth, or is the same. */
export function isMadeOf(db: Db, sizeId: string, ingredientId: string): boolean {
  return (
    db.select(
      `WITH inside(id) AS (
         SELECT :size
         UNION SELECT component_item_variant_id FROM inside JOIN recipe_rows ON parent_variant_id = inside.id
       ) SELECT id FROM inside WHERE id = :ingredient`,
      { size: sizeId, ingredient: ingredientId },
    ).length > 0
  );
}

/** Some dish or option would lack something without it. */
export const isIngredient = (db: Db, itemId: string): boolean =>
  db
    .list(itemVariants, { item_id: itemId })
    .some(
      ({ id: component_item_variant_id }) =>
        db.first(recipeRows, { component_item_variant_id }) ??
        db.first(modifierRecipeRows, { component_item_variant_id }),
    );

export function removeRecipe(db: Db, parent_variant_id: string): void {
  for (const row of db.list(recipeRows, { parent_variant_id })) db.remove(recipeRows, row.id);
  for (const row of db.list(recipeYields, { parent_variant_id })) db.remove(recipeYields, row.id);
}
