import type { CapabilityKey } from '@meradin/domain/access/matrix';
import type { BusinessCall } from '../call.ts';
import { refuse } from '../refusal.ts';
import type { Route } from '../resource.ts';
import { canIn } from '../rights.ts';
import type { Store } from '../store/store.ts';
import type { Asking } from './aside.ts';

/** Whoever only reads can neither tell nor send anything. */
type ReadingCall = Pick<BusinessCall, 'db' | 'tenantId' | 'caller' | 'user' | 'now' | 'can'>;

/** Runs the handler of such a route; `asked` gets the rights that it has looked at. */
export function readWith(
  { handle }: Pick<Route, 'handle'>,
  store: Store,
  { caller, now, params, query }: Asking,
  asked: Set<CapabilityKey>,
): unknown {
  const { tenantId, user } = caller;
  const db = store.business(tenantId);
  const call: ReadingCall = {
    db,
    tenantId,
    caller,
    now,
    can: canIn(db, user, asked),
    get user() {
      return user ?? refuse(403, 'person_required');
    },
  };
  return (handle as (call: ReadingCall) => unknown)(Object.assign(call, { params, query }));
}
