import type { OutboxEntry } from '../api/outbox/entry';
import { isDeviceRevokedEntry, movesMoney } from '../api/outbox/kinds';
import type { Translate } from '../i18n/translate';
import type { CashierTheme } from '../kit/theme/cashierTheme';
import { STUCK_HOURS } from './stuck';
import type { BoardCard, BoardLane, HeldCard, LaneId } from './syncBoard';
import { isAttendanceEntry } from './syncErrorCopy';

/** The name of a business that is not the active one; "" when the device has never heard it. */
export type NameOf = (tenantId: string | null) => string;

export const laneTitle = (lane: LaneId, t: Translate): string =>
  t(`sync.lane.${lane}`, { hours: STUCK_HOURS });

/** Whether sending everything again could help: not what a removed device was refused. */
export const canRetryAllRejected = (cards: readonly BoardCard[]): boolean =>
  cards.some((card) => card.kind === 'entry' && !isDeviceRevokedEntry(card.entry));

export function laneHint({ id, cards }: BoardLane, t: Translate, serverDown: boolean): string {
  if (id === 'rejected' && !canRetryAllRejected(cards)) return t('sync.lane.rejectedRevokedHint');
  if (id === 'waiting' && serverDown) return t('sync.lane.waitingServerHint');
  return t(`sync.lane.${id}Hint`);
}

export const heldLabel = ({ tenantId }: Pick<HeldCard, 'tenantId'>, nameOf: NameOf, t: Translate): string =>
  nameOf(tenantId) || t('sync.held.unnamed');

export const laneTone = (lane: LaneId, theme: CashierTheme): string =>
  ({
    rejected: theme.tonesRose.fg,
    stale: theme.tonesGold.fg,
    waiting: theme.tonesGold.fg,
    sending: theme.brandText,
    held: theme.textMuted,
    noBusiness: theme.textMuted,
  })[lane];

/** What a person can do about a refused entry. */
export function rejectedHelpKey(entry: OutboxEntry): string {
  const { lastError = '' } = entry;
  if (isDeviceRevokedEntry(entry)) return 'sync.help.revoked';
  if (entry.kind === 'receiptPhoto') {
    return lastError.includes('receipt_photo_parent_parked') ? 'sync.help.photoParent' : 'sync.help.photo';
  }
  if (isAttendanceEntry(entry)) return 'sync.help.attendance';
  if (lastError.includes('not yet synced')) return 'sync.help.parent';
  return movesMoney(entry) ? 'sync.help.money' : 'sync.help.other';
}
