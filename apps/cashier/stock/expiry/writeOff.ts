import type { PadUnit } from '@meradin/domain/stock/stockUnits';
import type { ExpiryRow } from '@meradin/wire/stock/inventory';
import { errorStatus, gotNoAnswer } from '../../api/http/errors';
import { writeOffBatch } from '../../api/stock/stockBatches';
import { newClientEventId } from '../../api/write/clientEventId';
import { createStore } from '../../platform/createStore';

/** What somebody throws away of a batch. */
export interface WriteOff {
  batch: ExpiryRow;
  unit: PadUnit;
  text: string;
  note?: string;
  /** Kept until the server answers, so that it can be sent again. */
  eventId: string;
  /** It was sent and nobody knows whether it arrived. */
  isUnsure?: true;
}

/** Above the view: it must not be forgotten that something may have been thrown away already. */
export const writeOff = createStore<WriteOff | null>(null);

/** One that may have been booked comes first. */
export const openWriteOff = (batch: ExpiryRow, unit: PadUnit, text: string): void =>
  writeOff.set((open) => (open?.isUnsure ? open : { batch, unit, text, eventId: newClientEventId() }));

export const closeWriteOff = (): void => writeOff.set((open) => (open?.isUnsure ? open : null));

export const typeWriteOff = (text: string): void =>
  writeOff.set((open) => (open && !open.isUnsure ? { ...open, text } : open));

export const noteWriteOff = (note: string): void =>
  writeOff.set((open) => (open && !open.isUnsure ? { ...open, note } : open));

/** Answers by what it is undone; nothing from servers that can't. */
export async function sendWriteOff(
  outlet_id: string,
  quantity: number,
  approval?: string,
): Promise<string | undefined> {
  const open = writeOff.get();
  if (!open) return;
  const { batch, eventId: client_event_id, note } = open;
  const { id: batch_id, item_variant_id } = batch;
  const body = {
    client_event_id,
    outlet_id,
    item_variant_id,
    batch_id,
    quantity: String(quantity),
    ...(note && { note }),
  };
  try {
    const answer = await writeOffBatch(body, approval);
    // Another batch may have been opened meanwhile.
    writeOff.set((now) => (now?.eventId === client_event_id ? null : now));
    return answer?.waste_id;
  } catch (error) {
    const isUnsure = gotNoAnswer(error) || (errorStatus(error) ?? 0) >= 500;
    writeOff.set({ ...open, isUnsure: isUnsure || undefined });
    throw error;
  }
}
