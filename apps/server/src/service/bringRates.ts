import type { Db } from '../core/store/store.ts';
import { commissionRates } from './commissionRows.ts';

interface Server {
  id: string;
  outlet_id: string;
}

/** What was agreed with somebody holds where they serve from now on. What everybody gets there is that outlet's own. */
export function bringRates(db: Db, from: Server, to: Server): void {
  const known = db.list(commissionRates, { outlet_id: to.outlet_id });
  const first = Math.max(0, ...known.map(({ seq }) => seq)) + 1;
  const own = db.list(commissionRates, { outlet_id: from.outlet_id, staff_id: from.id }, { order: 'seq' });
  for (const [at, { id: _id, ...rate }] of own.entries()) {
    db.insert(commissionRates, { ...rate, staff_id: to.id, outlet_id: to.outlet_id, seq: first + at });
  }
}
