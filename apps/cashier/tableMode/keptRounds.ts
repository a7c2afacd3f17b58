import { pickName } from '@meradin/domain/catalog/localizedName';
import { deleteSync, getStringSync, setStringSync } from '../api/storage/fastStorage';
import { KEPT_ROUNDS_KEY } from '../api/storage/keys';
import type { Translate } from '../i18n/translate';
import type { GuestLine } from '../menuBook/messages';

/** An order of guests, kept on the device until the till has placed it. */
export interface KeptRound {
  cid: string;
  outletId: string;
  tableId: string;
  /** Of the run in which they ordered: they may have moved to another table since. */
  since?: number;
  lines: GuestLine[];
  note: string;
  at: number;
  /** The table's bill when it was kept. */
  billId: string | null;
  /** By item, as the book showed them: one may have left the menu since. */
  names?: Record<string, string>;
  /** The staff was told that it could not be placed. */
  shown?: boolean;
}

export const KEPT_ROUND_TTL_MS = 24 * 60 * 60 * 1000;

interface TextStore {
  get: (key: string) => string | null;
  set: (key: string, value: string) => void;
  del: (key: string) => void;
}

const isRound = (value: KeptRound | null): value is KeptRound =>
  [value?.cid, value?.outletId, value?.tableId].every((id) => typeof id === 'string') &&
  Array.isArray(value?.lines);

export function createKeptRoundStore({ get, set, del }: TextStore) {
  function read(): KeptRound[] {
    try {
      const stored = JSON.parse(get(KEPT_ROUNDS_KEY) ?? '[]');
      return Array.isArray(stored) ? stored.filter(isRound) : [];
    } catch {
      return [];
    }
  }

  function write(rounds: readonly KeptRound[]): void {
    try {
      if (rounds.length > 0) set(KEPT_ROUNDS_KEY, JSON.stringify(rounds));
      else del(KEPT_ROUNDS_KEY);
    } catch (error) {
      console.warn('table mode: an order of guests was not kept', error);
    }
  }

  return {
    put: (round: KeptRound) => write([...read().filter(({ cid }) => cid !== round.cid), round]),
    remove(cid: string) {
      const rounds = read();
      const others = rounds.filter((round) => round.cid !== cid);
      if (others.length < rounds.length) write(others);
    },
    has: (cid: string) => read().some((round) => round.cid === cid),
    markShown(cids: readonly string[]) {
      if (cids.length === 0) return;
      write(read().map((round) => (cids.includes(round.cid) ? { ...round, shown: true } : round)));
    },
    /** Those of the guests who had the device since then, and what their bill still misses. Forgets older ones. */
    forHandBack(outletId: string, tableId: string, since: number, now: number, billId?: string | null) {
      const rounds = read();
      const isTheirs = (round: KeptRound) =>
        round.outletId === outletId && (round.tableId === tableId || round.since === since);
      const isFresh = (round: KeptRound) =>
        now - round.at <= KEPT_ROUND_TTL_MS &&
        (!isTheirs(round) ||
          round.at >= since ||
          (round.shown === true && round.billId !== null && round.billId === billId));
      const fresh = rounds.filter(isFresh);
      if (fresh.length < rounds.length) write(fresh);
      return fresh.filter(isTheirs);
    },
    clear: () => write([]),
  };
}

const kept = createKeptRoundStore({ get: getStringSync, set: setStringSync, del: deleteSync });
export const mejaKeptRounds = () => kept;

type Named = Parameters<typeof pickName>[0];
export const keptItemName = (item: Named | undefined): string => (item ? pickName(item, 'id-ID') : '');

/** Which dishes of the guests the staff has to key again. Null when there are none. */
export function keptRoundsNotice(
  rounds: readonly Pick<KeptRound, 'lines' | 'names'>[],
  nameOf: (itemId: string) => string,
  t: Translate,
): string | null {
  const lines = rounds.flatMap(({ lines, names }) =>
    lines.map(({ itemId, qty }) => ({
      qty,
      name: names?.[itemId]?.trim() || nameOf(itemId) || t('meja.pin.keptGoneItem'),
    })),
  );
  if (lines.length === 0) return null;
  const dishes = lines.reduce((sum, { qty }) => sum + qty, 0);
  return t('meja.pin.keptTpl', { dishes, list: lines.map(({ qty, name }) => `${qty}× ${name}`).join(', ') });
}
