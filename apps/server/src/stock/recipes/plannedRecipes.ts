/*
 * Keeps a changed recipe waiting for a size until its time comes. Planning copies the size's
 * present recipe under the plan's own id, where it can be edited while sales go on by the old one.
 * The timed job later puts that copy in the size's place. Applied or cancelled, a plan ends in
 * settle, which throws its copied rows away, so whatever is still needed of them has to be taken
 * first.
 */
import { PlannedRecipe, PlanRecipe } from '@meradin/wire/stock/plannedRecipes';
import { changeItem, items, itemVariants } from '../../catalog/itemRows.ts';
import { menuRoutes } from '../../catalog/menuRoutes.ts';
import type { Callers } from '../../core/callers.ts';
import { refuse } from '../../core/refusal.ts';
import type { Db } from '../../core/store/store.ts';
import type { RowOf } from '../../core/store/table.ts';
import type { TimedJob } from '../../core/timer.ts';
import { copyRecipe, isMadeOf, plannedRecipes, recipeOf, removeRecipe } from './recipeRows.ts';

type Plan = RowOf<typeof plannedRecipes>;

const who: Callers = { can: 'menu.recipe.edit' };

export const plannedRecipeRoutes = menuRoutes('planned_recipes', (route) => {
  route.post(
    '/v1/items/:item_id/recipe/plan',
    { who, body: PlanRecipe, answer: PlannedRecipe },
    ({ db, body, params, user, now }) => {
      const { id: item_id } = db.get(items, params.item_id);
      const { id: item_variant_id, ...size } = db.get(itemVariants, body.parent_variant_id);
      if (size.item_id !== item_id) refuse(404, 'not_found');
      // UTC text of one shape, because here and in the timed job times are compared as strings.
      const valid_from = new Date(body.valid_from).toISOString();
      if (valid_from <= now) refuse(422, 'planned_price_past');
      const known = planOf(db, item_variant_id);
      // A second plan for the size moves the time and leaves what was already edited under the
      // first.
      if (known) return db.update(plannedRecipes, known.id, { valid_from });
      const plan = db.insert(plannedRecipes, {
        item_id,
        item_variant_id,
        valid_from,
        status: 'pending',
        planned_by_user_id: user.id,
      });
      copyRecipe(db, item_variant_id, plan.id);
      return plan;
    },
  );

  route.delete('/v1/planned-recipes/:planned_recipe_id', { who }, ({ db, params }) => {
    const plan = db.get(plannedRecipes, params.planned_recipe_id);
    if (plan.status === 'pending') settle(db, plan, 'cancelled');
  });
});

export const planOf = (db: Db, item_variant_id: string): Plan | undefined =>
  db.first(plannedRecipes, { item_variant_id, status: 'pending' });

function settle(db: Db, { id }: Plan, status: Plan['status']): void {
  removeRecipe(db, id);
  db.update(plannedRecipes, id, { status });
}

/** Recipes whose time has come. One that would go into itself by now stays away: nobody could reckon with it. */
export const applyPlannedRecipes: TimedJob = {
  name: 'apply planned recipes',
  run({ db, now, publish }) {
    const due = db
      .list(plannedRecipes, { status: 'pending' }, { order: 'valid_from' })
      .filter(({ valid_from }) => valid_from <= now);
    for (const plan of due) {
      const { item_id, item_variant_id: size } = plan;
      // Other recipes may have changed since: if a syrup in the plan has come to contain this
      // size, applying it would close a circle.
      const isSound =
        db.find(itemVariants, size) !== undefined &&
        recipeOf(db, plan.id).rows.every((row) => !isMadeOf(db, row.component_item_variant_id, size));
      if (isSound) {
        // The old recipe is read while its rows exist, and they go before the copy, which only
        // inserts and would clash with the unique pair of parent and component.
        db.update(plannedRecipes, plan.id, { before: recipeOf(db, size) });
        removeRecipe(db, size);
        copyRecipe(db, plan.id, size);
        changeItem(db, item_id);
      }
      settle(db, plan, isSound ? 'applied' : 'cancelled');
    }
    if (due.length === 0) return;
    publish(null, { kind: 'catalog_changed' });
    publish(null, { kind: 'stock_changed' });
  },
};
