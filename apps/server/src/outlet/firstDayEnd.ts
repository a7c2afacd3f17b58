import { isHiburanBusinessType } from '@meradin/domain/outlet/businessType';
import { proposedDayEnd } from '@meradin/domain/outlet/timeZone';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { orders } from '../bills/rows.ts';
import type { Db } from '../core/store/store.ts';
import type { Change } from '../core/store/table.ts';
import { typeSetupOf } from './typeSetups.ts';

/** When the day of such a place ends, as long as nobody has said when it is open. Halls say so with their prices. */
export function dayEndOfType(type: string | undefined): string | undefined {
  const { hours: [opens, closes] = ['', ''] } = (!isHiburanBusinessType(type) && typeSetupOf(type)) || {};
  return proposedDayEnd({ opens, closes });
}

/** It still has the day end of its type, or none: what somebody says about its hours counts instead. */
export const isDayEndGuessed = ({
  opens_at,
  closes_at,
  day_end_cutoff_time,
  business_type,
}: Outlet): boolean =>
  typeof (opens_at ?? closes_at) !== 'string' &&
  (!day_end_cutoff_time || day_end_cutoff_time === dayEndOfType(business_type));

/** What another type changes about the end of its day. What has been sold stays on the day that it has. */
export const dayEndWithType = (db: Db, outlet: Outlet, type: string): Change<Outlet> =>
  isDayEndGuessed(outlet) && !db.first(orders, { outlet_id: outlet.id })
    ? { day_end_cutoff_time: dayEndOfType(type) ?? null }
    : {};
