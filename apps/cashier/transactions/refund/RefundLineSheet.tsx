import { formatIDR } from '@meradin/domain/money/formatIDR';
import { useState } from 'react';
import type { RecentOrder } from '../../api/transactions/recentOrders';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import type { RefundResult } from '../api/orderReversals';
import { RefundApproveStep } from './RefundApproveStep';
import { RefundOutcome } from './RefundOutcome';
import { RefundPickStep } from './RefundPickStep';
import { paysOutDebt, refundLegsWorthShowing, refundTendersAfter } from './refundLegs';
import { useRefund } from './useRefund';

export interface RefundLineSheetProps {
  order: RecentOrder;
  onClose: () => void;
  /** Something about the order is new; whoever lists it reads it again. */
  onChanged: () => void;
}

/** Gives money back for some of what was sold: which, why, if need be with a manager, and how it went back. */
export function RefundLineSheet({ order, onClose, onChanged }: RefundLineSheetProps) {
  const t = useT();
  const toast = useToast();
  /** With the order as it was: the list soon has the new one. */
  const [done, setDone] = useState<{ order: RecentOrder; result: RefundResult } | null>(null);
  const refund = useRefund({
    order,
    onStale: onChanged,
    onRefunded: (result) => {
      onChanged();
      const { legs } = refundTendersAfter(result, order);
      if (refundLegsWorthShowing(legs, order) || paysOutDebt(order, result))
        return setDone({ order, result });
      const amount = formatIDR(result.cash_hand_over_minor || result.amount);
      const done =
        result.amount > 0 ? t('refundLineSheet.doneTpl', { amount }) : t('refundLineSheet.doneSession');
      toast.show(done, { tone: 'success' });
      onClose();
    },
  });

  if (done) return <RefundOutcome {...done} onClose={onClose} />;
  if (refund.asksPin) return <RefundApproveStep order={order} refund={refund} />;
  return <RefundPickStep order={order} refund={refund} onClose={onClose} />;
}
