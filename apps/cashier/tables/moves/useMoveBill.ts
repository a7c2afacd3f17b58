/*
 * Returns a function that moves one bill to another table and then offers an undo, which runs the
 * same move back. A failed move shows a toast and resolves to false instead of rejecting, so
 * callers can leave the promise unhandled.
 */
import { moveOrderTable } from '../../api/bills/tabsChanges';
import type { ActiveTab } from '../../api/bills/tabsView';
import { translateApiError } from '../../api/http/translateApiError';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';

export type MovedBill = Pick<ActiveTab, 'id' | 'table_id' | 'table_code'>;

/** Guests take their bill along to another table. It stands there from the tap on, and a slip is taken back. */
export function useMoveBill(): (bill: MovedBill, to: { id: string; code: string }) => Promise<void> {
  const t = useT();
  const toast = useToast();
  const move = (orderId: string, id: string, code = '') =>
    moveOrderTable(orderId, id, code).then(
      () => true,
      (error) => {
        toast.show(translateApiError(error, t, 'moveTable.moveFailed'), { tone: 'danger' });
        return false;
      },
    );
  return async ({ id, table_id: from, table_code }, to) => {
    if (from === to.id || !(await move(id, to.id, to.code))) return;
    // A bill that had no table has nowhere to go back to, so its toast carries no undo.
    const undo = from ? () => void move(id, from, table_code) : undefined;
    toast.show(t('moveTable.movedTpl', { code: to.code }), {
      tone: 'success',
      ms: 6000,
      action: undo && { label: t('order.undo'), onPress: undo },
    });
  };
}
