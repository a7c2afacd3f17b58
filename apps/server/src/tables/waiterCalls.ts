import { CallWaiter, WaiterCalled } from '@meradin/wire/tables/waiterCalls';
import { resource } from '../core/resource.ts';
import { floorTables } from './tables.ts';

const PAUSE_S = 15;
/** Somebody, the bill, and each once more. */
const CALLS = { burst: 4, burstSeconds: 30 };

/** Every till of the outlet rings when guests who hold one of them call. */
export const waiterCallRoutes = resource('waiter_calls', (route) => {
  route.post(
    '/v1/tables/:table_id/call-waiter',
    {
      who: { everybody: 'Guests call from a till that somebody has signed in to.' },
      body: CallWaiter,
      answer: WaiterCalled,
      prepare: async ({ db, params, countAttempt }) => {
        const table = db.get(floorTables, params.table_id);
        countAttempt(`calls from ${table.id}`, CALLS);
        return table;
      },
    },
    ({ ready: { id: table_id, code, outlet_id }, body, events, tenantId, now }) => {
      const event = {
        kind: 'waiter_call',
        table_id,
        table_code: code,
        reason: body.reason,
        at: now,
      } as const;
      // Nothing is written, so nothing has to be safe first, and the guests learn whether anybody has heard them.
      const notified_devices = events.tell({
        tenantId,
        outletId: outlet_id,
        event,
        clientId: body.client_id,
      });
      return { notified_devices, retry_after_s: PAUSE_S };
    },
  );
});
