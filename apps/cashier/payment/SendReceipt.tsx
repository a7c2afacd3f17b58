/*
 * Offers to send a sale's receipt to the guest and shows that this is under way. The sending
 * itself comes from the receiptActions store; this component holds only the busy flag, and speaks
 * up only when sending fails.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { Press } from '../kit/Press';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useToast } from '../kit/toast/useToast';
import { useStore } from '../platform/createStore';
import type { PaidSale } from './paidSale';
import { receiptActions } from './receiptActions';

/** The receipt on the guest's phone. */
export function SendReceipt({ sale }: { sale: PaidSale }) {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  const { sendReceipt } = useStore(receiptActions);
  const [isBusy, setBusy] = useState(false);
  // Where nothing can send, the whole row is missing, its words included. The hooks above have to
  // run before this return.
  if (!sendReceipt) return null;

  const send = async () => {
    // Set before the first await, so that the button is disabled while the request runs and a
    // second press doesn't send the receipt twice.
    setBusy(true);
    try {
      await sendReceipt(sale);
    } catch {
      // The failure ends here: the cashier gets one general text whatever the cause, and can press
      // again.
      toast.show(t('paysheet.success.sendFailed'), { tone: 'danger' });
    } finally {
      // Runs after success and failure alike; without it a failed attempt would leave the button
      // disabled.
      setBusy(false);
    }
  };
  return (
    <View style={styles.row}>
      <View style={styles.words}>
        <Text style={styles.title}>{t('paysheet.success.phoneReceipt')}</Text>
        <Text style={[styles.about, { color: theme.textMuted }]}>
          {t('paysheet.success.phoneReceiptHint')}
        </Text>
      </View>
      <Press
        onPress={send}
        disabled={isBusy}
        busy={isBusy}
        style={[styles.send, { backgroundColor: theme.brandTint }]}
      >
        <I.Chat size={18} color={theme.brandText} />
        <Text style={[styles.sendText, { color: theme.brandText }]}>{t('paysheet.success.send')}</Text>
      </Press>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  words: { flex: 1 },
  title: { fontSize: 16, lineHeight: 20, fontWeight: '700' },
  about: { fontSize: 14, lineHeight: 18, fontWeight: '500' },
  send: {
    height: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 7,
    paddingHorizontal: 16,
    borderRadius: 14,
  },
  sendText: { fontSize: 14, lineHeight: 20, fontWeight: '700' },
});
