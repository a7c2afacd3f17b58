/*
 * Works out what a blocked sign-out shows: a row for each thing in the way and the buttons that
 * lead on. The plan says what blocks, the step says how far the person has got, and inTill
 * separates the till from the gate. A confirming step counts only where its own conditions hold;
 * otherwise the buttons are those of "explain".
 */
import type { Translate } from '../../i18n/translate';
import type { BlockedSignOut } from '../signOutPlan';

/** "explain" shows what is in the way; the others ask before something is thrown away. */
export type BlockedStep = 'explain' | 'pin' | 'confirmCarts';

export interface BlockedRow {
  id: 'unsent' | 'bookings' | 'failed' | 'carts';
  n?: number;
}

export interface BlockedButton {
  id:
    | 'syncFirst'
    | 'discardFailed'
    | 'lockPos'
    | 'discardCarts'
    | 'back'
    | 'confirmDiscardCarts'
    | 'cancelDiscard';
  n?: number;
}

/**
 * Only the number of failed writes matters here, so their type is left open.
 */
type Blockers = Omit<BlockedSignOut, 'kind' | 'failed'> & { failed: readonly unknown[] };

export function signOutBlockedRows(plan: Blockers): BlockedRow[] {
  // A blocker that is absent leaves false in its place, which the filter below takes out; the
  // order stays.
  const rows: (BlockedRow | false)[] = [
    plan.unsent > 0 && { id: 'unsent', n: plan.unsent },
    plan.pendingBookings > 0 && { id: 'bookings', n: plan.pendingBookings },
    plan.failed.length > 0 && { id: 'failed', n: plan.failed.length },
    plan.unfinishedCarts && { id: 'carts' },
  ];
  return rows.filter((row) => row !== false);
}

export function signOutBlockedRowCopy(
  { id, n }: BlockedRow,
  t: Translate,
  { service = false }: { service?: boolean } = {},
): { label: string; hint: string } {
  // Only carts have a second wording: with service the key ends in "cartsService", and its hint in
  // "cartsServiceHint".
  const key = `signOutBlocked.row.${id}${id === 'carts' && service ? 'Service' : ''}`;
  return { label: t(key, n === undefined ? undefined : { n }), hint: t(`${key}Hint`) };
}

/** In the till, refused writes are thrown away only by somebody who shows a PIN. */
export const showsDiscardPin = (plan: Blockers, step: BlockedStep, inTill: boolean): boolean =>
  step === 'pin' && inTill && plan.canDiscardFailed;

/**
 * Carts can be thrown away at the gate but not in the till, the reverse of showsDiscardPin.
 */
export const isConfirmingCarts = (plan: Blockers, step: BlockedStep, inTill: boolean): boolean =>
  step === 'confirmCarts' && !inTill && plan.unfinishedCarts;

export function signOutBlockedButtons(plan: Blockers, step: BlockedStep, inTill: boolean): BlockedButton[] {
  // While the PIN is asked for, no button is offered from here.
  if (showsDiscardPin(plan, step, inTill)) return [];
  if (isConfirmingCarts(plan, step, inTill)) return [{ id: 'confirmDiscardCarts' }, { id: 'cancelDiscard' }];
  // In the till, unfinished carts also take away 'lockPos'. With carts alone in the way, 'back' is
  // all that remains.
  const offered: (BlockedButton | false)[] = inTill
    ? [
        plan.unsent > 0 && { id: 'syncFirst' },
        plan.canDiscardFailed && { id: 'discardFailed', n: plan.failed.length },
        !plan.unfinishedCarts && { id: 'lockPos' },
      ]
    : [plan.unfinishedCarts && { id: 'discardCarts' }];
  return [...offered.filter((button) => button !== false), { id: 'back' }];
}
