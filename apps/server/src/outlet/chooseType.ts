import { businessTypeFits } from '@meradin/domain/outlet/businessType';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { dayEndWithType } from './firstDayEnd.ts';
import { noteSetting } from './noteSetting.ts';
import { offerModules } from './offerModules.ts';
import { outlets, tellFollowers } from './outlets.ts';

/**
 * Says what an outlet is and switches on what such places need. `resume`: only what it was never offered, since its
 * owner has had a look at the rest.
 */
export function chooseType(
  call: BusinessCall,
  outlet: Outlet,
  business_type: string,
  { resume = false } = {},
): Outlet {
  const { db, now } = call;
  if (!businessTypeFits(business_type, outlet.vertical)) refuse(422, 'vertical_mismatch');
  const dayEnd = dayEndWithType(db, outlet, business_type);
  const chosen = db.update(outlets, outlet.id, { business_type, type_setup_at: now, ...dayEnd });
  tellFollowers(call, outlet, chosen);
  offerModules(db, chosen, { isNew: !resume });
  const after = db.get(outlets, outlet.id);
  noteSetting(call, 'business_type_changed', {
    before: outlet,
    after,
    fields: ['business_type'],
    outlet_id: outlet.id,
  });
  return after;
}
