import type {
  FloorTable,
  FloorTableChange,
  FloorTableList,
  NewFloorTable,
  TableReservation,
} from '@meradin/wire/tables/tables';
import { createChannel } from '../../platform/createChannel';
import { createScopedFileCache } from '../cache/fileCache';
import { apiFetch, apiSend } from '../http/client';
import type { WriteMethod } from '../http/request';

const cache = createScopedFileCache<FloorTable[]>({ name: 'tables', field: 'tables', scopeKey: 'outletId' });

/** Tells that this till has changed a table. */
const changes = createChannel('tables');
export const subscribeTables = changes.subscribe;

export async function fetchTables(outletId: string, signal?: AbortSignal): Promise<FloorTable[]> {
  const path = `/v1/tables?outlet_id=${encodeURIComponent(outletId)}`;
  // Somebody may have just changed a table: the answer of a moment ago would hide it again.
  return (await apiFetch<FloorTableList>(path, { signal, revalidateBootReuse: true })).tables;
}

export const peekCachedTables = cache.peek;
export const loadCachedTables = cache.load;
export const saveCachedTables = cache.save;
export const clearTablesCache = cache.clear;
export const subscribeTablesCache = cache.subscribe;
export const refreshTablesCache = (outletId: string) => cache.refresh(outletId, () => fetchTables(outletId));

/** Like `refreshTablesCache`, but rejects when the server can't be asked. What is known stays. */
export async function reloadTables(outletId: string): Promise<void> {
  let failure: unknown;
  await cache.refresh(outletId, async () => {
    try {
      return await fetchTables(outletId);
    } catch (error) {
      failure = error;
      throw error;
    }
  });
  if (failure) throw failure;
}

/** Shows a table that was just made without asking for the whole list again. */
export const cacheCreatedTable = (outletId: string, table: FloorTable): Promise<void> =>
  cache.edit(outletId, (known) => known && [...known.filter(({ id }) => id !== table.id), table]);

/*
 * Tables are written online only: what the server refuses or doesn't answer is thrown, and nothing waits in the queue.
 */

/** Refused with "code_conflict" when another table of the outlet has this code. */
export const createTable = (table: NewFloorTable) => write<FloorTable>('POST', '/v1/tables', table);

/** `managerToken` is the approval of a manager, for people who may not do it alone. */
export const patchTable = (id: string, change: FloorTableChange, managerToken?: string) =>
  write('PATCH', pathOf(id), change, managerToken);

/** Refused with "table_occupied" while guests have a bill there. */
export const archiveTable = (id: string, managerToken?: string) =>
  write('DELETE', pathOf(id), undefined, managerToken);

export const setTableCleaning = (id: string, status: FloorTable['cleaning_status']) =>
  write('PATCH', `${pathOf(id)}/cleaning`, { status });

/** Takes a table out of use, with the reason where there is one; null when it works again. */
export const setTableMaintenance = (id: string, reason: string | null) =>
  write('PATCH', `${pathOf(id)}/maintenance`, { reason });

/** Replaces the reservation that is noted on the table itself; without any value, there is none. */
export function setTableReservation(
  id: string,
  to: { reservedAt?: string | null; reservedForName?: string; reservedForPhone?: string },
) {
  const body: TableReservation = {
    ...(to.reservedAt && { reserved_at: to.reservedAt }),
    ...(to.reservedForName && { reserved_for_name: to.reservedForName }),
    ...(to.reservedForPhone && { reserved_for_phone: to.reservedForPhone }),
  };
  return write('PATCH', `${pathOf(id)}/reservation`, body);
}

const pathOf = (id: string) => `/v1/tables/${encodeURIComponent(id)}`;

async function write<Answer = void>(
  method: WriteMethod,
  path: string,
  body?: object,
  managerToken?: string,
): Promise<Answer> {
  const answer = await apiSend<Answer>(method, path, body, { approval: managerToken });
  changes.emit();
  return answer;
}
