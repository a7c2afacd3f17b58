/*
 * Builds the handlers that a card on the order board calls: opening it, moving its lines one step
 * on, and bringing its bill back to the till. The kitchen move runs unawaited and only speaks up
 * when it fails; resuming ends by switching the view.
 */
import { useMemo } from 'react';
import type { ActiveTab } from '../api/bills/tabsView';
import { translateApiError } from '../api/http/translateApiError';
import { moveKitchenLines } from '../api/kitchen/kitchenMoves';
import { resumeTab } from '../bills/resumeTab';
import { useT } from '../i18n/I18nProvider';
import { useToast } from '../kit/toast/useToast';
import { openView } from '../shell/currentView';
import type { CardActions } from './BoardCardView';
import { ADVANCE, advanceableLineIds, type BoardCard } from './boardCards';

/** The same functions for as long as possible, so that a card is drawn anew only when it has changed. */
export function useCardActions(outletId: string, onOpen: CardActions['onOpen']): CardActions {
  const t = useT();
  const toast = useToast();
  return useMemo(
    () => ({
      onOpen,
      onAdvance(card: BoardCard) {
        // No step follows this status, so it returns before ADVANCE is looked up.
        if (card.status === 'tersaji') return;
        moveKitchenLines(outletId, advanceableLineIds(card), ADVANCE[card.status].to).catch((error) =>
          toast.show(translateApiError(error, t, 'orders.board.moveFailed'), { tone: 'warn' }),
        );
      },
      onResume(bill: ActiveTab) {
        if (resumeTab(bill)) toast.show(t('till.putAside'));
        // Runs whether or not resumeTab put something aside.
        openView('kasir');
      },
    }),
    [outletId, onOpen, t, toast],
  );
}
