import { getStringSync, setStringSync } from '../../storage/fastStorage';
import { SERVER_IDS_KEY } from '../../storage/keys';
import { isLocalOrderId } from '../../write/clientEventId';
import type { OutboxEntry } from '../queue/entry';
import { editLists } from '../queue/lists';
import { mapTexts } from './mapTexts';
import { placeholdersIn, rewriteSubsequent } from './placeholders';

const KEPT = 1_000;

/**
 * What the server calls the bills, shifts, staff and rental players that were made on the device. Stored, since a cart
 * that outlives a restart goes on with the id that it knew. Customers have a map of their own.
 */
let serverIds: Map<string, string> | null = null;
let isSaved = true;

function knownIds(): Map<string, string> {
  if (serverIds) return serverIds;
  const text = getStringSync(SERVER_IDS_KEY);
  // Not remembered: before the store is open it answers the same.
  if (text === null) return new Map();
  try {
    serverIds = new Map(JSON.parse(text));
  } catch {
    serverIds = new Map();
  }
  return serverIds;
}

/** Known at once; the next start knows it after `saveServerIds`. */
export function rememberServerId(localId: string, serverId: string) {
  serverIds = knownIds().set(localId, serverId);
  // Nothing is written for a paid sale days later, and there are thousands of them.
  isSaved &&= localId.startsWith('sale-local-');
}

/** Before the entry that made a record leaves the queue: after a power cut nobody else knows the record's id. */
export function saveServerIds() {
  if (isSaved) return;
  const lasting = [...knownIds()].filter(([localId]) => !localId.startsWith('sale-local-'));
  setStringSync(SERVER_IDS_KEY, JSON.stringify(lasting.slice(-KEPT)));
  isSaved = true;
}

export const resolveOrderId = (id: string): string => knownIds().get(id) ?? id;

/** Whether this device made the record that the server calls so. */
export const isMadeHere = (serverId: string): boolean => [...knownIds().values()].includes(serverId);

/** Missing for an order that the server doesn't know yet. */
export function serverBillId({ orderId }: { orderId?: string | null | undefined }): string | undefined {
  const id = orderId && resolveOrderId(orderId);
  return id && !isLocalOrderId(id) ? id : undefined;
}

/** Without this, what is written for a record right after it got its id would look for a parent for ever. */
export function withKnownIds<E extends OutboxEntry>(entry: E): E {
  const ids = knownIds();
  return placeholdersIn(entry).some((id) => ids.has(id)) ? mapTexts(entry, resolveOrderId) : entry;
}

/** The server's id takes the place of the local one in both lists, and in what is admitted later. */
export function stitchPlaceholder(from: string, to: string) {
  rememberServerId(from, to);
  saveServerIds();
  const stitched = (list: readonly OutboxEntry[]) => {
    const copy = [...list];
    rewriteSubsequent(copy, from, to);
    return copy;
  };
  editLists(({ queue, quarantine }) => ({ queue: stitched(queue), quarantine: stitched(quarantine) }));
}
