import type { CustomerDebt } from '@meradin/wire/customers/debts';
import { useCallback, useEffect, useState } from 'react';
import { fetchDebts } from '../../api/customers/debts';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { onCatalogStreamSignal } from '../../api/stream/streamSignals';
import type { RecentOrder } from '../../api/transactions/recentOrders';
import { PayDebts } from '../../customers/book/PayDebts';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { useAttempt } from '../../kit/load/useAttempt';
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
  const name = order.debtor_name ?? order.customer_name ?? '';
  const outletId = useTillPairing()?.outletId;
  /** None while nobody pays. */
  const [debts, setDebts] = useState<readonly CustomerDebt[] | null>(null);
  const readDebts = useCallback(async () => {
    const known = await fetchDebts(customerId);
    return known.debts.filter(({ source_order_id }) => source_order_id === order.id);
  }, [customerId, order.id]);
  // Another till may take the money, or the sale back, while somebody pays here.
  const isPaying = debts !== null;
  useEffect(() => {
    if (!isPaying) return;
    return onCatalogStreamSignal('customers_changed', () => {
      readDebts().then(
        (owed) => setDebts((paying) => paying && owed),
        () => undefined,
      );
    });
  }, [isPaying, readDebts]);
  const { busy, attempt } = useAttempt({ inToast: true });
  const ask = () =>
    attempt(async () => {
      const owed = await readDebts();
      if (owed.length > 0) return setDebts(owed);
      // Another till has taken the money meanwhile.
      toast.show(t('txdetail.settle.noneTpl', { name }), { tone: 'warn' });
      onChanged();
    });
  return (
    <>
      {order.status === 'closed' && order.open_debt_amount > 0 && (
        <PrimaryCta label={t('members.payDebt')} amount={order.open_debt_amount} busy={busy} onPress={ask} />
      )}
      {debts && outletId && (
        <PayDebts
          member={{ name }}
          debts={debts}
          outletId={outletId}
          onChanged={onChanged}
          onClose={() => setDebts(null)}
        />
      )}
    </>
  );
}
