import { ownNotableCount, ownQuarantineCount } from '../../api/outbox/queue/counts';
import { useOutboxValue } from '../../api/outbox/useOutboxValue';
import { ownOpenPaymentCount } from '../../api/write/openPayments';

async function count() {
  const [pending, quarantined] = await Promise.all([ownNotableCount(), ownQuarantineCount()]);
  return { pending, quarantined, unsure: ownOpenPaymentCount() };
}
const nothing = { pending: 0, quarantined: 0, unsure: 0 };

/** Of the active business: how much waits, how much was refused, and of how much money nobody knows. */
export const useOutboxCounts = () => useOutboxValue(count, nothing);
