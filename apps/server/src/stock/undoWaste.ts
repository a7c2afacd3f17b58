import { UndoWaste } from '@meradin/wire/stock/inventory';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { allowed } from './allowed.ts';
import { stockMoves } from './ledger.ts';
import { changeMove } from './recost.ts';
import { stockMovements } from './stockMovements.ts';

export const undoWasteRoutes = resource('waste_undo', (route) => {
  route.post(
    '/v1/inventory/waste/:waste_id/undo',
    { who: { asks: 'inventory.adjust' }, body: UndoWaste },
    (call) => {
      const { db, params, publish } = call;
      const { id, outlet_id, movement_type } = db.get(stockMovements, params.waste_id);
      allowed(call, outlet_id);
      if (movement_type !== 'waste') refuse(404, 'not_found');
      for (const move of db.list(stockMoves, { source_id: id, kind: 'waste' })) {
        changeMove(db, move.id, { quantity: 0 });
        db.remove(stockMoves, move.id);
      }
      publish(outlet_id, { kind: 'stock_changed' });
    },
  );
});
