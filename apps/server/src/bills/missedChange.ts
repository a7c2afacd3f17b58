import type { Outlet } from '@meradin/wire/outlet/outlets';
import { auditEvents } from '../core/audit.ts';
import type { Db } from '../core/store/store.ts';
import { outlets } from '../outlet/outlets.ts';

/** More changes than that aren't made while a till has no connection. */
const MOST = 10;

/**
 * The change of the outlet's taxes that a till didn't know of when it sold: by what was charged before it, the bill is
 * right. `isRight` works that out.
 */
export function missedTaxChange(
  db: Db,
  outletId: string,
  isRight: (before: Outlet) => boolean,
): string | undefined {
  const changes = db.list(
    auditEvents,
    { event_type: 'taxes_changed', outlet_id: outletId },
    { order: 'occurred_at' },
  );
  let outlet = db.get(outlets, outletId);
  for (const { id, details } of changes.reverse().slice(0, MOST)) {
    outlet = { ...outlet, ...(details['before'] as Partial<Outlet>) };
    if (isRight(outlet)) return id;
  }
  return undefined;
}
