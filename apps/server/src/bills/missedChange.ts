import type { Outlet } from '@meradin/wire/outlet/outlets';
import { auditEvents } from '../core/audit.ts';
import { tenants } from '../core/identity.ts';
import type { Db } from '../core/store/store.ts';
import type { RowOf } from '../core/store/table.ts';
import { outlets } from '../outlet/outlets.ts';

/** More changes than that aren't made while a till has no connection. */
const MOST = 10;

/** Whose rules say what is charged. */
export interface Charging {
  outlet: Outlet;
  tenant: RowOf<typeof tenants>;
}

/**
 * The change of taxes that a till didn't know of when it sold: by what was charged before it, the bill is right. `findRight`
 * works that out, and answers nothing where it isn't.
 */
export function missedTaxChange<Found>(
  db: Db,
  outletId: string,
  findRight: (before: Charging) => Found | undefined,
): { id: string; found: Found } | undefined {
  const changes = db.where(
    auditEvents,
    `event_type = 'taxes_changed' AND (outlet_id = :outlet OR outlet_id IS NULL)
      ORDER BY occurred_at DESC LIMIT ${MOST}`,
    { outlet: outletId },
  );
  let outlet = db.get(outlets, outletId);
  let tenant = db.get(tenants, db.tenantId!);
  for (const { id, outlet_id, details } of changes) {
    // Those of the whole business name no outlet.
    if (outlet_id) outlet = { ...outlet, ...(details['before'] as Partial<Outlet>) };
    else tenant = { ...tenant, ...(details['before'] as Partial<typeof tenant>) };
    const found = findRight({ outlet, tenant });
    if (found) return { id, found };
  }
  return undefined;
}
