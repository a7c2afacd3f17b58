import { getStringSync } from '../storage/fastStorage';
import { OUTBOX_OWNER_KEY } from '../storage/keys';
import { type SyncOwner, UNIT_KEYS } from '../storage/ownerSync';
import type { OutboxEntry } from './entry';
import { loadLists } from './lists';

/** The business that the stored lists belonged to when it was last known. */
export const readOwner = (): string | null => getStringSync(OUTBOX_OWNER_KEY);

/** Nearly every entry names its business; the owner tag speaks for those written while none was known. */
export const effectiveTenant = ({ tenantId }: Pick<OutboxEntry, 'tenantId'>): string | null =>
  tenantId || readOwner();

/**
 * The owner tag follows the lists: empty ones lose it, others get the business known now. Not while they hold
 * entries without a business: the tag would hand these to whoever happens to be signed in.
 */
export const tagLists: SyncOwner = (getString, setString, remove, currentTenant) => {
  const owner = getString(OUTBOX_OWNER_KEY);
  const texts = UNIT_KEYS.map(getString).filter((text) => text !== null);
  if (texts.length === 0) {
    if (owner) remove(OUTBOX_OWNER_KEY);
  } else if (!owner && currentTenant && !texts.some(hasUnstamped)) {
    setString(OUTBOX_OWNER_KEY, currentTenant);
  }
};

const hasUnstamped = (text: string) => JSON.parse(text).some((entry: OutboxEntry) => !entry.tenantId);

/** Attendance belongs to the till and stays on it when a business is left. */
export const belongsToTill = ({ kind }: OutboxEntry) => kind === 'attendancePunch';

/** Both lists, since what was refused is unsent work too. */
function businessEntries(): OutboxEntry[] {
  const { queue, quarantine } = loadLists();
  return [...queue, ...quarantine].filter((entry) => !belongsToTill(entry));
}

export const queuedCountOf = async (tenantId: string) =>
  businessEntries().filter((entry) => effectiveTenant(entry) === tenantId).length;

export const foreignQueuedCount = (tenantId: string) =>
  businessEntries().filter((entry) => effectiveTenant(entry) !== tenantId).length;

/** Whose work has waited longest. */
export function outboxOwnerTenantId(): string | null {
  const [first, ...others] = businessEntries();
  if (!first) return null;
  return effectiveTenant(others.reduce((a, b) => (b.enqueuedAt < a.enqueuedAt ? b : a), first));
}
