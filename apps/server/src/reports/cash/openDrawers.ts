import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { OpenDrawer } from '@meradin/wire/reports/cashReports';
import { users } from '../../core/identity.ts';
import type { Db } from '../../core/store/store.ts';
import { openShiftAt } from '../../shift/shiftRows.ts';

/** Who stands at a drawer right now, the longest first. */
export const openDrawers = (db: Db, outlets: readonly Outlet[]): OpenDrawer[] =>
  outlets
    .flatMap(({ id: outlet_id, name }) => {
      const shift = openShiftAt(db, outlet_id);
      if (!shift) return [];
      const { id, opening_float, opened_at, cashier_user_id } = shift;
      const cashier_name = db.find(users, cashier_user_id)?.display_name ?? '';
      return { id, cashier_name, outlet_name: name, opening_float, opened_at };
    })
    .sort((a, b) => (a.opened_at < b.opened_at ? -1 : 1));
