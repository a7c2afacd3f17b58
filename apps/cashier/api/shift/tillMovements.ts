import type {
  CorrectMovement,
  ListedTillMovement,
  TillMovement,
  TillMovementList,
} from '@meradin/wire/shift/tillMovements';
import { createScopedFileCache } from '../cache/fileCache';
import { apiFetch, apiSend } from '../http/client';
import { resolveOrderId } from '../outbox/ids/serverIds';
import type { EntryOf } from '../outbox/queue/entry';
import { subscribeTakenWrites } from '../write/takenWrites';

/** A movement as people see it: from the server, or from this till's own queue. */
export type MovementRow = Pick<TillMovement, 'id' | 'type' | 'amount' | 'reason' | 'created_at'> &
  Partial<ListedTillMovement> & { pending?: true };

/** How the id of a movement begins that the server has, and that hasn't been read from it yet. */
const JUST_TAKEN = 'local-';

const cache = createScopedFileCache<readonly MovementRow[]>({
  name: 'till-movements',
  field: 'movements',
  scopeKey: 'shiftId',
});

export const getCachedTillMovements = cache.peek;
export const loadCachedTillMovements = cache.load;
export const subscribeTillMovements = cache.subscribe;

const pathOf = (shiftId: string) => `/v1/shifts/${encodeURIComponent(shiftId)}/till-movements`;

export const listTillMovements = async (shiftId: string): Promise<ListedTillMovement[]> =>
  (await apiFetch<TillMovementList>(pathOf(shiftId))).movements;

export const refreshTillMovements = (shiftId: string): Promise<void> =>
  cache.refresh(shiftId, () => listTillMovements(shiftId));

/** Whoever sees at once that they mistyped doesn't wait until the list has been read anew. */
async function serverIdOf({ id, shift_id, client_event_id }: MovementRow): Promise<string> {
  if (!id.startsWith(JUST_TAKEN) || !shift_id) return id;
  const all = await listTillMovements(resolveOrderId(shift_id));
  return all.find((each) => each.client_event_id === client_event_id)?.id ?? id;
}

/** With 0, none of it had moved. */
export async function correctTillMovement(
  row: MovementRow,
  amount_minor: number,
  client_event_id: string,
  approval?: string,
): Promise<void> {
  const body: CorrectMovement = { client_event_id, amount_minor };
  const id = await serverIdOf(row);
  await apiSend('POST', `/v1/till-movements/${encodeURIComponent(id)}/amount`, body, { approval });
  if (row.shift_id) await refreshTillMovements(resolveOrderId(row.shift_id)).catch(() => undefined);
}

const rowOf = (entry: EntryOf<'tillMovement'>, id: string): MovementRow => ({
  id,
  shift_id: entry.shiftId,
  type: entry.movementType,
  amount: entry.amountMinor,
  reason: entry.reason,
  created_at: entry.clientCreatedAt || entry.enqueuedAt,
  client_event_id: entry.clientEventId,
  manager_override_user_id: entry.managerOverrideUserId,
  counted_minor: entry.countedMinor,
  purpose: entry.purpose,
});

/** The shift's movements that the server doesn't have yet. */
export const queuedMovementRows = (
  entries: readonly ({ kind: string } | EntryOf<'tillMovement'>)[],
  shiftId: string,
): MovementRow[] =>
  entries
    .filter((entry): entry is EntryOf<'tillMovement'> => entry.kind === 'tillMovement')
    .filter((entry) => entry.shiftId === shiftId)
    .map((entry) => ({ ...rowOf(entry, `pending-${entry.clientEventId}`), pending: true }));

/** Each movement once, on its way as well as after it has arrived. */
export function withQueuedMovements(
  rows: readonly MovementRow[],
  queued: readonly MovementRow[],
): readonly MovementRow[] {
  const known = new Set(rows.map(({ client_event_id }) => client_event_id));
  const missing = queued.filter(({ client_event_id }) => !known.has(client_event_id));
  return missing.length > 0 ? [...rows, ...missing] : rows;
}

// What the server has just taken stays in the list without asking for it.
subscribeTakenWrites((write) => {
  if (write.kind !== 'tillMovement') return;
  const { shiftId, clientEventId } = write;
  void cache.edit(shiftId, (rows = []) => {
    const next = withQueuedMovements(rows, [rowOf(write, `${JUST_TAKEN}${clientEventId}`)]);
    return next === rows ? undefined : next;
  });
});
