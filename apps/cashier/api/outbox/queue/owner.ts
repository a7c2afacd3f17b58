import { getStringSync } from '../../storage/fastStorage';
import { OUTBOX_OWNER_KEY } from '../../storage/keys';
import { type SyncOwner, UNIT_KEYS } from '../../storage/ownerSync';
import type { OutboxEntry } from './entry';
import { loadLists } from './lists';

/** The business that the stored lists belonged to when it was last known. */
export const readOwner = (): string | null => getStringSync(OUTBOX_OWNER_KEY);

/** Nearly every entry names its business; the owner tag speaks for those written while none was known. */
export const effectiveTenant = ({ tenantId }: Pick<OutboxEntry, 'tenantId'>): string | null =>
  tenantId || readOwner();

/**
 * The owner tag follows the lists: it is set with their first entry and goes with the last. An entry that has no
 * business itself gets none here either; the tag would hand it to whoever is signed in.
 */
export const tagLists: SyncOwner = (getString, setString, remove, currentTenant, { key, value }) => {
  if (UNIT_KEYS.some((other) => other !== key && getString(other) !== null)) return;
  if (currentTenant && value && !hasUnstamped(value)) setString(OUTBOX_OWNER_KEY, currentTenant);
  else remove(OUTBOX_OWNER_KEY);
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
