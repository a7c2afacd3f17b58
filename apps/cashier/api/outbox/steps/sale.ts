/*
 * Sends a queued sale and settles its sequence number with the server. drainSale loops: a refusal
 * that has an error code or isn't a 409 ends it at once, while a bare conflict makes it learn the
 * server's last number and send a renumbered copy. Both maps live in memory and are shared by the
 * sales of a run, so a number learnt from one sale shapes the next.
 */
import type { SaleAnswer } from '@meradin/wire/bills/sales';
import { refetchCursor } from '../../device/refetchCursor';
import { raiseCursor } from '../../device/saleSequence';
import type { ApiErrorBody } from '../../http/apiError';
import { apiErrorCode } from '../../http/errors';
import { getPairedDeviceId } from '../../http/pairedDevice';
import { localSaleId } from '../../write/clientEventId';
import { classifyError, drainErrorMessage, failureOutcome } from '../classify';
import { sendEntry } from '../drainRequest';
import { tellKitchen, ticketOf } from '../kitchenRound';
import type { DrainOutcome } from '../outcome';
import type { EntryOf } from '../queue/entry';
import type { DrainStep } from '../step';
import { ackPayment } from './payment';

type SaleEntry = EntryOf<'sale'>;

const MAX_SENDS = 5;
const PATIENCE_MS = 25_000;

/**
 * The highest number that the server has taken from each device, as far as this run knows. When one sale had to be
 * renumbered, so have all behind it, and this spares each of them a refusal.
 */
const lastTaken = new Map<string, number>();

/** Since when a sale meets conflicts from which no number can be learnt. */
const firstConflicts = new Map<string, number>();

export const drainSale: DrainStep<'sale'> = async (entry) => {
  const { device_id: device = '', device_seq } = entry.body;
  const taken = lastTaken.get(device) ?? 0;
  // With 7 as the last number taken, a sale queued as 5 goes out as 8; one queued as 8, or without
  // a number, goes out as it is.
  let sale = device_seq !== undefined && device_seq <= taken ? numbered(entry, taken + 1) : entry;
  // Below any valid cursor, so that even a 0 from the first refusal leads to another try.
  let refusedAt = -1;

  for (let sends = 1; ; sends++) {
    try {
      return await accepted(entry, sale, await sendEntry<SaleAnswer | undefined>(sale));
    } catch (error) {
      const deviceSeq = sale.body.device_seq;
      const refusal = refusalOf(error);
      if (refusal) return { ...refusal, deviceSeq };

      const text = drainErrorMessage(error);
      const cursor = await saleSeqCursor(entry, error);
      if (cursor === 'unreachable') return { outcome: 'transient', error: text, endsPass: true, deviceSeq };
      if (cursor === null && sends === 1) return waitForNumber(entry, text);
      // A cursor that hasn't risen since the last refusal means that renumbering doesn't help.
      // After a refusal at 9 the sale went out as 10, so another 9 ends in quarantine instead of a
      // loop.
      if (cursor === null || cursor <= refusedAt || sends === MAX_SENDS) {
        return { outcome: 'quarantine', error: text, deviceSeq };
      }
      refusedAt = cursor;
      // Replaces the old value even when the server's is lower, unlike after an accepted sale.
      lastTaken.set(device, cursor);
      sale = numbered(entry, cursor + 1);
    }
  }
};

/**
 * Copies the entry, so the queued one keeps the number it was written with.
 */
const numbered = (entry: SaleEntry, device_seq: number): SaleEntry => ({
  ...entry,
  body: { ...entry.body, device_seq },
});

async function accepted(
  entry: SaleEntry,
  { body: sent }: SaleEntry,
  answer: SaleAnswer | undefined,
): Promise<DrainOutcome> {
  const { clientEventId, body } = entry;
  firstConflicts.delete(clientEventId);
  const ticket = ticketOf(entry);
  tellKitchen(entry, answer?.kitchen_print_owner, {
    localOrderId: answer?.order_id ?? localSaleId(clientEventId),
    lines: ticket?.lines ?? [],
    ticket,
  });
  const { device_id: device = '', device_seq = 0 } = sent;
  if (device_seq > (lastTaken.get(device) ?? 0)) lastTaken.set(device, device_seq);
  if (device_seq !== body.device_seq && isOwn(device)) await raiseCursor(device_seq);
  return {
    ...ackPayment(clientEventId, answer),
    ...(answer?.order_id && { otherIds: { [localSaleId(clientEventId)]: answer.order_id } }),
  };
}

const isOwn = (device: string) => device !== '' && device === getPairedDeviceId();

/** Null for a conflict about the sale's number, which alone comes without a code. */
function refusalOf(error: unknown): DrainOutcome | null {
  const text = drainErrorMessage(error);
  const isNumberConflict = classifyError(text) === '409' && !apiErrorCode(error);
  return isNumberConflict ? null : failureOutcome(error);
}

/** The last number that the server has taken from the sale's device, by its refusal or by asking. */
async function saleSeqCursor(entry: SaleEntry, error: unknown): Promise<number | 'unreachable' | null> {
  const device = entry.body.device_id ?? '';
  const { last_processed_seq: last, device_id } = (error as { body?: ApiErrorBody }).body ?? {};
  // The number counts only if the refusal names the sale's own device, since numbers are kept per
  // device.
  if (device && device_id === device && Number.isInteger(last) && Number(last) >= 0) {
    if (isOwn(device)) await raiseCursor(Number(last));
    return Number(last);
  }
  // refetchCursor is told no device, so for a sale of another device nothing is learnt by asking.
  if (!isOwn(device)) return null;
  let isUnreachable = false;
  const asked = await refetchCursor({
    onUnreachable: () => {
      isUnreachable = true;
    },
  });
  return asked ?? (isUnreachable ? 'unreachable' : null);
}

/**
 * Within 25 seconds of its first such conflict the sale stays transient. After that it goes to
 * quarantine, and the time is forgotten so that a later retry gets the full wait again.
 */
function waitForNumber({ clientEventId }: SaleEntry, error: string): DrainOutcome {
  const since = firstConflicts.get(clientEventId) ?? Date.now();
  firstConflicts.set(clientEventId, since);
  if (Date.now() - since < PATIENCE_MS) return { outcome: 'transient', error };
  firstConflicts.delete(clientEventId);
  return { outcome: 'quarantine', error };
}
