import { isEmail } from '@meradin/domain/contact/isEmail';
import {
  Customer,
  CustomerChange,
  CustomerList,
  CustomerQuery,
  CustomerRecord,
  ListedCustomer,
  NewCustomer,
} from '@meradin/wire/customers/customers';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { phoneOf } from '../session/phone.ts';
import { findCustomers, listed, summaryOf } from './findCustomers.ts';
import { followNumber } from './followNumber.ts';
import { pointLevel } from './pointLevels.ts';
import { customers } from './rows.ts';

const tells = 'customers_changed';

export const customerRoutes = resource('customers', (route) => {
  route.get(
    '/v1/customers',
    { who: { can: 'sales.order.create' }, query: CustomerQuery, answer: CustomerList },
    ({ db, query }) => ({ customers: findCustomers(db, query) }),
  );

  route.get(
    '/v1/customers/:customer_id',
    { who: { can: 'sales.order.create' }, answer: CustomerRecord },
    ({ db, params }) => {
      const { id } = db.get(customers, params.customer_id);
      const summary = summaryOf(db, id);
      return {
        ...listed(db, [id])[0]!,
        summary,
        loyaltyTier: pointLevel(db, () => summary.lifetime_net_spend_minor),
      };
    },
  );

  route.patch(
    '/v1/customers/:customer_id',
    { who: { can: 'sales.order.create' }, body: CustomerChange, answer: ListedCustomer, tells },
    (call) => {
      const { db, params, body } = call;
      const before = db.get(customers, params.customer_id);
      const { id } = before;
      const { client_event_id: _, name, phone, email, tier, ...others } = body;
      if (name !== undefined && !name.trim()) refuse(422, 'name_required');
      const mail = email?.trim();
      if (mail && !isEmail(mail)) refuse(422, 'email_malformed');
      db.update(customers, id, {
        ...others,
        name: name?.trim(),
        phone: phone === undefined ? undefined : freeNumber(db, phone, id),
        email: email === undefined ? undefined : mail || null,
        tier: tier === undefined ? undefined : tier.trim() || 'reguler',
      });
      followNumber(call, before, db.get(customers, id).phone);
      return listed(db, [id])[0]!;
    },
  );

  route.post(
    '/v1/customers',
    { who: { can: 'sales.order.create' }, fromQueue: true, body: NewCustomer, answer: Customer, tells },
    ({ db, body }) => {
      const phone = body.phone?.trim() ? freeNumber(db, body.phone) : null;
      return db.insert(customers, {
        name: body.name.trim(),
        phone,
        tier: 'reguler',
        loyalty_points: 0,
        notes: '',
      });
    },
  );
});

/** In its one form. Whoever has it already is named: the till goes on with them, also with sales that wait. */
function freeNumber(db: Db, typed: string, ownerId?: string): string {
  const phone = phoneOf(typed) ?? refuse(422, 'invalid_phone');
  const known = db.first(customers, { phone });
  if (known?.merged_into) {
    // Somebody had it before. By now it is another one's, or theirs again.
    db.update(customers, known.id, { phone: null });
    return phone;
  }
  if (known && known.id !== ownerId)
    refuse(409, 'customer_phone_taken', { customer_id: known.id, customer_name: known.name });
  return phone;
}
