import { type Claims, isExpired, readBearer, type SignedClaims } from './bearer.ts';
import { type DeviceRow, devices, tillSignIns } from './identity.ts';
import { refuse } from './refusal.ts';
import type { Db, Store } from './store/store.ts';
import { type Table, tableNamed } from './store/table.ts';

type DeviceClaims = Extract<SignedClaims, { kind: 'device' }>;

/** What a device's own bearer says: enough to know it again when the data file doesn't. */
export const deviceClaims = (device: DeviceRow, tenant: string): Claims => ({
  kind: 'device',
  sub: device.id,
  tenant,
  outlet: device.outlet_id,
  is: device.device_kind,
  ...(device.install_id && { install: device.install_id }),
});

/** The device that calls with its own bearer; refuses one that was taken off the list. */
export function ownDevice(store: Store, claims: DeviceClaims): DeviceRow {
  const device = findDevice(store.business(claims.tenant), claims);
  return !device || device.removed_at ? refuse(403, 'device_revoked') : device;
}

/** The till that a request comes from, by the bearer at the end of what it reports of itself. */
export function reportingTill(
  store: Store,
  key: Buffer,
  report = '',
): { db: Db; till: DeviceRow } | undefined {
  const claims = readBearer(key, report.split(' ')[2] ?? '');
  if (claims?.kind !== 'device' || isExpired(claims)) return undefined;
  const db = store.business(claims.tenant);
  const till = findDevice(db, { is: 'cashier', ...claims });
  return till && { db, till };
}

/**
 * Whoever was paired after a copy of the data was made has no row once it is restored. The bearer, which only this
 * server can have signed, brings it back under its old id, and with it what the device has sold. Who was taken off
 * the list keeps the row, and stays out.
 */
function findDevice(db: Db, { sub, outlet, is, install, iat }: DeviceClaims): DeviceRow | undefined {
  const known = db.find(devices, sub);
  // Bearers of earlier versions don't say what they belong to.
  if (known || !is || !db.find(tableNamed('outlets') as Table<{ id: string }, 'business'>, outlet))
    return known;
  return db.insert(devices, {
    id: sub,
    outlet_id: outlet,
    device_kind: is,
    install_id: install,
    paired_at: new Date(iat * 1000).toISOString(),
    last_processed_seq: 0,
  });
}

/** An account that is signed in at a till is shut out with it, whoever had paired that. */
export function noteSignIn(db: Db, till: DeviceRow, session: string): void {
  const id = `${till.id} ${session}`;
  if (!db.find(tillSignIns, id)) {
    db.insert(tillSignIns, { id, device_id: till.id, session, is_barred: false });
  }
}
