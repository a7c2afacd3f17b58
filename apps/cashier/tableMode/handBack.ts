import { deleteSync, getStringSync, setStringSync } from '../api/storage/fastStorage';
import { MEJA_HANDBACK_KEY } from '../api/storage/keys';
import type { Translate } from '../i18n/translate';
import { createStore, useStore } from '../platform/createStore';

/** What a device that was with guests owes the staff: a PIN, and then the guests' table. */
export interface MejaHandBack {
  outletId: string;
  table: { id: string; code: string };
  rounds: number;
  dishes: number;
  since?: number;
  /** On which the guests ordered. */
  billId?: string | null;
  /** Ordered, and not placed when the guests gave the device back. */
  unsentRounds?: number;
  unsentDishes?: number;
  /** Somebody has taken the device back; the till hasn't opened the table yet. */
  pinShown?: true;
}

/** None while the guests have the device: then only the store knows, for a start after a crash. */
const owed = createStore<MejaHandBack | null>(null, 'device');
export const peekMejaHandBack = owed.get;
export const subscribeMejaHandBack = owed.subscribe;
export const useMejaHandBack = (): MejaHandBack | null => useStore(owed);

/** Notices of the till wait until staff have the device again. */
let releaseToasts: (() => void) | undefined;

function readStored(): MejaHandBack | null {
  try {
    const stored = JSON.parse(getStringSync(MEJA_HANDBACK_KEY) ?? 'null');
    const isWhole =
      typeof stored?.outletId === 'string' &&
      typeof stored.table?.id === 'string' &&
      typeof stored.table.code === 'string';
    return isWhole ? stored : null;
  } catch {
    return null;
  }
}

function write(record: MejaHandBack | null): void {
  try {
    if (record) setStringSync(MEJA_HANDBACK_KEY, JSON.stringify(record));
    else deleteSync(MEJA_HANDBACK_KEY);
  } catch (error) {
    console.warn('table mode: the hand-back was not kept', error);
  }
}

function forget(): void {
  write(null);
  letToastsGo();
  owed.set(null);
}

function letToastsGo(): void {
  const release = releaseToasts;
  releaseToasts = undefined;
  release?.();
}

/** The guests are done. `onStaff` runs as soon as somebody has shown a PIN, or nobody is asked for one any more. */
export function setMejaHandBack(record: MejaHandBack, onStaff?: () => void): void {
  letToastsGo();
  releaseToasts = onStaff;
  write(record);
  owed.set(record);
}

/** While the guests order: should the program end now, the next start asks for a PIN and knows the table. */
export const markMejaHandBackPending = (record: MejaHandBack): void => write(record);

/** For a round that is answered only after the guests gave the device back. */
export function patchMejaHandBack(
  outletId: string,
  tableId: string,
  change: (record: MejaHandBack) => MejaHandBack,
): void {
  const record = owed.get();
  if (record?.outletId !== outletId || record.table.id !== tableId) return;
  const next = change(record);
  write(next);
  owed.set(next);
}

/** For the till that opens the table. Whoever has work to do with it does that first: this forgets the record. */
export function takeMejaHandBack(outletId: string): MejaHandBack | null {
  const record = owed.get();
  if (record?.outletId !== outletId) return null;
  clearMejaHandBack();
  return record;
}

export function clearMejaHandBack(): void {
  if (owed.get()) forget();
}

/** Somebody has shown a PIN. The record stays until the till has taken it, should the program end in between. */
export function noteMejaPinShown(): void {
  const stored = readStored();
  write(stored && { ...stored, pinShown: true });
  letToastsGo();
  owed.set((record) => record && { ...record, pinShown: true });
}

export const mejaHandBackAwaitingPin = (): boolean =>
  getStringSync(MEJA_HANDBACK_KEY) !== null && !readStored()?.pinShown;

/** At the start, before the gate decides who may go straight on. */
export function restoreMejaHandBack(): void {
  const stored = readStored();
  if (!stored || owed.get()) return;
  const count = (value: unknown) => (typeof value === 'number' ? value : 0);
  owed.set({ ...stored, rounds: count(stored.rounds), dishes: count(stored.dishes) });
}

/** Somebody has signed out, or moved the device to another outlet: nobody is asked for anything. */
export const abandonModeMeja = forget;

/** "2 pesanan, 5 menu dari tamu · 1 pesanan belum sampai ke dapur" */
export function handBackSummary(record: MejaHandBack, t: Translate): string {
  const { rounds, dishes, unsentRounds = 0, unsentDishes = 0 } = record;
  const parts = [
    rounds > 0 && t('meja.pin.summary', { rounds, dishes }),
    unsentRounds > 0 && t('meja.pin.unsent', { rounds: unsentRounds, dishes: unsentDishes }),
  ].filter((part) => part !== false);
  return parts.join(' · ') || t('meja.pin.summaryNone');
}
