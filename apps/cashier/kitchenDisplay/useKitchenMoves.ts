/*
 * Turns taps on cards, on the pass strip and in the lists into moves on the board. Each handler
 * builds a label and a plan, and hands both to `board.move`. Failures are reported in one place,
 * through `onMoveEnded`, while serving and restoring also wait for their own result. Taps too soon
 * after a change are dropped: the cards' lock is set by the caller through `lock`, the strip's by
 * serving itself.
 */
import type { KitchenTicketRow } from '@meradin/wire/kitchen/kitchenTickets';
import { useCallback, useEffect, useRef } from 'react';
import { useT } from '../i18n/I18nProvider';
import { useToast } from '../kit/toast/useToast';
import type { RiwayatOrder } from './board/riwayatOrders';
import type { BoardRound, PassChip } from './board/rounds';
import { partLabel } from './card/partLabel';
import { whoLabel } from './card/roundIdentity';
import type { KitchenBoard } from './kitchenBoard';
import { cleanupPlan, recallPlan, restorePlan, servePlan, siapPlan } from './moves/plans';

/** After cards have moved, a tap that was meant for one would hit another. */
const TAP_LOCK_MS = 500;

/** What taps do, each with its way back. */
export function useKitchenMoves(board: KitchenBoard) {
  const t = useT();
  const toast = useToast();
  /** Cards have just moved: a tap may have been meant for another one. */
  const lockedUntil = useRef(0);
  // Kept apart from the cards' lock, so that serving from the strip doesn't block taps on the
  // board.
  const stripLockedUntil = useRef(0);

  // What `onMoveEnded` returns becomes the cleanup of the effect, so it has to be the way to
  // unsubscribe.
  useEffect(
    () =>
      board.onMoveEnded(({ result, code, who }) => {
        if (result === 'changedElsewhere') toast.show(t('kitchenMode.bump.changedElsewhere', { who }));
        if (result === 'failed') {
          // A revoked device gets its own message, since trying again won't help there.
          const key = code === 'device_revoked' ? 'unpaired' : 'failed';
          toast.show(t(`kitchenMode.bump.${key}`, { who }), { tone: 'warn' });
        }
      }),
    [board, toast, t],
  );

  const siap = useCallback(
    (round: BoardRound, lines: readonly KitchenTicketRow[]) => {
      // Lines are matched as objects below, so they must be the round's own and not copies. Two of
      // three lines leave the card standing; all three take it away.
      const who = partLabel(t, round, lines);
      // Only the whole card leaves the board.
      const leaves = round.lines.every((line) => lines.includes(line));
      const plan = siapPlan(round, lines, t('kitchenMode.undo.toPass', { who }));
      const moved = board.move(plan, who, leaves ? round : undefined);
      // Not awaited: the card is dismissed as soon as the board has taken the move, before its
      // outcome is known.
      if (moved && leaves) board.dismissOf(round);
    },
    [board, t],
  );
  const clear = useCallback(
    (rounds: readonly BoardRound[]) => {
      // All rounds go in one move, under one label with their names joined by commas.
      const who = rounds.map((round) => whoLabel(t, round)).join(', ');
      void board.move(cleanupPlan(rounds, t('kitchenMode.undo.served', { who })), who);
    },
    [board, t],
  );
  return {
    lock: useCallback(() => {
      // Locked at 10,000, taps on cards count again from 10,500.
      lockedUntil.current = Date.now() + TAP_LOCK_MS;
    }, []),
    siap,
    siapOnBoard: useCallback(
      (round: BoardRound, lines: readonly KitchenTicketRow[]) => {
        // A tap during the lock is dropped, not kept for later. The plain `siap` has no such
        // check.
        if (Date.now() >= lockedUntil.current) siap(round, lines);
      },
      [siap],
    ),
    async serve(chip: PassChip) {
      if (Date.now() < stripLockedUntil.current) return;
      // Set before the first await, or a second quick tap could get in while this one is waiting.
      stripLockedUntil.current = Date.now() + TAP_LOCK_MS;
      const who = whoLabel(t, chip);
      // Made ready a moment ago: the server has to know that first, and may have refused it.
      await board.moves.whenIdle(chip.readyLines.map(({ item_id }) => item_id));
      // Read from the board after the wait, because the chip still shows the lines as they were at
      // the tap. Of three lines with one refused, the other two are served.
      const ready = new Set(
        board.state.get().rows.flatMap((row) => (row.state === 'ready' ? row.item_id : [])),
      );
      const readyLines = chip.readyLines.filter(({ item_id }) => ready.has(item_id));
      const plan = servePlan({ ...chip, readyLines }, t('kitchenMode.undo.served', { who }));
      // Only a confirmed move is noted as served, not one that is still waiting.
      if ((await board.move(plan, who))?.result === 'success') board.noteServed(who);
    },
    recall(chip: PassChip) {
      const who = whoLabel(t, chip);
      void board.move(recallPlan(chip, t('kitchenMode.undo.recalled', { who })), who);
    },
    clear,
    clearOnBoard: useCallback(
      (round: BoardRound) => {
        if (Date.now() >= lockedUntil.current) clear([round]);
      },
      [clear],
    ),
    /** False when the list of the served has to be read anew. */
    async restore(order: RiwayatOrder): Promise<boolean> {
      // The lines are given back to the board first, then moved.
      const who = whoLabel(t, order);
      board.restore(order.lines);
      const moved = board.move(restorePlan(order.orderId, order.lines), who);
      // No result at all counts as failed. A waiting move returns true but shows no message of
      // success yet.
      const { result } = (await moved) ?? { result: 'failed' };
      if (result === 'success') toast.show(t('kitchenMode.riwayat.restored', { who }), { tone: 'success' });
      return result === 'success' || result === 'waiting';
    },
  };
}
