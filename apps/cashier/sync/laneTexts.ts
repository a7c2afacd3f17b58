import { errorStatus, isNotFromApi } from '../api/http/errors';
import type { OutboxEntry, OutboxEntryKind } from '../api/outbox/queue/entry';
import {
  isDeviceRevokedEntry,
  isOvertaken,
  isPaidTwice,
  isTooLate,
  movesMoney,
} from '../api/outbox/queue/kinds';
import { canRecordMissed } from '../api/outbox/refused/missedRental';
import { lastKnownTenantName } from '../api/storage/tenantNames';
import type { Translate } from '../i18n/translate';
import type { CashierTheme } from '../kit/theme/cashierTheme';
import { mismatchHeldNote } from '../session/workplace/outboxMismatch';
import type { HeldOwnerAccess } from '../session/workplace/useHeldOwnerAccess';
import { handsBack } from './entryTexts';
import { STUCK_HOURS } from './stuck';
import type { BoardCard, BoardLane, HeldCard, LaneId } from './syncBoard';
import { isAttendanceEntry } from './syncErrorCopy';

export const laneTitle = (lane: LaneId, t: Translate): string =>
  t(`sync.lane.${lane}`, { hours: STUCK_HOURS });

/** Whether sending everything again could help: not what a removed device was refused. */
export const canRetryAllRejected = (cards: readonly BoardCard[]): boolean =>
  cards.some((card) => card.kind === 'entry' && !isDeviceRevokedEntry(card.entry));

/** What decides about sending, beside the entries themselves. */
export interface Surroundings {
  serverDown: boolean;
  heldAccess: HeldOwnerAccess;
}

export function laneHint({ id, cards }: BoardLane, t: Translate, around: Surroundings): string {
  if (id === 'held') return t(heldHowKey(cards.filter(isHeld), around.heldAccess));
  if (id === 'rejected' && !canRetryAllRejected(cards)) return t('sync.lane.rejectedRevokedHint');
  if (id === 'waiting' && around.serverDown) return t('sync.lane.waitingServerHint');
  return t(`sync.lane.${id}Hint`);
}

const isHeld = (card: BoardCard): card is HeldCard => card.kind === 'held';

/** How the work of other businesses gets on its way, or why it can't from here. */
export function heldHowKey(cards: readonly HeldCard[], access: HeldOwnerAccess): string {
  const [note, ...others] = new Set(cards.map(({ tenantId }) => mismatchHeldNote(tenantId, access)));
  return note && others.length === 0 ? `sync.held.${note}` : 'sync.held.open';
}

export const heldLabel = ({ tenantId }: HeldCard, t: Translate): string =>
  lastKnownTenantName(tenantId) || t('sync.held.unnamed');

export const laneTone = (lane: LaneId, theme: CashierTheme): string =>
  ({
    rejected: theme.tonesRose.fg,
    stale: theme.tonesGold.fg,
    waiting: theme.tonesGold.fg,
    sending: theme.brandText,
    held: theme.textMuted,
    noBusiness: theme.textMuted,
  })[lane];

/** What a person can do about an entry that still waits: mostly nothing, unless the server wants a shift or a person. */
export function waitingHelpKey({ lastError = '' }: OutboxEntry, lane: LaneId): string {
  const status = isNotFromApi(lastError) ? null : errorStatus(lastError);
  if (status === 401 || status === 403 || /no_open_shift|waiting_for_owner/.test(lastError)) {
    return 'sync.help.afterThat';
  }
  return lane === 'stale' ? 'sync.help.stale' : 'sync.help.waiting';
}

/** What a person can do about a refused entry. */
export function rejectedHelpKey(entry: OutboxEntry): string {
  const { lastError = '' } = entry;
  if (isDeviceRevokedEntry(entry)) return 'sync.help.revoked';
  if (entry.kind === 'receiptPhoto') {
    return lastError.includes('receipt_photo_parent_parked') ? 'sync.help.photoParent' : 'sync.help.photo';
  }
  if (isAttendanceEntry(entry)) return 'sync.help.attendance';
  if (canRecordMissed(entry)) return 'sync.help.missedRental';
  if (/not[ _](yet )?synced/.test(lastError)) return 'sync.help.parent';
  if (isPaidTwice(entry)) return handsBack(entry) ? 'titipanNeeds.backTwiceBody' : 'sync.help.paidTwice';
  if (isOvertaken(entry)) return 'sync.help.overtaken';
  if (isTooLate(entry)) return TOO_LATE[entry.kind] ?? 'sync.help.billDone';
  if (entry.kind === 'closeShift' && /variance_requires|override/.test(lastError))
    return 'sync.help.closeAgain';
  return movesMoney(entry) ? 'sync.help.money' : 'sync.help.other';
}

/** What is left to do once the bill or the shift is over; of most changes, nothing. */
const TOO_LATE: Partial<Record<OutboxEntryKind, string>> = {
  partialPayment: 'sync.help.paidLate',
  addLines: 'sync.help.linesLate',
  orderAbsorb: 'sync.help.joinedLate',
  tillMovement: 'sync.help.movementLate',
  refundOrder: 'sync.help.refundLate',
};
