/*
 * Gives the chosen sale a phone page that is open exactly while there is an order; the owner
 * closes it by clearing that order.
 */
import type { ReactNode } from 'react';
import type { RecentOrder } from '../../api/transactions/recentOrders';
import { useT } from '../../i18n/I18nProvider';
import { PhonePage } from '../../kit/phone/PhonePage';

export function TxPage(props: { order?: RecentOrder; onClose: () => void; children: ReactNode }) {
  const t = useT();
  const { order, onClose, children } = props;
  return (
    <PhonePage open={order !== undefined} title={t('tx.page.title')} onClose={onClose}>
      {children}
    </PhonePage>
  );
}
