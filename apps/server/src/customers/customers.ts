import { Customer, CustomerList, CustomerQuery, NewCustomer } from '@meradin/wire/customers/customers';
import { refuse } from '../core/refusal.ts';
import { declared } from '../core/resource.ts';
import { table } from '../core/store/table.ts';
import { phoneOf } from '../session/phone.ts';

export const customers = table('customers', Customer, { unique: [['phone']] });

export const customerRoutes = declared('customers', (route) => {
  route.get(
    '/v1/customers',
    { who: { can: 'sales.order.create' }, query: CustomerQuery, answer: CustomerList },
    ({ db, query: { q = '', limit = 1000 } }) => {
      const owed = new Map(
        db
          .select<{ id: string; owed: number }>(
            'SELECT customer_id AS id, SUM(amount_minor - paid_minor) AS owed FROM debts GROUP BY customer_id',
          )
          .map(({ id, owed }) => [id, owed]),
      );
      const text = q.trim().toLowerCase();
      // People type 0812…, 62812… or with blanks; what is stored begins with +62.
      const digits = /^[\d\s+().-]+$/.test(text) ? text.replace(/\D/g, '').replace(/^(0|62)/, '') : '';
      const matches = ({ name, phone, email }: Customer) =>
        `${name} ${phone ?? ''} ${email ?? ''}`.toLowerCase().includes(text) ||
        (digits.length >= 3 && (phone ?? '').includes(digits));
      return {
        customers: db
          .list(customers, { archived_at: null }, { order: 'name' })
          .filter(matches)
          .slice(0, limit)
          .map((customer) => ({ ...customer, open_debt_amount_minor: owed.get(customer.id) ?? 0 })),
      };
    },
  );

  route.post(
    '/v1/customers',
    { who: { can: 'sales.order.create' }, fromQueue: true, body: NewCustomer, answer: Customer },
    ({ db, body, publish }) => {
      const phone = body.phone?.trim() ? (phoneOf(body.phone) ?? refuse(422, 'invalid_phone')) : null;
      const known = phone ? db.first(customers, { phone }) : undefined;
      // The till goes on with this customer, also with sales that wait for the new one.
      if (known) refuse(409, 'customer_phone_taken', { customer_id: known.id });
      publish(null, { kind: 'customers_changed' });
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
