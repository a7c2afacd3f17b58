import type { OrderLine } from '@meradin/wire/bills/orders';
import { clockNow } from '../http/serverClock';

export const CANCEL_REASON_MAX = 80;

/** Why and with whose approval a line that was sent already is cancelled. */
export interface LineCancel {
  reason?: string;
  approverUserId?: string;
  authoredOffline?: boolean;
  overrideToken?: string;
  overrideExpiresAt?: string;
}

/** What a cancel adds to the headers and the body of its request. */
export function lineCancelWire(cancel: LineCancel, now = clockNow()) {
  const { approverUserId, authoredOffline, overrideToken, overrideExpiresAt } = cancel;
  const reason = normalizeCancelReason(cancel.reason);
  const isTokenAlive = Boolean(overrideToken) && Date.parse(overrideExpiresAt ?? '') > now;
  return {
    headers: { ...(isTokenAlive && { 'X-Manager-Override': `Bearer ${overrideToken}` }) },
    body: {
      ...(reason && { reason }),
      ...(approverUserId && { approver_user_id: approverUserId, actor_authenticated_offline: true }),
      ...(authoredOffline && { authored_offline: true }),
    },
  };
}

/** Counted by characters as people see them, so that no emoji is cut in half. */
export const normalizeCancelReason = (text = ''): string =>
  [...text.trim()].slice(0, CANCEL_REASON_MAX).join('').trimEnd();

/** The line as the till had sent it. */
export interface SentLine {
  local_id?: string;
  item_id?: string;
  item_variant_id?: string | null;
  open_name?: string;
  quantity?: number;
  unit_price_minor?: number;
  modifiers?: string[];
  note?: string;
}

/**
 * Finds a line on the bill that the till knew no id for. Equal lines are as good as each other; those that the
 * kitchen hasn't started go first.
 */
export function findSentLine(lines: readonly OrderLine[], sent: SentLine): OrderLine | undefined {
  const standing = lines.filter(({ kitchen_state }) => kitchen_state !== 'cancelled');
  const same = sent.local_id
    ? standing.filter(({ local_id }) => local_id === sent.local_id)
    : standing.filter((line) => isSameOrder(line, sent));
  return same.find(({ kitchen_state }) => kitchen_state === 'pending' || kitchen_state === 'held') ?? same[0];
}

export const pickServerLineToCancel = (lines: readonly OrderLine[], sent: SentLine): string | null =>
  findSentLine(lines, sent)?.id ?? null;

const isSameOrder = (line: OrderLine, sent: SentLine): boolean =>
  line.item_id === (sent.item_id ?? '') &&
  (line.item_variant_id ?? '') === (sent.item_variant_id ?? '') &&
  (Boolean(line.item_id) || line.name === sent.open_name) &&
  Number(line.quantity) === sent.quantity &&
  line.unit_price === sent.unit_price_minor &&
  (line.note ?? '') === (sent.note ?? '') &&
  String(line.modifiers) === String(sent.modifiers ?? []);
