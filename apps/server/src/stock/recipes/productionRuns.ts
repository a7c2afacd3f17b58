/*
 * Records batches that are made ahead and lists an outlet's latest ones. A new run takes the
 * recipe apart into draws, prices them by the outlet's shelf, stores the run, and then books the
 * ingredients out and the product in under the run's id. All prices are read before the first move
 * is booked. Costs reach the answer only for callers who may see the sales report.
 */
import { explodeLine } from '@meradin/domain/costing/explodeLine';
import { costLine } from '@meradin/domain/costing/lineCost';
import { readQuantityAboveZero } from '@meradin/domain/costing/quantityText';
import {
  NewProductionRun,
  ProductionRun,
  ProductionRunList,
  ProductionRunQuery,
} from '@meradin/wire/stock/recipes';
import { refuse } from '../../core/refusal.ts';
import { resource } from '../../core/resource.ts';
import type { Db } from '../../core/store/store.ts';
import type { RowOf } from '../../core/store/table.ts';
import { outlets } from '../../outlet/outlets.ts';
import { allowed } from '../allowed.ts';
import { bookMove, levelOf } from '../ledger.ts';
import { costNow } from '../unitCosts.ts';
import { findIngredient, ingredientName, reckoned, stockUnitOf } from './ingredients.ts';
import { productionRuns } from './productionRows.ts';
import { explodable, recipeOf } from './recipeRows.ts';
import { takenApart } from './takenApart.ts';

const SHOWN = 50;

export const productionRunRoutes = resource('production_runs', (route) => {
  route.get(
    '/v1/production-runs',
    {
      who: { everybody: 'Cooks see what is ready.' },
      query: ProductionRunQuery,
      answer: ProductionRunList,
    },
    ({ db, query, can }) => {
      const { id: outlet_id } = db.get(outlets, query.outlet_id);
      const runs = db.list(
        productionRuns,
        { outlet_id, undone_at: null },
        { order: '-made_at', limit: SHOWN },
      );
      // A run whose size can no longer be found yields an empty list and so drops out.
      return { runs: runs.flatMap((run) => viewOf(db, run, can('report.sales.view'))) };
    },
  );

  route.post(
    '/v1/production-runs',
    { who: { asks: 'inventory.adjust' }, body: NewProductionRun, answer: ProductionRun },
    (call) => {
      const { db, body, user, now: at, publish, can } = call;
      const { client_event_id: _, ...made } = body;
      const { outlet_id, item_variant_id } = made;
      const approver_user_id = allowed(call, outlet_id);
      const found = findIngredient(db, item_variant_id) ?? refuse(404, 'not_found');
      const recipe = recipeOf(db, item_variant_id);
      if (recipe.rows.length === 0) refuse(422, 'production_without_recipe');
      const quantity = reckoned(() => readQuantityAboveZero(made.quantity));
      // Takes the batch yield into account: 5 pieces of a recipe that makes 2 from 200 g of flour
      // draw 200 × 5 / 2 = 500 g.
      const draws = reckoned(() =>
        takenApart(
          db,
          explodeLine(explodable(recipe), [], made.quantity, recipe.yieldQty, found.item.kind === 'weight'),
        ),
      );
      const parts = draws.map(({ component, quantity }) => {
        const shelf = { outlet_id, item_variant_id: component };
        return { shelf, quantity, cost: costNow(db, shelf, levelOf(db, shelf)) };
      });
      // A draw without a known price counts as 0 here, so the total may be too low; the status
      // 'partial' below says so.
      const total_micros = reckoned(
        () =>
          costLine(
            parts.map(({ quantity, cost }) => ({
              quantity,
              unit_cost_micros: cost.unit_cost_micros ?? 0,
              tracked: true,
            })),
          ).tracked_micros,
      );
      // The quantity is a fraction, so dividing by it means multiplying by den and dividing by
      // num: 2.5 pieces as 5/2 give total × 2 / 5. Rounded to whole micros.
      const unit_cost_micros = Math.round((total_micros * Number(quantity.den)) / Number(quantity.num));
      const run = db.insert(productionRuns, {
        ...made,
        total_micros,
        unit_cost_micros,
        user_id: user.id,
        approver_user_id,
        made_at: at,
        status: parts.every(({ cost }) => cost.unit_cost_micros !== null) ? 'costed' : 'partial',
      });
      const source_id = run.id;
      // Also below zero: what was made was made of something.
      for (const { shelf, quantity, cost } of parts) {
        bookMove(db, {
          ...shelf,
          ...cost,
          at,
          source_id,
          kind: 'production_out',
          quantity: -Number(quantity),
        });
      }
      // A unit cost of 0 is booked as null with the source 'none', so that a batch of unpriced
      // ingredients isn't taken for one that costs nothing.
      bookMove(db, {
        outlet_id,
        item_variant_id,
        at,
        source_id,
        kind: 'produced_in',
        quantity: Number(made.quantity),
        unit_cost_micros: unit_cost_micros || null,
        cost_source: unit_cost_micros ? 'wac' : 'none',
      });
      publish(outlet_id, { kind: 'stock_changed' });
      // There is an entry, since the same ingredient was found above before anything was written.
      return viewOf(db, run, can('report.sales.view'))[0]!;
    },
  );
});

/**
 * Gives a list of one or none, which lets the listing flatten it. Without the right to see costs
 * the two cost fields are absent rather than null.
 */
function viewOf(db: Db, run: RowOf<typeof productionRuns>, seesCosts: boolean): ProductionRun[] {
  const found = findIngredient(db, run.item_variant_id);
  if (!found) return [];
  const { id, item_variant_id, quantity, status, note, unit_cost_micros, total_micros, made_at } = run;
  return [
    {
      id,
      item_variant_id,
      quantity,
      status,
      note,
      created_at: made_at,
      item_id: found.item.id,
      item_name: ingredientName(found),
      unit_label: stockUnitOf(found.item),
      ...(seesCosts && { unit_cost_micros, total_micros }),
    },
  ];
}
