import type { UnsyncedTill } from '@meradin/wire/stock/inventory';
import { devices } from '../core/identity.ts';
import type { Db } from '../core/store/store.ts';
import { lastHeard, listeningSince } from '../core/tillsHeard.ts';
import { namesIn } from '../shift/namesIn.ts';
import { openShiftAt, shiftDevices } from '../shift/shiftRows.ts';

/** Tills ask for something at least once a minute. */
const SILENT_MS = 150_000;

/** Tills of the running shift whose sales may not be here yet: whoever counts meanwhile wants to know. */
export function unsyncedTills(db: Db, outlet_id: string, now: string): UnsyncedTill[] {
  const shift = openShiftAt(db, outlet_id);
  if (!shift) return [];
  const nameOf = namesIn(db);
  const nowMs = Date.parse(now);
  const joined = new Set(db.list(shiftDevices, { shift_id: shift.id }).map(({ device_id }) => device_id));
  return [...joined].flatMap((device_id): UnsyncedTill[] => {
    const device = db.find(devices, device_id);
    if (!device || device.removed_at) return [];
    const known = lastHeard(db.tenantId!, device_id);
    const isSilent = nowMs - (known?.at ?? listeningSince()) > SILENT_MS;
    const unsent = known?.unsent ?? 0;
    if (!isSilent && unsent === 0) return [];
    const seen = known ? new Date(known.at).toISOString() : device.last_seen_at;
    return [
      {
        device_id,
        unsent,
        silent_since: isSilent ? (seen ?? null) : null,
        name: shift.device_id === device_id ? nameOf(shift.cashier_user_id) : '',
      },
    ];
  });
}
