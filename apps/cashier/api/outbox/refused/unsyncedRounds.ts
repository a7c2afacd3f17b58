import { isKitchenRound, printDoubtfulEntry, printOwedEntry } from '../kitchenRound';
import { loadLists } from '../queue/lists';
import { type OwedTicket, slots } from '../slots';

const CHECK_MS = 5_000;
const OWED_MS = 20_000;
const FORGET_MS = 3_600_000;
/** Nobody asks for a dish of last night. */
const LAST_NIGHT_MS = 12 * 3_600_000;

let users = 0;
let timer: ReturnType<typeof setInterval> | undefined;
let running: Promise<number> | null = null;

/** While anyone needs it, kitchen rounds that are stuck on this till get printed here. */
export function startUnsyncedPrintTimer(): () => void {
  users += 1;
  if (users === 1) {
    timer = setInterval(() => void checkUnsyncedOnce(), CHECK_MS);
    void checkUnsyncedOnce();
  }
  let isUsed = true;
  return () => {
    if (!isUsed) return;
    isUsed = false;
    users -= 1;
    if (users === 0) clearInterval(timer);
  };
}

/** Answers how many rounds went to the printer. */
export function checkUnsyncedOnce(now = Date.now()): Promise<number> {
  running ??= check(now)
    .catch(() => 0)
    .finally(() => {
      running = null;
    });
  return running;
}

async function check(now: number): Promise<number> {
  const states = Object.entries(await slots.listPrintStates());
  if (states.length === 0) return 0;
  const rounds = loadLists().queue.filter(isKitchenRound);
  const queued = new Map(rounds.map((entry) => [entry.clientEventId, entry]));
  const canPrint = await slots.canPrintRounds();
  const forgotten: string[] = [];
  const prints: Promise<unknown>[] = [];

  for (const [id, { state, since, liveAttemptEnded, ticket }] of states) {
    const entry = queued.get(id);
    const age = now - Date.parse(since);
    if (state !== 'pending') {
      if (!entry && age >= FORGET_MS) forgotten.push(id);
    } else if (entry) {
      const isOwed = liveAttemptEnded && age >= OWED_MS;
      if (isOwed && canPrint)
        prints.push(ticket ? printOwedEntry(entry, contentOf(ticket)) : printDoubtfulEntry(entry));
    } else if (!ticket || now - Date.parse(ticket.clientCreatedAt) >= LAST_NIGHT_MS) {
      forgotten.push(id);
    } else if (canPrint && age >= OWED_MS) {
      prints.push(printSnapshot(id, ticket));
    }
  }
  // A failed print puts its round back to "pending".
  void Promise.allSettled(prints);
  if (forgotten.length > 0) await slots.deletePrintStates(forgotten);
  return prints.length;
}

const printSnapshot = (id: string, ticket: OwedTicket) =>
  slots.printOwedRound(
    id,
    contentOf(ticket),
    {
      orderId: ticket.orderId,
      fallbackOrderNumber: ticket.orderNumber,
      fallbackTableLabel: ticket.tableLabel,
      fallbackLines: ticket.lines,
      clientCreatedAt: ticket.clientCreatedAt,
    },
    { offline: ticket.offline },
  );

/** The ticket without what only says where it belongs. */
function contentOf({
  orderId: _order,
  tableLabel: _label,
  clientCreatedAt: _time,
  offline: _how,
  ...content
}: OwedTicket) {
  return content;
}
