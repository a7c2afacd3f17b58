import type { BookName, MenuBookData } from './bookTypes';
import { scriptSafeJson } from './scriptSafeJson';

/** A dish as the guests ordered it in the book. */
export interface GuestLine {
  itemId: string;
  variantId?: string;
  qty: number;
  modifierIds: string[];
  note?: string;
}

/** What the guests order in one go. The page makes the `cid`, and keeps it until the round is answered. */
export interface GuestRound {
  cid: string;
  lines: GuestLine[];
  note?: string;
}

/** Chosen, and not ordered yet. */
export interface GuestDraft {
  lines: GuestLine[];
  note: string;
}

export type CallReason = 'call' | 'bill';
export type HapticKind = 'light' | 'success';

/** From the page to the till. */
export type MenuBookMessage =
  | { t: 'ready' }
  | { t: 'fail'; why: string }
  | ({ t: 'submit' } & GuestRound)
  | { t: 'call'; reason: CallReason }
  | { t: 'orders' }
  | { t: 'exit'; draft?: GuestDraft; unsettled?: (GuestRound & { note: string })[] }
  | { t: 'haptic'; kind: HapticKind }
  | { t: 'stale'; code: string }
  | { t: 'check'; cid: string }
  | { t: 'pong'; n?: number };

export type RoundRefusal =
  'table_busy' | 'bill_splitting' | 'till_refused' | 'items_unavailable' | 'note_too_long';

/**
 * Who has an order by now: the cooks, or only the staff. "unsent": nobody, until there is a connection again. "unpaid":
 * the cooks get it once it is paid.
 */
export type RoundStand = 'inKitchen' | 'withStaff' | 'unsent' | 'unpaid';

/** What became of an order. */
export type GuestRoundResult =
  | {
      ok: true;
      /** In the till's cart. */
      lineIds: string[];
      stand: RoundStand;
    }
  | {
      ok: false;
      code: RoundRefusal;
      /** Of "items_unavailable". */
      itemIds?: string[];
    };

export interface GuestBillLine {
  lineId: string;
  itemId?: string;
  variantId?: string;
  name: BookName;
  qty: number;
  amount: number;
  /** Ordered in the book, not by the staff. */
  byGuests?: boolean;
  /** "waiting" and "refused" are of a round that no server has yet; the others tell how far the kitchen is. */
  state?: 'waiting' | 'refused' | 'inKitchen' | 'ready' | 'served';
}

export interface GuestBill {
  lines: GuestBillLine[];
  /** With taxes and rounding; null while nobody knows it. */
  total: number | null;
  /** Of it; missing while that is nothing. */
  paid?: number;
  /** Where they sit by now. */
  tableCode?: string;
}

/** From the till to the page. */
export type HostMessage =
  /** What the guests see from now on. */
  | { t: 'menu'; data: MenuBookData }
  | { t: 'bill'; bill: GuestBill }
  | { t: 'placed'; cid: string; lineIds: string[]; stand: RoundStand }
  | { t: 'refused'; cid: string; code: RoundRefusal; itemIds?: string[] }
  /** Nobody knows what became of it: the page sends the same round again. */
  | { t: 'unanswered'; cid: string }
  | { t: 'called'; reason: CallReason; retryAfterS: number; devices: number }
  | { t: 'callFailed'; reason: CallReason; retryAfterS?: number }
  | { t: 'online'; online: boolean }
  | { t: 'visible'; visible: boolean }
  | { t: 'ping'; n: number };

/** The page's function that takes the till's messages. */
export const RECV_FN = '__menuBookMsg';

export const encodeHostMessage = (message: HostMessage): string => scriptSafeJson(message);

type Fields = Record<string, unknown>;
const MAX_QTY = 999;

const isFields = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && !Array.isArray(value);
const textOf = (value: unknown): string | undefined =>
  typeof value === 'string' && value !== '' ? value : undefined;

function lineOf(value: unknown): GuestLine | null {
  if (!isFields(value)) return null;
  const itemId = textOf(value.itemId);
  const { qty, modifierIds: ids } = value;
  const modifierIds = Array.isArray(ids) ? ids : [];
  if (!itemId || !Number.isInteger(qty) || Number(qty) < 1 || Number(qty) > MAX_QTY) return null;
  if (!modifierIds.every(textOf)) return null;
  const variantId = textOf(value.variantId);
  const note = textOf(value.note);
  return { itemId, qty: Number(qty), modifierIds, ...(variantId && { variantId }), ...(note && { note }) };
}

/** All of them or none. */
function linesOf(value: unknown): GuestLine[] | null {
  if (!Array.isArray(value) || value.length === 0) return null;
  const lines = value.map(lineOf);
  return lines.every((line) => line !== null) ? lines : null;
}

function roundOf(value: unknown): (GuestRound & { note: string }) | null {
  if (!isFields(value)) return null;
  const cid = textOf(value.cid);
  const lines = linesOf(value.lines);
  return cid && lines ? { cid, lines, note: textOf(value.note) ?? '' } : null;
}

/** An exit always counts: what is wrong with its parts is left out. */
function exitOf({ draft, unsettled }: Fields): MenuBookMessage {
  const lines = isFields(draft) ? linesOf(draft.lines) : null;
  const rounds = Array.isArray(unsettled) ? unsettled.flatMap((each) => roundOf(each) ?? []) : [];
  return {
    t: 'exit',
    ...(lines && { draft: { lines, note: textOf((draft as Fields).note) ?? '' } }),
    ...(rounds.length > 0 && { unsettled: rounds }),
  };
}

const readers: {
  [T in MenuBookMessage['t']]: (fields: Fields) => Extract<MenuBookMessage, { t: T }> | null;
} = {
  ready: () => ({ t: 'ready' }),
  fail: ({ why }) => ({ t: 'fail', why: textOf(why) ?? '' }),
  submit(fields) {
    const round = roundOf(fields);
    if (!round) return null;
    const { note, ...rest } = round;
    return { t: 'submit', ...rest, ...(note && { note }) };
  },
  call: ({ reason }) => ({ t: 'call', reason: reason === 'bill' ? 'bill' : 'call' }),
  orders: () => ({ t: 'orders' }),
  exit: (fields) => exitOf(fields) as Extract<MenuBookMessage, { t: 'exit' }>,
  haptic: ({ kind }) => ({ t: 'haptic', kind: kind === 'success' ? 'success' : 'light' }),
  stale({ code }) {
    const known = textOf(code);
    return known ? { t: 'stale', code: known } : null;
  },
  check({ cid }) {
    const known = textOf(cid);
    return known ? { t: 'check', cid: known } : null;
  },
  pong: ({ n }) => ({ t: 'pong', ...(typeof n === 'number' && { n }) }),
};

/** What the page said; null for anything that it can't have meant. Never throws. */
export function parseRuntimeMessage(data: unknown): MenuBookMessage | null {
  const value = typeof data === 'string' ? parseText(data) : data;
  if (!isFields(value) || typeof value.t !== 'string' || !Object.hasOwn(readers, value.t)) return null;
  return readers[value.t as MenuBookMessage['t']](value);
}

function parseText(text: string): unknown {
  if (text === 'ready') return { t: 'ready' };
  if (text.startsWith('fail')) return { t: 'fail', why: text.slice('fail'.length).replace(/^:/, '') };
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}
