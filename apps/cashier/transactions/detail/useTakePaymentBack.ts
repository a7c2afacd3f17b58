import { formatIDR } from '@meradin/domain/money/formatIDR';
import { useState } from 'react';
import { takePaymentBack } from '../../api/transactions/paymentCorrection';
import type { RecentOrder, RecentOrderPayment } from '../../api/transactions/recentOrders';
import { createOnce } from '../../api/write/once';
import { useT } from '../../i18n/I18nProvider';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { useAttempt } from '../../kit/load/useAttempt';
import { useToast } from '../../kit/toast/useToast';
import { useGuarded } from '../../session/approval/useGuarded';

/** Puts a payment right that never came, or not as much: what it was for is owed again. */
export function useTakePaymentBack(about: {
  order: RecentOrder;
  payment: RecentOrderPayment;
  /** Which payment it is, for whoever has to agree. */
  subtitle: string;
  onDone: () => void;
}) {
  const t = useT();
  const toast = useToast();
  const { order, payment, subtitle, onDone } = about;
  const [once] = useState(createOnce);
  const { busy, attempt } = useAttempt({ inToast: true });
  const title = t('payCorrection.never');
  const { run } = useGuarded('sale.void_closed', { title, subtitle, requireOnline: true });
  const takeBack = useOneAtATime((received_minor: number) => {
    const amounts = `${formatIDR(payment.amount)} → ${formatIDR(received_minor)}`;
    const change = { title: t('payCorrection.wrongAmount'), subtitle: amounts };
    return run(
      (approval) =>
        attempt(async () => {
          const which = { orderId: order.id, paymentId: payment.id };
          const send = (client_event_id: string) =>
            takePaymentBack(which, { client_event_id, received_minor }, approval?.token);
          await once(payment.id, send, String(received_minor));
          const text =
            received_minor > 0
              ? t('till.wrong.savedTpl', { amount: formatIDR(received_minor) })
              : t('payCorrection.neverDone', { amount: formatIDR(payment.amount) });
          toast.show(text, { tone: 'success', wrap: true });
          onDone();
        }),
      received_minor > 0 ? change : {},
    );
  });
  return { busy, takeBack };
}
