import { useActiveTabs } from '../../api/bills/tabs';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { useCart } from '../../cart/cartStore';
import { useEditorText } from '../../catalog/editor/useEditorText';
import { I } from '../../kit/icons/I';
import { useParkedOrders } from '../../submit/parkedOrders';
import { openSheet } from '../sheets';
import { CartHeaderChip } from './CartHeaderChip';

/** How many orders of other guests there are to come back to. */
export function useWaiting(): { unpaid: number; parked: number } {
  const outletId = useTillPairing()?.outletId;
  const orderId = useCart((cart) => cart.orderId);
  const bills = useActiveTabs(outletId);
  return {
    unpaid: bills?.filter(({ id }) => id !== (orderId && resolveOrderId(orderId))).length ?? 0,
    parked: useParkedOrders(outletId ?? '').length,
  };
}

export const useIsAnyWaiting = (): boolean => {
  const { unpaid, parked } = useWaiting();
  return unpaid + parked > 0;
};

/** Leads to the bills that aren't paid. */
export function UnpaidBills({ compact, onOpen }: { compact: boolean; onOpen?: () => void }) {
  const t = useEditorText();
  const { unpaid } = useWaiting();
  if (unpaid === 0) return null;
  return (
    <CartHeaderChip
      icon={I.Receipt}
      label={t('activeTabs.title')}
      compact={compact}
      count={unpaid}
      onPress={() => {
        onOpen?.();
        openSheet({ kind: 'openBills' });
      }}
    />
  );
}

/** Lead to the bills that aren't paid, and to the orders that were put aside. */
export function WaitingOrders(props: {
  compact?: boolean;
  /** Room for one of them by name. */
  narrow?: boolean;
}) {
  const t = useEditorText();
  const { unpaid, parked } = useWaiting();
  const compact = props.compact || (props.narrow === true && unpaid > 0 && parked > 0);
  return (
    <>
      <UnpaidBills compact={compact} />
      {parked > 0 && (
        <CartHeaderChip
          icon={I.Inbox}
          label={t('parkedOrders.title')}
          compact={compact}
          count={parked}
          onPress={() => openSheet({ kind: 'parked' })}
        />
      )}
    </>
  );
}
