import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import { isPlaceholderId } from '../../api/outbox/ids/placeholders';
import {
  hasReceiptPages,
  queueReceiptLink,
  receiptTokenFor,
  sendsReceiptLinks,
} from '../../api/payment/receiptLinks';
import type { RecentOrder } from '../../api/transactions/recentOrders';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import type { AppLang } from '../../i18n/lang';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { Press } from '../../kit/Press';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { ReceiptSendSheet } from '../../payment/ReceiptSendSheet';
import { effectivePrintLangSync } from '../../printer/printLang';
import { useHasPrinter } from '../../printer/useHasPrinter';
import { NoteRow } from '../../shift/NoteRow';
import { ReceiptReprintModal } from '../reprint/ReceiptReprintModal';
import { txStateOf } from '../states/txState';
import { printSaleReceipt } from './printSaleReceipt';

/** The receipt once more, on paper or on the guest's phone. */
export function ReceiptFoot({ order }: { order: RecentOrder }) {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  const [isPrinting, setPrinting] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const [token, setToken] = useState<string | null>(null);
  const [isChoosing, setChoosing] = useState(false);
  const appLang = useCurrentLang();
  const hasPrinter = useHasPrinter();
  // Hardly anybody wants the receipt of what was taken back; and what is owed has to be paid first.
  const isSale = ['paid', 'refundPartial'].includes(txStateOf(order));

  const handleReprint = useOneAtATime(async (lang?: AppLang) => {
    setPrinting(true);
    setError(null);
    try {
      const outcome = await printSaleReceipt(order, lang);
      // Where nothing can print, the printer's own notice says so.
      if (outcome !== 'unsupported') {
        toast.show(t(outcome === 'queued' ? 'paysheet.reprintToast' : 'print.receiptStillPrinting'));
      }
    } catch (failure) {
      setError(translateApiError(failure, t, 'tx.toast.printFailed'));
    } finally {
      setPrinting(false);
      setChoosing(false);
    }
  });
  const send = () => {
    const made = receiptTokenFor(order.id);
    void queueReceiptLink(made, order.id);
    setToken(made);
  };

  const paper = { icon: I.Print, label: t('txdetail.action.reprint'), onPress: () => handleReprint() };
  const link = sendsReceiptLinks()
    ? { icon: I.Send, label: t(hasPrinter ? 'txdetail.action.send' : 'receiptSend.title'), onPress: send }
    : { icon: I.Qr, label: t('successQr.title'), onPress: send };
  const [main, beside] = !hasReceiptPages() ? [paper] : hasPrinter ? [paper, link] : [link, paper];

  return (
    <View style={[styles.foot, { borderColor: theme.surfaceBorder }]}>
      {error && <NoteRow tone={theme.tonesRose} icon={I.AlertTri} text={error} alert />}
      <View style={styles.buttons}>
        {beside && (
          <GhostButton
            icon={beside.icon}
            disabled={isPrinting}
            onPress={beside.onPress}
            style={styles.beside}
          >
            {beside.label}
          </GhostButton>
        )}
        {hasPrinter && !isPlaceholderId(order.id) && (
          <Press
            label={t('receiptReprint.chooseLang')}
            onPress={() => setChoosing(true)}
            style={[styles.language, { borderColor: theme.chipBorder }]}
          >
            <I.Language color={theme.textSub} />
          </Press>
        )}
        {isSale ? (
          <PrimaryCta {...main} busy={isPrinting} style={styles.main} />
        ) : (
          <GhostButton icon={main.icon} disabled={isPrinting} onPress={main.onPress} style={styles.main}>
            {main.label}
          </GhostButton>
        )}
      </View>
      {isChoosing && (
        <ReceiptReprintModal
          orderId={order.id}
          orderNumber={order.order_number}
          busy={isPrinting}
          initialLang={effectivePrintLangSync(appLang)}
          onPrint={handleReprint}
          onClose={() => setChoosing(false)}
        />
      )}
      {token && (
        <ReceiptSendSheet
          orderId={order.id}
          token={token}
          customer={
            order.customer_id ? { id: order.customer_id, name: order.customer_name ?? '' } : undefined
          }
          onClose={() => setToken(null)}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  foot: { gap: 12, paddingHorizontal: 16, paddingVertical: 12, borderTopWidth: 1 },
  buttons: { flexDirection: 'row', gap: 8 },
  beside: { minHeight: 52 },
  language: {
    width: 52,
    minHeight: 52,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 14,
    borderWidth: 1.5,
  },
  main: { flex: 1 },
});
