import { businessTypeFits, isHiburanBusinessType } from '@meradin/domain/outlet/businessType';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { auditEvents } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import type { Change } from '../core/store/table.ts';
import { alsoTake, paymentMethodsOf } from '../payment/paymentMethods.ts';
import { dayEndWithType } from './firstDayEnd.ts';
import { noteSetting } from './noteSetting.ts';
import { offerModules } from './offerModules.ts';
import { outlets, tellFollowers } from './outlets.ts';
import { neighboursEatAt } from './typeSetups.ts';

/** Where most goods are weighed. */
const WEIGHS = ['buah_sayur', 'daging_ikan', 'bahan_kue'];

/** Quarters of an hour and goods by the gram cost sums that no drawer has the coins for. */
export function roundingOfType(type: string | undefined): Pick<Outlet, 'rounding_strategy'> {
  if (isHiburanBusinessType(type)) return { rounding_strategy: 'nearest_500' };
  return type && WEIGHS.includes(type) ? { rounding_strategy: 'nearest_100' } : {};
}

/** What another type changes about rounding, as long as nobody has said anything; "none" is a choice, too. */
export function roundingWithType(
  db: Db,
  { rounding_strategy, business_type }: Outlet,
  type: string,
): Change<Outlet> {
  const begins = roundingOfType(type);
  if (!rounding_strategy) return begins;
  // Whoever pressed a wrong type goes back.
  const isOfType = rounding_strategy === roundingOfType(business_type).rounding_strategy;
  return isOfType && !isRoundingSaid(db) ? { rounding_strategy: null, ...begins } : {};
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
  const isTabSaid = paymentMethodsOf(db, outlet.id).some(({ method }) => method === 'tab');
  if (neighboursEatAt(business_type) && !isTabSaid) alsoTake(db, outlet.id, 'tab');
  const after = db.get(outlets, outlet.id);
  noteSetting(call, 'business_type_changed', {
    before: outlet,
    after,
    fields: ['business_type'],
    outlet_id: outlet.id,
  });
  return after;
}
