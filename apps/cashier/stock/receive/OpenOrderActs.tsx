/*
 * Shows two buttons for an open purchase order: one sends it at once through useSendOrder, the
 * other opens a sheet that asks before ending it. Ending goes through the API first and then
 * clears what the till holds for the order's delivery. The only state of its own is whether that
 * sheet is open; the supplier's name is looked up for its subtitle, which falls back to the order
 * number alone.
 */
import type { PurchaseOrder } from '@meradin/wire/stock/purchasing';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { endPurchaseOrder } from '../../api/stock/purchaseOrders';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { useToast } from '../../kit/toast/useToast';
import { AskSheet } from '../../shell/AskSheet';
import { forgetDelivery } from './deliveries';
import { useSuppliers } from './useOpenOrders';
import { useSendOrder } from './useSendOrder';

/** What can be done with an order beside taking its goods. */
export function OpenOrderActs({ order }: { order: PurchaseOrder }) {
  const t = useT();
  const toast = useToast();
  const send = useSendOrder();
  const supplier = useSuppliers().find(({ id }) => id === order.supplier_id)?.name;
  const [asks, setAsks] = useState(false);
  return (
    <>
      <GhostButton icon={I.Send} onPress={() => void send(order)} style={styles.act}>
        {t('order.send')}
      </GhostButton>
      <GhostButton onPress={() => setAsks(true)} style={styles.act}>
        {t('order.end')}
      </GhostButton>
      {asks && (
        <AskSheet
          icon={I.Truck}
          title={t('order.endTitle')}
          subtitle={[supplier, order.po_number].filter(Boolean).join(' · ')}
          lines={[t('order.endAbout')]}
          yes={t('order.endYes')}
          onClose={() => setAsks(false)}
          onConfirm={async () => {
            // Everything below waits for this call. If it throws, the sheet stays open, the
            // delivery is kept and no success is shown.
            await endPurchaseOrder(order);
            setAsks(false);
            forgetDelivery(order.id);
            toast.show(t('order.endedTpl', { order: order.po_number }), { tone: 'success' });
          }}
        />
      )}
    </>
  );
}

// Beside each other on a small phone, where the delivery's button would cover a second row.
const styles = StyleSheet.create({ act: { flexShrink: 1 } });
