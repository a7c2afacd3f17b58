/*
 * Prints a sale again on request and tells the cashier what became of it. The print function and
 * the printer's presence come from the receiptActions store, so the button comes and goes with
 * them.
 */
import { StyleSheet } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { I } from '../kit/icons/I';
import { useAttempt } from '../kit/load/useAttempt';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useToast } from '../kit/toast/useToast';
import { useStore } from '../platform/createStore';
import type { PaidSale } from './paidSale';
import { receiptActions } from './receiptActions';

/** Another receipt of the same sale; the drawer stays closed. Missing where no printer is connected. */
export function ReprintButton({ sale, onTray }: { sale: PaidSale; onTray?: boolean }) {
  const t = useT();
  const { liftShadow } = useThemeOnly();
  const toast = useToast();
  const { printReceipt, hasPrinter } = useStore(receiptActions);
  const { busy, attempt } = useAttempt({
    textOf: (_failure, t) => t('tx.toast.printFailed'),
    inToast: { tone: 'danger' },
  });
  // This stands after the hooks, which must run in the same order on each render. It also narrows
  // printReceipt for the closure below.
  if (!printReceipt || !hasPrinter || sale.isNoSale) return null;

  const reprint = () =>
    attempt(async () => {
      const outcome = await printReceipt(sale, 'reprint');
      // Where nothing can print, the printer's own notice says so.
      if (outcome === 'unsupported') return;
      // Whatever else the sale has to print follows only once the receipt is queued. It is awaited
      // inside the attempt, so the success toast waits for it and a rejection skips that toast.
      if (outcome === 'queued') await sale.printMore?.();
      toast.show(t(outcome === 'queued' ? 'paysheet.reprintToast' : 'print.receiptStillPrinting'));
    });
  return (
    <GhostButton
      icon={I.Print}
      onPress={reprint}
      disabled={busy}
      style={[styles.button, onTray && { borderWidth: 0, boxShadow: liftShadow }]}
    >
      {t('paysheet.success.reprint')}
    </GhostButton>
  );
}

const styles = StyleSheet.create({ button: { minHeight: 52 } });
