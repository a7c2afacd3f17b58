import { type DeviceRow, devices } from '../core/identity.ts';
import type { Db } from '../core/store/store.ts';

/** Who has signed in there, if nobody else ever did. */
export const usedAloneBy = ({ people }: DeviceRow): string | undefined =>
  people?.length === 1 ? people[0] : undefined;

const isOnePhone = (device: DeviceRow): boolean =>
  device.form_factor === 'phone' && usedAloneBy(device) !== undefined;

/** Most likely somebody's own phone: the outlet has a till without it. */
export const isOwnPhone = (db: Db, device: DeviceRow): boolean =>
  isOnePhone(device) &&
  db
    .list(devices, { outlet_id: device.outlet_id, device_kind: 'cashier', removed_at: null })
    .some((other) => !isOnePhone(other) || usedAloneBy(other) !== usedAloneBy(device));
