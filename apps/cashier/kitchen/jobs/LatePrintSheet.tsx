/*
 * Shows one late ticket as it would look on paper and lets staff print it on this till or drop it
 * because the kitchen already knows. Both ways go through `overduePrints`, which claims or
 * dismisses the job at the server and then changes the shared list of late jobs. The sheet doesn't
 * close itself: its parent shows the next job from that list, or nothing once the list is empty.
 */
import type { KitchenPrintJob } from '@meradin/wire/kitchen/kitchenPrints';
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { elapsedMins } from '../../kit/format/orderAge';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { SubText } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { receiptWidth } from '../../printer/escpos';
import { canPrintKitchenTickets } from '../../printer/kitchenConnected';
import { PaperSlip } from '../../printer/PaperSlip';
import { renderKitchenTicket } from '../renderKitchenTicket';
import { jobTicket } from './jobTicket';
import { dropOverdue, printOverdueHere } from './overduePrints';

/** A ticket that the kitchen's device hasn't printed: print it here, or read it out. */
export function LatePrintSheet(props: { job: KitchenPrintJob; count: number; onClose: () => void }) {
  const t = useT();
  const { frameBg } = useThemeOnly();
  const toast = useToast();
  const lang = useCurrentLang();
  const { job, count } = props;
  // Rendering depends on the job and the language alone. No copy label is passed, so the preview
  // lacks the heading that `printOverdueHere` asks for when the job isn't `by_tills`.
  const bytes = useMemo(() => renderKitchenTicket(jobTicket(job, lang)), [job, lang]);
  const canPrint = canPrintKitchenTickets();
  const { busy, attempt } = useAttempt({ inToast: true });

  // `printOverdueHere` rejects when the server doesn't answer the claim, so it has to run inside
  // `attempt`.
  const print = () =>
    attempt(async () => {
      const said = await printOverdueHere(job);
      // "gone" takes the success tone as well: somebody else has the job or nothing is left of it,
      // so there is nothing more to do here.
      toast.show(t(`kitchenPrint.said.${said}`), { tone: said === 'failed' ? 'danger' : 'success' });
    });
  // The job leaves the list only after the server has accepted the dismissal; if that fails, the
  // ticket stays on show.
  const drop = () => attempt(() => dropOverdue(job));

  // While an attempt runs, `onClose` is withheld and the drop button is disabled, so a print and a
  // drop of the same job can't be started side by side from here.
  return (
    <ModalSheet
      title={[job.order_number, job.table_code && t('kitchenPrint.tableTpl', { code: job.table_code })]
        .filter(Boolean)
        .join(' · ')}
      subtitle={t('kitchenPrint.overdueSheetSubTpl', {
        m: elapsedMins(job.created_at, clockNow()),
        n: count,
      })}
      icon={I.ChefHat}
      onClose={busy ? undefined : props.onClose}
      footer={
        <>
          <GhostButton onPress={drop} disabled={busy} style={canPrint ? undefined : styles.grow}>
            {t('kitchenPrint.known')}
          </GhostButton>
          {canPrint && (
            <PrimaryCta
              label={t('kitchenPrint.overduePrintHere')}
              icon={I.Print}
              busy={busy}
              onPress={print}
              style={styles.grow}
            />
          )}
        </>
      }
    >
      <SubText style={styles.hint}>
        {t(
          job.maybe_printed
            ? 'kitchenPrint.overdueSheetHintMaybe'
            : canPrint
              ? 'kitchenPrint.overdueSheetHint'
              : 'kitchenPrint.overdueSheetHintNoPrinter',
        )}
      </SubText>
      <View style={[styles.tray, { backgroundColor: frameBg }]}>
        <PaperSlip bytes={bytes} columns={receiptWidth()} />
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  hint: { fontSize: 14, lineHeight: 20, marginBottom: 12 },
  tray: { alignItems: 'center', paddingVertical: 16, borderRadius: 22 },
  grow: { flex: 1 },
});
