import { useState } from 'react';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { I } from '../kit/icons/I';
import { useToast } from '../kit/toast/useToast';
import { useStore } from '../platform/createStore';
import type { PaidSale } from './paidSale';
import { receiptActions } from './receiptActions';

/** Another receipt of the same sale; the drawer stays closed. Missing where nothing can print. */
export function ReprintButton({ sale }: { sale: PaidSale }) {
  const t = useT();
  const toast = useToast();
  const { printReceipt } = useStore(receiptActions);
  const [isBusy, setBusy] = useState(false);
  if (!printReceipt) return null;

  const reprint = async () => {
    setBusy(true);
    try {
      const outcome = await printReceipt(sale, 'reprint');
      toast.show(t(outcome === 'queued' ? 'paysheet.reprintToast' : 'print.receiptStillPrinting'));
    } catch {
      toast.show(t('tx.toast.printFailed'), { tone: 'danger' });
    } finally {
      setBusy(false);
    }
  };
  return (
    <GhostButton icon={I.Print} onPress={reprint} disabled={isBusy} style={{ minHeight: 52 }}>
      {t('paysheet.success.reprint')}
    </GhostButton>
  );
}
