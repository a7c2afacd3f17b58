import type { BusinessCall } from '../core/call.ts';
import { noteStatus, type QrisChargeRow, tellAtOnce } from './qrisCharges.ts';

export type Asking = Pick<BusinessCall, 'db' | 'tenantId' | 'events' | 'gateway'>;

/** Asks what has become of a code, and keeps it. Rejects when nobody answers. */
export async function hearOf(call: Asking, charge: QrisChargeRow, isNews?: boolean): Promise<QrisChargeRow> {
  const status = await call.gateway?.status(charge.charge_id, isNews);
  return status ? noteStatus(tellAtOnce(call), charge.id, status) : charge;
}

/** The same of all that wait, at once: somebody stands at the till. What isn't heard now is heard later. */
export async function hearOfAll(call: Asking, charges: readonly QrisChargeRow[]): Promise<void> {
  const waiting = charges.filter(({ status }) => status === 'pending');
  await Promise.allSettled(waiting.map((charge) => hearOf(call, charge)));
}
