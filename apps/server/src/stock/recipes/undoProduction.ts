import { UndoProduction } from '@meradin/wire/stock/recipes';
import { resource } from '../../core/resource.ts';
import { allowed } from '../allowed.ts';
import { stockMoves } from '../ledger.ts';
import { changeMove } from '../recost.ts';
import { productionRuns } from './productionRows.ts';

export const undoProductionRoutes = resource('production_undo', (route) => {
  route.post(
    '/v1/production-runs/:production_run_id/undo',
    { who: { asks: 'inventory.adjust' }, body: UndoProduction },
    (call) => {
      const { db, params, now, publish } = call;
      const { id, outlet_id, undone_at } = db.get(productionRuns, params.production_run_id);
      allowed(call, outlet_id);
      if (undone_at) return;
      // As if nothing had been made: what went in lies there again. Whoever has counted since has seen that.
      for (const move of db.list(stockMoves, { source_id: id })) {
        changeMove(db, move.id, { quantity: 0 });
        db.remove(stockMoves, move.id);
      }
      db.update(productionRuns, id, { undone_at: now });
      publish(outlet_id, { kind: 'stock_changed' });
    },
  );
});
