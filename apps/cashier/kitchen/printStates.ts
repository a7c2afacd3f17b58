import type { KitchenPrintState } from '../api/outbox/slots';
import { deleteSync, getStringSync, setStringSync } from '../api/storage/fastStorage';
import { PRINT_STATE_KEY } from '../api/storage/keys';
import { leavesTicketsToPaper, shouldPrintKitchenTicketOnSend } from '../printer/autoPrint';
import { canPrintKitchenTickets } from '../printer/kitchenConnected';

type PrintStates = Record<string, KitchenPrintState>;

/** What can't be read counts as nothing owed: better than printing everything again. */
function read(): PrintStates {
  try {
    const stored = JSON.parse(getStringSync(PRINT_STATE_KEY) ?? '{}');
    return stored && typeof stored === 'object' && !Array.isArray(stored) ? stored : {};
  } catch {
    return {};
  }
}

function write(states: PrintStates): void {
  if (Object.keys(states).length > 0) setStringSync(PRINT_STATE_KEY, JSON.stringify(states));
  else deleteSync(PRINT_STATE_KEY);
}

/** By the event that carried the round; each change is stored before the next one reads. */
export const listPrintStates = async (): Promise<PrintStates> => read();
export const getPrintState = async (clientEventId: string): Promise<KitchenPrintState | null> =>
  read()[clientEventId] ?? null;

/**
 * Without a printer a ticket that is being printed only waits for one, and the kitchen must not go by it. Nor by what
 * was only shown here while it reads paper.
 */
export const isPrintedHere = (state: KitchenPrintState['state'] | undefined): boolean =>
  !leavesTicketsToPaper() && (state === 'printed' || (state === 'printing' && canPrintKitchenTickets()));

/** For the request that brings the round, or that brings it late. */
export function roundPrinting(clientEventId: string) {
  return {
    ...(isPrintedHere(read()[clientEventId]?.state) && { kitchen_printed: true }),
    ...(canPrintKitchenTickets()
      ? shouldPrintKitchenTicketOnSend() && { kitchen_till_prints: true }
      : { kitchen_needs_printer: true }),
  };
}

export async function setPrintState(
  clientEventId: string,
  change: Partial<KitchenPrintState>,
): Promise<void> {
  const states = read();
  const known = states[clientEventId];
  const state = change.state ?? known?.state ?? 'none';
  const since = (state === known?.state && known.since) || new Date().toISOString();
  const next = { liveAttemptEnded: false, ...known, since, ...change, state };
  write({ ...states, [clientEventId]: next });
}

export async function deletePrintStates(clientEventIds: readonly string[]): Promise<void> {
  const states = read();
  const known = clientEventIds.filter((id) => id in states);
  if (known.length === 0) return;
  for (const id of known) delete states[id];
  write(states);
}

let isTakenUp = false;

/** Once, at the start, when nobody prints yet: rounds that were being printed are owed again. */
export async function takeUpPrinting(): Promise<void> {
  if (isTakenUp) return;
  isTakenUp = true;
  for (const [id, { state }] of Object.entries(read()))
    if (state === 'printing') await setPrintState(id, { state: 'pending', liveAttemptEnded: true });
}
