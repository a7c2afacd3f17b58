import type { CustomerDebt } from '@meradin/wire/customers/debts';
import { useState } from 'react';
import { fetchDebts } from '../../api/customers/debts';
import { translateApiError } from '../../api/http/translateApiError';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import type { RecentOrder } from '../../api/transactions/recentOrders';
import { PayDebts } from '../../customers/book/PayDebts';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { useToast } from '../../kit/toast/useToast';

interface SettleDebtProps {
  order: RecentOrder;
  /** Whoever owes it. */
  customerId: string;
  onChanged: () => void;
}

/** Takes the money for a sale that was written down. The change stays on the screen after nothing is owed any more. */
export function SettleDebt({ order, customerId, onChanged }: SettleDebtProps) {
  const t = useT();
  const toast = useToast();
  const outletId = useTillPairing()?.outletId;
  const [debts, setDebts] = useState<readonly CustomerDebt[]>([]);
  const ask = useOneAtATime(async () => {
    try {
      const known = await fetchDebts(customerId);
      const owed = known.debts.filter(({ source_order_id }) => source_order_id === order.id);
      setDebts(owed);
      if (owed.length > 0) return;
      // Another till has taken the money meanwhile.
      toast.show(t('txdetail.settle.noneTpl', { name: order.customer_name ?? '' }), { tone: 'warn' });
      onChanged();
    } catch (failure) {
      toast.show(translateApiError(failure, t), { tone: 'danger' });
    }
  });
  return (
    <>
      {order.status === 'closed' && order.open_debt_amount > 0 && (
        <PrimaryCta label={t('members.payDebt')} amount={order.open_debt_amount} onPress={ask} />
      )}
      {debts.length > 0 && outletId && (
        <PayDebts
          member={{ name: order.customer_name ?? '' }}
          debts={debts}
          outletId={outletId}
          onChanged={onChanged}
          onClose={() => setDebts([])}
        />
      )}
    </>
  );
}
