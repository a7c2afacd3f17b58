/*
 * Keeps which business and outlet a device's push token belongs to. A registration takes the
 * business from the signed-in caller, not from the body, checks the outlet against it and then
 * replaces the token's row.
 */
import { NewPushToken } from '@meradin/wire/device/pushTokens';
import { IdOf, Nullable, Time } from '@meradin/wire/fields';
import Type from 'typebox';
import { callerIn } from '../core/caller.ts';
import { resource } from '../core/resource.ts';
import { serverTable } from '../core/store/table.ts';
import { outlets } from '../outlet/outlets.ts';

/** The id is the token: a device that moves to another business must hear nothing more from the old one. */
export const pushTokens = serverTable(
  'push_tokens',
  Type.Object({
    id: Type.String(),
    business_id: IdOf('tenants'),
    outlet_id: Nullable(IdOf('outlets')),
    platform: Type.String(),
    registered_at: Time,
  }),
);

export const pushTokenRoutes = resource('push_tokens', (route) => {
  route.person.post(
    '/v1/devices/push-token',
    { who: { signedIn: 'Tills and displays hear what concerns their business.' }, body: NewPushToken },
    ({ store, person, body, now }) => {
      const { tenantId } = callerIn(store, person);
      const { expo_push_token: id, platform, outlet_id = null } = body;
      // Called only because it throws when this business has no such outlet; that must happen
      // before the old row is removed.
      if (outlet_id) store.business(tenantId).get(outlets, outlet_id);
      // Removes the row whichever business it belongs to, which frees the id for the insert.
      store.server.remove(pushTokens, id);
      store.server.insert(pushTokens, { id, business_id: tenantId, outlet_id, platform, registered_at: now });
    },
  );
});
