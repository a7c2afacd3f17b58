/*
 * Builds the toast for a refused bill, or null where none is due. It names the bill by its table
 * if it has one, and otherwise by service and number.
 */
import type { Translate } from '../../i18n/translate';
import type { ToastOptions } from '../../kit/toast/createToaster';

/** Says that the server refused a bill for good, unless the person is looking at the refused data anyway. */
export function rejectedOrderAlert(
  facts: {
    onSyncScreen: boolean;
    payOpen: boolean;
    orderType: string;
    tableCode?: string | null;
    orderNumber?: string;
  },
  t: Translate,
  open: () => void,
): [message: string, options: ToastOptions] | null {
  if (facts.onSyncScreen) return null;
  // The order type and the text keys spell this service differently; other types are used as they
  // are.
  const kind = facts.orderType === 'dinein' ? 'dine_in' : facts.orderType;
  const service = t(`fulfillment.${kind}`).toLowerCase();
  const what =
    kind === 'dine_in' && facts.tableCode
      ? t('order.tableTpl', { code: facts.tableCode })
      : [service, facts.orderNumber].filter(Boolean).join(' ');
  // Left out of the options while payment is open, so the toast then has no button that leads
  // away.
  const action = { label: t('toast.orderRejectedView'), onPress: open };
  return [
    t('toast.orderRejectedTpl', { what }),
    { tone: 'danger', ms: 10_000, kind: 'mustAct', ...(!facts.payOpen && { action }) },
  ];
}
