/*
 * Looks up sizes that can go into a recipe, for whoever is editing one. The search picks ids in
 * SQL by text, size, sellability and having a recipe, and loads the matches as ingredients;
 * componentOf then turns them into the answer with units, yield and, where the caller may see
 * them, costs.
 */
import { pickName } from '@meradin/domain/catalog/localizedName';
import { microsToMinor } from '@meradin/domain/costing/costAmount';
import { type RecipeComponent, RecipeComponentList, RecipeComponentQuery } from '@meradin/wire/stock/recipes';
import { resource } from '../../core/resource.ts';
import type { Db } from '../../core/store/store.ts';
import { findIngredient, type Ingredient, stockUnitOf, unitChoicesOf } from './ingredients.ts';
import { ingredientCost } from './itemRecipe.ts';
import { recipeOf } from './recipeRows.ts';

/** Nobody reads further; another letter finds it. */
const MOST = 50;

export const recipeComponentRoutes = resource('recipe_components', (route) => {
  route.get(
    '/v1/recipe-components',
    {
      who: { everybody: 'Cooks look up what there is.' },
      query: RecipeComponentQuery,
      answer: RecipeComponentList,
    },
    ({ db, query, can }) => {
      const cost_visible = can('report.sales.view');
      const found = search(db, query);
      // The search asks for one more than is shown: a 51st match is cut off here but tells that
      // there are more, without a second query to count them.
      return {
        components: found.slice(0, MOST).map((each) => componentOf(db, each, cost_visible)),
        truncated: found.length > MOST,
        cost_visible,
      };
    },
  );
});

/** What isn't sold by itself comes first: most recipes are made of that. */
function search(
  db: Db,
  { q = '', variant_id = '', sellable, has_recipe }: RecipeComponentQuery,
): Ingredient[] {
  // An empty parameter switches its filter off. For sellable and made, '1' asks for yes and other
  // text for no. The search text is lowered here and the columns in SQL, so both sides have to
  // stay in lower case to match; it is looked for in the SKU and in the name in all its languages.
  return db
    .select<{ id: string }>(
      `SELECT size.id FROM items CROSS JOIN item_variants AS size ON size.item_id = items.id
       WHERE items.archived_at IS NULL AND size.archived_at IS NULL
         AND items.kind IN ('good', 'menu_item', 'weight')
         AND (:size = '' OR size.id = :size)
         AND (:sellable = '' OR items.is_sellable = (:sellable = '1'))
         AND (:text = '' OR INSTR(LOWER(COALESCE(items.sku, '')), :text) > 0 OR EXISTS (
           SELECT 1 FROM json_each(items.name_localized) WHERE INSTR(LOWER(value), :text) > 0))
         AND (:made = '' OR EXISTS (SELECT 1 FROM recipe_rows WHERE parent_variant_id = size.id) = (:made = '1'))
       ORDER BY items.is_sellable, LOWER(items.name_localized ->> '$."id-ID"'), size.name_localized LIMIT :most`,
      {
        text: q.trim().toLowerCase(),
        size: variant_id,
        sellable: sellable ?? '',
        made: has_recipe ?? '',
        most: MOST + 1,
      },
    )
    .flatMap(({ id }) => findIngredient(db, id) ?? []);
}

/**
 * Tells two cases apart: who may not see costs gets no cost field at all, while an unknown cost is
 * a null unit_cost_minor without micros.
 */
function componentOf(db: Db, { size, item }: Ingredient, seesCosts: boolean): RecipeComponent {
  const { rows, yieldQty } = recipeOf(db, size.id);
  const cost = seesCosts ? ingredientCost(db, { size, item }) : undefined;
  return {
    variant_id: size.id,
    item_id: item.id,
    item_name: pickName(item, 'id-ID'),
    variant_label: pickName(size, 'id-ID') || undefined,
    item_is_sellable: item.is_sellable,
    item_is_inventory_tracked: item.is_inventory_tracked ?? false,
    sku: size.sku || item.sku || null,
    base_unit_label: stockUnitOf(item),
    unit_choices: unitChoicesOf(item),
    alt_units: item.alt_units ?? [],
    ...(cost && {
      unit_cost_minor: cost.source === 'none' ? null : microsToMinor(cost.unit_cost_micros),
      ...(cost.source !== 'none' && { unit_cost_micros: cost.unit_cost_micros }),
    }),
    recipe_rows: rows.length,
    recipe_yield_qty: yieldQty,
  };
}
