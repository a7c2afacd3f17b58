import type { GuestDraft } from '../desk';

/** Units can be booked with another platform. What was paid there was paid there, also when they get a table instead. */
export function platformOf(
  { platform = null, deposit, paid = 0 }: Pick<GuestDraft, 'platform' | 'deposit' | 'paid'>,
  isUnit: boolean,
): 'ayo' | null {
  const wasPaidThere = deposit ? deposit.payment.method === 'ayo' : paid > 0;
  return isUnit || wasPaidThere ? platform : null;
}
