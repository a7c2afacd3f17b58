import type { OutboxEntry } from './entry';
import { editLists } from './lists';
import { mapTexts } from './mapTexts';
import { placeholdersIn, rewriteSubsequent } from './placeholders';

/** What this run has learnt: a screen may go on for a moment with the id that it made itself. */
const serverIds = new Map<string, string>();

/** The engine's news about everything but customers, who have a map that outlives the run. */
export function rememberServerId(localId: string, serverId: string) {
  serverIds.set(localId, serverId);
}

export const resolveOrderId = (id: string): string => serverIds.get(id) ?? id;

/** Without this, what is written for a record right after it got its id would look for a parent for ever. */
export const withKnownIds = <E extends OutboxEntry>(entry: E): E =>
  placeholdersIn(entry).some((id) => serverIds.has(id)) ? mapTexts(entry, resolveOrderId) : entry;

/** The server's id takes the place of the local one in both lists, and in what is admitted later. */
export function stitchPlaceholder(from: string, to: string) {
  serverIds.set(from, to);
  const stitched = (list: readonly OutboxEntry[]) => {
    const copy = [...list];
    rewriteSubsequent(copy, from, to);
    return copy;
  };
  editLists(({ queue, quarantine }) => ({ queue: stitched(queue), quarantine: stitched(quarantine) }));
}
