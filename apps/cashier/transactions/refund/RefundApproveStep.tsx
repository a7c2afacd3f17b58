/*
 * Asks a manager for a PIN before a refund is booked, and shows what the PIN is for. All of its
 * state lives in the refund object that it shares with the picking step: going back calls leavePin
 * there, and an accepted PIN goes straight to send.
 */
import { formatIDR } from '@meradin/domain/money/formatIDR';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import type { RecentOrder } from '../../api/transactions/recentOrders';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { ApprovalSummary } from '../../session/approval/ApprovalSummary';
import { ManagerPinSheet } from '../../session/approval/ManagerPinSheet';
import { useManagers } from '../../session/approval/useManagers';
import { displayLineName } from '../states/txLine';
import type { Refund } from './useRefund';

/** Money that goes back, and somebody else who has seen it. */
export function RefundApproveStep({ order, refund }: { order: RecentOrder; refund: Refund }) {
  const t = useT();
  // The summary shows the amount less the cash rounding: 28.250 with a rounding of 250 reads as
  // 28.000.
  const { preview, amount, way } = refund;
  const lang = useCurrentLang();
  // The preview is matched by line id. A line that the order doesn't have would leave an empty
  // place between the commas.
  const names = new Map(order.lines.map((line) => [line.id, displayLineName(line, lang)]));
  return (
    <ManagerPinSheet
      open
      danger
      requireOnline
      capability="sale.refund"
      outletId={useTillPairing()?.outletId ?? ''}
      managers={useManagers()}
      noManagersText={t('tx.refund.pin.noManagers')}
      title={t('tx.refund.pin.title')}
      confirmLabel={t('tx.refund.pin.confirm')}
      cancelLabel={t('common.back')}
      busy={refund.busy}
      summary={
        <ApprovalSummary
          tone="danger"
          kicker={t('tx.refund.pin.kickerTpl', { order: order.order_number })}
          amount={formatIDR(amount - way.cash.rounding)}
          detail={preview.lines.map(({ orderItemId }) => names.get(orderItemId)).join(', ')}
        />
      }
      onCancel={refund.leavePin}
      onAccepted={refund.send}
    />
  );
}
