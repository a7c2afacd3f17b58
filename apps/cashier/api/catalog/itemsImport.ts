import type { ImportRow, ItemsImport, ItemsImported } from '@meradin/wire/catalog/itemsImport';
import { apiSend } from '../http/client';
import { errorStatus, isNetworkFailure, wasNotSent } from '../http/errors';

/** Whoever repeats a batch sends the very same rows: the server gives its first answer again. */
export const importItems = (rows: readonly ImportRow[], batchId: string): Promise<ItemsImported> =>
  apiSend<ItemsImported>('POST', '/v1/items/import', {
    client_event_id: batchId,
    batch_id: batchId,
    dry_run: false,
    rows: [...rows],
  } satisfies ItemsImport);

/** Whether the server may have stored it although the request failed. */
export function mayHaveLanded(error: unknown): boolean {
  if (wasNotSent(error)) return false;
  const status = errorStatus(error) ?? 0;
  return isNetworkFailure(error) || status >= 500 || [408, 409, 429].includes(status);
}
