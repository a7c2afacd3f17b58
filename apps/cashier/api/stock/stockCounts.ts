import type {
  ClosedCount,
  CountEntries,
  CountEntriesAnswer,
  CountsAnswer,
  OpenCount,
  StockCount,
} from '@meradin/wire/stock/stockCounts';
import { apiFetch, apiSend } from '../http/client';
import { streamClientId } from '../stream/streamClientId';

const countPath = (countId: string) => `/v1/stock-counts/${encodeURIComponent(countId)}`;

/** The count that is being taken at the outlet, and what became of the last one. */
export const fetchStockCounts = (outletId: string) =>
  apiFetch<CountsAnswer>(`/v1/stock-counts?outlet_id=${encodeURIComponent(outletId)}`);
/** The one that is open already, where somebody else was faster. */
export const openStockCount = (count: OpenCount) => apiSend<StockCount>('POST', '/v1/stock-counts', count);
/** An entry counts once, however often it is sent. */
export const sendCountEntries = (countId: string, entries: CountEntries['entries']) =>
  apiSend<CountEntriesAnswer>('POST', `${countPath(countId)}/entries`, {
    client_id: streamClientId(),
    entries,
  } satisfies CountEntries);

interface Ending {
  eventId: string;
  /** The token of a manager's PIN. */
  approval?: string | undefined;
}

export const finalizeStockCount = (countId: string, entries: number, { eventId, approval }: Ending) =>
  apiSend<ClosedCount>(
    'POST',
    `${countPath(countId)}/finish`,
    { client_event_id: eventId, entries },
    { approval },
  );
export const cancelStockCount = (countId: string, { eventId, approval }: Ending) =>
  apiSend<void>('POST', `${countPath(countId)}/cancel`, { client_event_id: eventId }, { approval });
