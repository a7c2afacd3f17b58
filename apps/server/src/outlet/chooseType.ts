import { businessTypeFits, isHiburanBusinessType } from '@meradin/domain/outlet/businessType';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { auditEvents } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import type { Change } from '../core/store/table.ts';
import { dayEndWithType } from './firstDayEnd.ts';
import { noteSetting } from './noteSetting.ts';
import { offerModules } from './offerModules.ts';
import { outlets, tellFollowers } from './outlets.ts';

/** Quarters of an hour cost sums that no drawer has the coins for. */
export const roundingOfType = (type: string | undefined): Pick<Outlet, 'rounding_strategy'> =>
  isHiburanBusinessType(type) ? { rounding_strategy: 'nearest_500' } : {};

/** What another type changes about rounding, as long as nobody has said anything; "none" is a choice, too. */
export function roundingWithType(
  db: Db,
  { rounding_strategy, business_type }: Outlet,
  type: string,
): Change<Outlet> {
  if (!rounding_strategy) return roundingOfType(type);
  // Whoever pressed a hall by mistake goes back.
  const isLeft = isHiburanBusinessType(business_type) && !isHiburanBusinessType(type);
  return isLeft && !isRoundingSaid(db) ? { rounding_strategy: null } : {};
}

/** At any outlet: later ones begin as the first. */
const isRoundingSaid = (db: Db): boolean =>
  db.where(
    auditEvents,
    `event_type = 'taxes_changed' AND details ->> '$.after.rounding_strategy' IS NOT NULL LIMIT 1`,
  ).length > 0;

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
  const rounding = roundingWithType(db, outlet, business_type);
  const type = { business_type, type_setup_at: now };
  const chosen = db.update(outlets, outlet.id, { ...type, ...dayEnd, ...rounding });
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
