/*
 * Supplies what the rows of the board run when pressed: marking and unmarking go to the API and
 * end in a toast, while putting off is left to the caller. Failures are caught here and shown,
 * because a row does not wait for the promise. The memo keeps the returned object the same between
 * renders, which the row cache in `sectionsOf` depends on.
 */
import { useMemo } from 'react';
import { translateApiError } from '../../api/http/translateApiError';
import { markPreorderReady, unmarkPreorder } from '../../api/preorder/preorders';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { saidNumber } from '../../titipan/board/goodsWords';
import { canTell, tellAction } from './contact';
import type { Preorder } from './preorder';
import type { PreorderActs } from './preorderSections';

/** What one press on a row of the board does. The functions that it gets never change: every row would be drawn anew. */
export function usePreorderActs({
  onTell,
  onPutOff,
}: {
  onTell: (preorder: Preorder) => void;
  onPutOff: (preorder: Preorder) => void;
}): PreorderActs {
  const t = useT();
  const toast = useToast();
  return useMemo(
    () => ({
      markReady: async (preorder) => {
        const nota = saidNumber(preorder);
        try {
          // The whole quantity, even if a part was marked before: `preordersOf` takes 5 of 5 as
          // ready, but not 4 of 5.
          const outcome = await markPreorderReady(preorder, preorder.goods_qty);
          // With either outcome the mark did not count, so the toast warns and does not offer to
          // tell the customer.
          const isIgnored = outcome === 'newer_mark' || outcome === 'closed';
          const about = { nota, name: preorder.customer_name };
          toast.show(t(isIgnored ? 'preorderBoard.markIgnored' : 'preorderBoard.marked', about), {
            tone: isIgnored ? 'warn' : 'success',
            ...(!isIgnored && canTell(preorder) && tellAction(t, () => onTell(preorder))),
          });
        } catch (error) {
          toast.show(translateApiError(error, t, 'titipanHandover.failed'), { tone: 'danger', wrap: true });
        }
      },
      unmark: async (preorder) => {
        try {
          await unmarkPreorder(preorder);
          toast.show(t('preorderBoard.unmarked', { nota: saidNumber(preorder) }));
        } catch (error) {
          toast.show(translateApiError(error, t, 'titipanHandover.failed'), { tone: 'danger', wrap: true });
        }
      },
      putOff: onPutOff,
    }),
    [t, toast, onTell, onPutOff],
  );
}
