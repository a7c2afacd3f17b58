import type { BusinessCall } from '../core/call.ts';
import { type Gateway, NoCode } from '../core/gateway.ts';
import { tenants } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import { takesCodes } from './paymentMethods.ts';

type Asking = Pick<BusinessCall, 'db' | 'gateway'>;

/** Who makes the codes of an outlet that takes money by them. */
export const codesAt = ({ db, gateway }: Asking, outletId: string): Gateway =>
  gateway && takesCodes(db, outletId) ? gateway : refuse(422, 'midtrans_disabled');

/** A code that takes exactly this amount, for whoever knows what it pays for. Await it in `prepare`. */
export async function newCode(call: Asking, outletId: string, amount: number) {
  const gateway = codesAt(call, outletId);
  const payee = call.db.get(tenants, call.db.tenantId!).display_name;
  const made = await gateway
    .create({ amount, payee })
    .catch((error) =>
      error instanceof NoCode ? refuse(422, error.code) : refuse(503, 'gateway_unreachable'),
    );
  return { ...made, amount, status: 'pending', booked: 0, is_open: true } as const;
}
