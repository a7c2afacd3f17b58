import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import { queueReceiptLink, receiptTokenFor } from '../../api/receiptLinks';
import type { RecentOrder } from '../../api/recentOrders';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { ReceiptSendSheet } from '../../payment/ReceiptSendSheet';
import { printReceiptForOrder } from '../../printer/slips/printReceiptForOrder';
import { NoteRow } from '../../shift/NoteRow';

/** The receipt once more, on paper or on the guest's phone. */
export function ReceiptFoot({ order }: { order: RecentOrder }) {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  const [isPrinting, setPrinting] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const [token, setToken] = useState<string | null>(null);

  const handleReprint = useOneAtATime(async () => {
    setPrinting(true);
    setError(null);
    try {
      const outcome = await printReceiptForOrder(order.id);
      // Where nothing can print, the printer's own notice says so.
      if (outcome !== 'unsupported') {
        toast.show(t(outcome === 'queued' ? 'paysheet.reprintToast' : 'print.receiptStillPrinting'));
      }
    } catch (failure) {
      setError(translateApiError(failure, t, 'tx.toast.printFailed'));
    } finally {
      setPrinting(false);
    }
  });
  const send = () => {
    const made = receiptTokenFor(order.id);
    void queueReceiptLink(made, order.id);
    setToken(made);
  };

  return (
    <View style={[styles.foot, { borderColor: theme.surfaceBorder }]}>
      {error && <NoteRow tone={theme.tonesRose} icon={I.AlertTri} text={error} alert />}
      <View style={styles.buttons}>
        <GhostButton icon={I.Send} onPress={send} style={styles.send}>
          {t('txdetail.action.send')}
        </GhostButton>
        <PrimaryCta
          icon={I.Print}
          label={t('txdetail.action.reprint')}
          busy={isPrinting}
          onPress={handleReprint}
          style={styles.print}
        />
      </View>
      {token && (
        <ReceiptSendSheet
          orderId={order.id}
          token={token}
          customerName={order.customer_id ? order.customer_name : undefined}
          onClose={() => setToken(null)}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  foot: { gap: 12, paddingHorizontal: 16, paddingVertical: 12, borderTopWidth: 1 },
  buttons: { flexDirection: 'row', gap: 8 },
  send: { minHeight: 52 },
  print: { flex: 1 },
});
