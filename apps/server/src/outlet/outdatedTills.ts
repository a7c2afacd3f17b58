import { isBelowMinimumVersion } from '@meradin/domain/device/versions';
import { devices } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { lastHeard } from '../core/tillsHeard.ts';

/** The first program that knows a preorder; earlier ones take it for an ordinary sale. */
const KNOWS_PREORDERS = '1.0.0';

/** Tills that nobody has heard since the server's start hold nothing up: they may lie in a drawer for ever. */
export function refuseTillsWithoutPreorders(db: Db, outlet_id: string): void {
  const tills = db.list(devices, { outlet_id, device_kind: 'cashier', removed_at: null });
  const behind = tills.flatMap(({ id }) => {
    const heard = lastHeard(db.tenantId!, id);
    const isBehind = heard && (!heard.version || isBelowMinimumVersion(heard.version, KNOWS_PREORDERS));
    return isBehind ? { device_id: id, device_name: '', app_version: heard.version ?? null } : [];
  });
  if (behind.length > 0) refuse(409, 'preorder_tills_outdated', { devices: behind });
}
