import { Id } from '@meradin/wire/fields';
import { OUTLET_MODULES, type OutletModuleKey } from '@meradin/wire/outlet/outletModules';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import Type from 'typebox';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';
import type { TimedJob } from '../core/timer.ts';
import { beginTitipan } from '../titipan/firstSettings.ts';
import { outlets } from './outlets.ts';
import { typeSetupOf } from './typeSetups.ts';

/** Which modules an outlet has been offered so far. What its owner switched off since then stays off. */
export const offeredModules = table(
  'offered_modules',
  Type.Object({ id: Id, modules: Type.Array(Type.String()) }),
);

/** Outlets without a record are older than this list, and their owners have had these to choose from. */
const OFFERED_BEFORE: readonly OutletModuleKey[] = ['jual_melebihi_stok', 'mode_meja', 'buku_menu'];

/**
 * Switches on what the outlet's type recommends, what can be used by now and what it was never offered. `isNew`: its owner
 * has just said what it is, so it was offered nothing yet.
 */
export function offerModules(db: Db, outlet: Outlet, { isNew = false } = {}): OutletModuleKey[] {
  const record = db.find(offeredModules, outlet.id);
  const before: readonly string[] = isNew ? [] : (record?.modules ?? OFFERED_BEFORE);
  const offered = (typeSetupOf(outlet.business_type)?.recommended ?? []).filter((key) => {
    const { released, verticals }: (typeof OUTLET_MODULES)[OutletModuleKey] & { released?: true } =
      OUTLET_MODULES[key];
    return released && (verticals as readonly string[]).includes(outlet.vertical) && !before.includes(key);
  });
  if (offered.length === 0 && !isNew) return [];
  const modules = [...before, ...offered];
  db.put(offeredModules, { id: outlet.id, modules });
  if (isNew || offered.includes('titipan')) beginTitipan(db, outlet, { isNew });
  const own = outlet.modules ?? [];
  const missing = offered.filter((key) => !own.includes(key));
  if (missing.length > 0) db.update(outlets, outlet.id, { modules: [...own, ...missing] });
  return offered;
}

/** After an update that releases another one. */
export const offerNewModules: TimedJob = {
  name: 'offer new modules',
  run({ db, publish }) {
    for (const outlet of db.list(outlets, { archived_at: null })) {
      if (offerModules(db, outlet).length > 0) publish(outlet.id, { kind: 'settings_changed' });
    }
  },
};
