import { OUTLET_MODULES, type OutletModuleKey } from '@meradin/wire/outlet/outletModules';
import type { Outlet, Vertical } from '@meradin/wire/outlet/outlets';
import type { BusinessCall } from '../core/call.ts';
import { roundingWithType } from '../outlet/chooseType.ts';
import { dayEndWithType } from '../outlet/firstDayEnd.ts';
import { noteSetting } from '../outlet/noteSetting.ts';
import { offerModules } from '../outlet/offerModules.ts';
import { startingModules } from '../outlet/openBusiness.ts';
import { outlets, tellFollowers } from '../outlet/outlets.ts';
import { alsoTake } from '../payment/paymentMethods.ts';
import { hasBeen } from './formerTypes.ts';

/** Makes an outlet another kind of business: with the modules of that kind, and with its taxes to be chosen anew. */
export function becomeType(
  call: BusinessCall,
  before: Outlet,
  vertical: Vertical,
  business_type: string,
  change: Partial<Outlet> = {},
): Outlet {
  const { db, now } = call;
  const kept = (before.modules ?? []).filter((key) =>
    (OUTLET_MODULES[key as OutletModuleKey]?.verticals as readonly string[] | undefined)?.includes(vertical),
  );
  const changed = db.update(outlets, before.id, {
    vertical,
    business_type,
    type_setup_at: now,
    modules: [...new Set([...kept, ...startingModules({ vertical }).modules])],
    // Nobody has chosen a tax for the new kind yet.
    tax_confirmed_at: null,
    ...dayEndWithType(db, before, business_type),
    ...roundingWithType(db, before, business_type),
    ...change,
  });
  tellFollowers(call, before, changed);
  offerModules(db, changed, { isNew: true });
  // Neighbours pay at the end of the month. Whoever had a shop before may have turned it off.
  if (before.vertical === 'fnb' && !hasBeen(db, before.id, ['retail', 'service'])) {
    alsoTake(db, before.id, 'tab');
  }
  const after = db.get(outlets, before.id);
  noteSetting(call, 'business_type_changed', {
    before,
    after,
    fields: ['vertical', 'business_type'],
    outlet_id: before.id,
  });
  return after;
}
