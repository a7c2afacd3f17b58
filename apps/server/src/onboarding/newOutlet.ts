import { outletFaults } from '@meradin/domain/outlet/outletFaults';
import { NewOutlet } from '@meradin/wire/onboarding/newOutlet';
import { Outlet } from '@meradin/wire/outlet/outlets';
import { users } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { copyOffers } from '../outlet/offerModules.ts';
import { outletOf, outlets } from '../outlet/outlets.ts';
import { customPaymentMethods, paymentMethods } from '../payment/paymentMethods.ts';

export const newOutletRoutes = resource('new_outlet', (route) => {
  route.post(
    '/v1/outlets',
    { who: { can: 'settings.outlet.vertical' }, tells: 'settings_changed', body: NewOutlet, answer: Outlet },
    ({ db, body }) => {
      const { source_outlet_id, user_ids = [], client_event_id: _, ...place } = body;
      const source = db.get(outlets, source_outlet_id);
      const fields = outletFaults(place, {});
      if (fields.length > 0) refuse(422, 'outlet_invalid', { fields });
      const { id: from, phone: _phone, address_line1: _address, ...sameAsThere } = source;
      // Its kitchen has no display yet: until one is connected, orders sent there would reach nobody.
      const kitchen = { uses_kds: false, kitchen_print_mode: undefined };
      const { id } = db.insert(outlets, { ...sameAsThere, ...kitchen, ...place, name: place.name.trim() });
      copyPayments(db, from, id);
      copyOffers(db, from, id);
      for (const user of db.list(users, { id: user_ids })) {
        // Whoever has none assigned works at all of them already.
        if (user.outlet_ids.length > 0) db.update(users, user.id, { outlet_ids: [...user.outlet_ids, id] });
      }
      return outletOf(db, db.get(outlets, id));
    },
  );
});

function copyPayments(db: Db, from: string, id: string): void {
  const chosen = db.find(paymentMethods, from);
  if (chosen) db.insert(paymentMethods, { ...chosen, id });
  for (const { id: _, ...method } of db.list(customPaymentMethods, { outlet_id: from })) {
    db.insert(customPaymentMethods, { ...method, outlet_id: id });
  }
}
