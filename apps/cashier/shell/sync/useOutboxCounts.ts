import { ownNotableCount, ownQuarantineCount } from '../../api/outbox/queue/counts';
import { useOutboxValue } from '../../api/outbox/useOutboxValue';

async function count() {
  const [pending, quarantined] = await Promise.all([ownNotableCount(), ownQuarantineCount()]);
  return { pending, quarantined };
}
const nothing = { pending: 0, quarantined: 0 };

/** How much of the active business waits, and how much was refused. */
export const useOutboxCounts = () => useOutboxValue(count, nothing);
