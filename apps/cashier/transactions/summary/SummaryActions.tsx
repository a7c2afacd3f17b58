import { StyleSheet } from 'react-native';
import type { RecentOrder } from '../../api/transactions/recentOrders';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { ensureCanPrint } from '../../printer/printSupport';
import { enqueuePrint } from '../../printer/queue';
import type { TxKpis } from '../states/txFigures';
import { summarySlipBytes } from './summarySlip';

/** Prints what the listed period came to, as the screen shows it. */
export function PrintSummary(props: {
  orders: readonly RecentOrder[];
  figures: TxKpis;
  truncated: boolean;
  rangeLabel: string;
}) {
  const { rangeLabel } = props;
  const t = useT();
  const toast = useToast();
  const lang = useCurrentLang();
  const { textSub } = useThemeOnly();
  const print = () => {
    if (!ensureCanPrint()) return;
    enqueuePrint({
      kind: 'summary',
      label: `${t('tx.more.printSummary')} · ${rangeLabel}`,
      payload: summarySlipBytes({ ...props, printedAt: new Date(), lang }),
    });
    toast.show(t('tx.toast.printing'));
  };
  return (
    <Press label={t('tx.more.printSummary')} onPress={print} style={styles.button}>
      <I.Print size={20} color={textSub} />
    </Press>
  );
}

const styles = StyleSheet.create({
  // The drawing, not its touch area, meets the edge.
  button: {
    width: 44,
    height: 44,
    marginLeft: 'auto',
    marginRight: -12,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
