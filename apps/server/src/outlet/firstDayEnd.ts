import { isHiburanBusinessType } from '@meradin/domain/outlet/businessType';
import { proposedDayEnd } from '@meradin/domain/outlet/timeZone';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { orders } from '../bills/rows.ts';
import { auditEvents } from '../core/audit.ts';
import type { Db } from '../core/store/store.ts';
import type { Change } from '../core/store/table.ts';
import { typeSetupOf } from './typeSetups.ts';

/** When the day of such a place ends, as long as nobody has said when it is open. Halls say so with their prices. */
export function dayEndOfType(type: string | undefined): string | undefined {
  const { hours: [opens, closes] = ['', ''] } = (!isHiburanBusinessType(type) && typeSetupOf(type)) || {};
  return proposedDayEnd({ opens, closes });
}

/** Somebody has said when its day ends, be it the very hour of its type. */
const isDayEndSaid = (db: Db, { id: outlet }: Outlet): boolean =>
  db.where(
    auditEvents,
    `event_type = 'hours_changed' AND outlet_id = :outlet
      AND details ->> '$.after.day_end_cutoff_time' IS NOT NULL LIMIT 1`,
    { outlet },
  ).length > 0;

/** It still has the day end of its type, or none: what somebody says about its hours counts instead. */
export function isDayEndGuessed(db: Db, outlet: Outlet): boolean {
  const { opens_at, closes_at, day_end_cutoff_time, business_type } = outlet;
  if (typeof (opens_at ?? closes_at) === 'string') return false;
  return (
    !day_end_cutoff_time || (day_end_cutoff_time === dayEndOfType(business_type) && !isDayEndSaid(db, outlet))
  );
}

/** What another type changes about the end of its day. What has been sold stays on the day that it has. */
export const dayEndWithType = (db: Db, outlet: Outlet, type: string): Change<Outlet> =>
  isDayEndGuessed(db, outlet) && !db.first(orders, { outlet_id: outlet.id })
    ? { day_end_cutoff_time: dayEndOfType(type) ?? null }
    : {};
