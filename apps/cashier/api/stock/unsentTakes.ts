/*
 * Works out what this till has sold that the server's stock figures don't include yet. A sale
 * counts while it waits in the outbox; once acknowledged it moves to a list of its own, where it
 * stays until a read of the levels that began later. Writes that a read names as shown are left
 * out in both places. The result keeps its identity while nothing changes, which the stock map
 * relies on to skip work.
 */
import type { Taken } from '@meradin/domain/stock/dualUnit';
import type { BillLine } from '@meradin/wire/bills/bills';
import { expo } from '../../app.json';
import { allOf } from '../../platform/allOf';
import { nextMoment } from '../async';
import { getPairing } from '../device/pairing';
import { setTillReport } from '../http/tillReport';
import { subscribeAcked, wasAcked } from '../outbox/ids/memos';
import type { OutboxEntry } from '../outbox/queue/entry';
import { getLists, subscribe as subscribeOutbox } from '../outbox/queue/lists';
import { type LevelsRead, lastLevelsRead, subscribeLevelsRead } from './inventoryLevels';

/** What has left the shelf of each size. */
export type Takes = ReadonlyMap<string, Taken>;

interface SentTake {
  entry: OutboxEntry;
  /**
   * From the same counter as the start of a read, so the two can be compared.
   */
  at: number;
}

/** Sent since the levels were read: without them a sold cake would be back on the shelf for a moment. */
let sent: readonly SentTake[] = [];
const SENT_KEPT = 200;

subscribeAcked((eventId) => {
  // The entry must still be in the queue when the acknowledgement is announced, as its lines are
  // copied from there. Beyond the limit the oldest takes fall out first.
  const entry = getLists().queue.find(({ clientEventId }) => clientEventId === eventId);
  if (entry && linesOf(entry).length > 0) sent = [...sent, { entry, at: nextMoment() }].slice(-SENT_KEPT);
});

setTillReport(() => {
  const pairing = getPairing();
  const waiting = getLists().queue.filter(
    (entry) => linesOf(entry).length > 0 && !wasAcked(entry.clientEventId),
  );
  return pairing && `${pairing.deviceId} ${waiting.length} ${pairing.token} ${expo.version}`;
});

function linesOf(entry: OutboxEntry): readonly BillLine[] {
  const isSale = entry.kind === 'sale' || entry.kind === 'openTab';
  // For other kinds this is false, which the check below turns into no lines.
  const lines = isSale ? entry.body.lines : entry.kind === 'addLines' && entry.lines;
  return Array.isArray(lines) ? lines : [];
}

/** They lie on the shelf until their customer comes, and whoever comes first may have them. */
const isForAnotherDay = (entry: OutboxEntry) =>
  entry.kind === 'openTab' && entry.body.titipan?.kind === 'preorder';

const outletOf = (entry: OutboxEntry) =>
  entry.kind === 'sale' || entry.kind === 'openTab' ? entry.body.outlet_id : undefined;

const NONE: Takes = new Map();
let known: { queue: unknown; sent: unknown; read: LevelsRead; outletId: string; takes: Takes } | undefined;

/** What this till has sold at the outlet that the server’s figures don’t show yet. */
export function unsentTakes(outletId: string): Takes {
  const { queue } = getLists();
  const read = lastLevelsRead(outletId);
  // Compared by identity, and for one outlet at a time: asking for another outlet computes anew.
  if (known?.queue === queue && known.sent === sent && known.read === read && known.outletId === outletId) {
    return known.takes;
  }
  // A read that began at 5 covers what was acknowledged at 4, but perhaps not what came at 6. This
  // makes a new array, so it has to happen before the memo stores it.
  sent = sent.filter(({ at }) => at >= read.began);
  known = { queue, sent, read, outletId, takes: takesMissingIn(read, outletId) };
  return known.takes;
}

/** The same for one answer of the server. */
export function takesMissingIn({ began, shown }: LevelsRead, outletId: string): Takes {
  // Acknowledged entries may still be in the queue. They are left out here because the sent list
  // has them, or they would count twice.
  const waiting = getLists().queue.filter(({ clientEventId }) => !wasAcked(clientEventId));
  const lately = sent.filter(({ at }) => at >= began).map(({ entry }) => entry);
  const takes = new Map<string, Taken>();
  for (const entry of [...waiting, ...lately]) {
    // Lines added to a bill carry no outlet and count for the one asked about.
    if (shown.has(entry.clientEventId) || (outletOf(entry) ?? outletId) !== outletId) continue;
    if (isForAnotherDay(entry)) continue;
    for (const { item_variant_id: size, quantity, pieces, hold_for_later } of linesOf(entry)) {
      if (typeof size !== 'string' || !size || hold_for_later) continue;
      const taken = takes.get(size) ?? { quantity: 0, pieces: 0, uncounted: 0 };
      // Quantities without pieces are summed apart: 2 with 3 pieces and then 1.5 without any give
      // quantity 3.5, pieces 3 and uncounted 1.5.
      takes.set(size, {
        quantity: taken.quantity + Number(quantity),
        pieces: taken.pieces + Number(pieces ?? 0),
        uncounted: taken.uncounted + (pieces ? 0 : Number(quantity)),
      });
    }
  }
  // One shared empty map, so that "nothing taken" is equal from one call to the next.
  return takes.size > 0 ? takes : NONE;
}

export function subscribeUnsentTakes(listener: () => void): () => void {
  // All three are needed: an acknowledgement or a finished read can change the takes while the
  // queue stays the same.
  const ends = [subscribeOutbox(listener), subscribeAcked(listener), subscribeLevelsRead(listener)];
  return allOf(ends);
}
