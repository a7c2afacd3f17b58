import { bookingOn } from '@meradin/domain/outlet/serviceFeatures';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { OpenCall } from '../core/call.ts';
import type { OpenCallers } from '../core/callers.ts';
import { publishIn } from '../core/publishIn.ts';
import type { Db, Store } from '../core/store/store.ts';
import { outlets } from '../outlet/outlets.ts';

export const anyGuest: OpenCallers = { anyone: 'Guests order from home, and have no sign-in.' };

/** Of one address, which whole neighbourhoods may share. Each request works out the menu. */
const REQUESTS = { burst: 240, burstSeconds: 30 };
/** At one outlet: others aren't full with it. */
const ORDERS = { burst: 20, burstSeconds: 600 };

export interface Shop {
  db: Db;
  outlet: Outlet;
}

type Visit = OpenCall & { params: { outlet_id: string } };

/** The outlet whose page somebody has opened, if there is one. */
export async function shopOf({ store, params, address, countAttempt }: Visit): Promise<Shop | undefined> {
  countAttempt(`web guests ${address}`, REQUESTS);
  return find(store, params.outlet_id);
}

/** The same for somebody who wants something there. */
export async function shopForWish(call: Visit): Promise<Shop | undefined> {
  const shop = await shopOf(call);
  call.countAttempt(`web orders ${shop?.outlet.id} ${call.address}`, ORDERS);
  return shop;
}

function find(store: Store, id: string): Shop | undefined {
  const [tenantId] = store.locate(outlets, { id });
  const db = tenantId === undefined ? undefined : store.business(tenantId);
  const outlet = db?.find(outlets, id);
  return db && outlet && !outlet.archived_at && (outlet.vertical === 'fnb' || bookingOn(outlet))
    ? { db, outlet }
    : undefined;
}

/** Tells those of one address from others, and nobody which it was. */
export const addressHash = ({ hasher, address }: OpenCall): string => hasher.findable(`web guest ${address}`);

/** The tills of the outlet ring. */
export const ringTills = (call: OpenCall, { db, outlet }: Shop): void =>
  publishIn(call, db)(outlet.id, { kind: 'site_requests_changed' });
