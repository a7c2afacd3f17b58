import { formatIDR } from '@meradin/domain/money/formatIDR';
import { StyleSheet, View } from 'react-native';
import { dateNow } from '../../api/http/serverClock';
import type { RecentOrder } from '../../api/transactions/recentOrders';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { IconButton } from '../../kit/controls/IconButton';
import { I } from '../../kit/icons/I';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { useToast } from '../../kit/toast/useToast';
import { canShareText } from '../../platform/media/shareText';
import { ensureCanPrint } from '../../printer/printSupport';
import { enqueuePrint } from '../../printer/queue';
import { shareFeedbackKey, shareSlip, slipLines } from '../../printer/shareSlip';
import { useOutletName } from '../../shell/outletLabel';
import type { TxKpis } from '../states/txFigures';
import { summarySlipBytes } from './summarySlip';

interface Listed {
  orders: readonly RecentOrder[];
  figures: TxKpis;
  rangeLabel: string;
}

/** What can be done with the sums of the listed period. */
export function SummaryActions(
  props: Omit<Listed, 'figures'> & {
    /** Null while only some of the orders are known: the report has them all. */
    figures: TxKpis | null;
    /** Leads to the report behind the sums; nothing for who may not see that. */
    onReport: (() => void) | undefined;
  },
) {
  const { figures, onReport, ...listed } = props;
  const t = useT();
  return (
    <View style={styles.actions}>
      {onReport && <IconButton icon={I.Chart} label={t('tx.more.report')} onPress={onReport} />}
      {figures && <OnPaper {...listed} figures={figures} />}
    </View>
  );
}

/** Prints what the period came to, as the screen shows it, or sends it to somebody. */
function OnPaper(props: Listed) {
  const { rangeLabel, figures } = props;
  const t = useT();
  const toast = useToast();
  const lang = useCurrentLang();
  const outlet = useOutletName();
  const slip = () => summarySlipBytes({ ...props, printedAt: dateNow(), lang });
  const print = () => {
    if (!ensureCanPrint()) return;
    enqueuePrint({
      kind: 'summary',
      label: `${t('tx.more.printSummary')} · ${rangeLabel}`,
      payload: slip(),
    });
    toast.show(t('tx.toast.printing'));
  };
  const share = useOneAtATime(async () => {
    const headline = t('share.zHeadline', { outlet, date: rangeLabel, total: formatIDR(figures.net) });
    const outcome = await shareSlip(slipLines(slip), headline);
    const told = shareFeedbackKey(outcome);
    if (told) toast.show(t(told), { tone: outcome === 'failed' ? 'warn' : 'success' });
  });
  return (
    <>
      {canShareText() && <IconButton icon={I.Send} label={t('tx.more.shareSummary')} onPress={share} />}
      <IconButton icon={I.Print} label={t('tx.more.printSummary')} onPress={print} />
    </>
  );
}

const styles = StyleSheet.create({
  // The last drawing, not its touch area, meets the edge.
  actions: { flexDirection: 'row', marginLeft: 'auto', marginRight: -12 },
});
