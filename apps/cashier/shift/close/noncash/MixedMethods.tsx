/*
 * Looks for two payment methods whose differences cancel out, explains the likely mix-up, and
 * opens the sheet that corrects it. The pair is worked out on each render from the flow's rows and
 * report, so a reload after a correction updates the hint by itself.
 */
import { formatNumber } from '@meradin/domain/money/formatIDR';
import { isCorrectableMethod } from '@meradin/domain/shift/correctableMethods';
import { findCancelOut, reconRow } from '@meradin/domain/shift/noncashReconciliation';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useOnlineStatus } from '../../../api/online/onlineStatus';
import { useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { I } from '../../../kit/icons/I';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { NoteRow } from '../../NoteRow';
import type { CloseShiftFlow } from '../useCloseShift';
import { CancelOutSheet } from './CancelOutSheet';

/** Two differences that cancel each other out are most likely one payment under the wrong method. */
export function MixedMethods({ flow }: { flow: CloseShiftFlow }) {
  const t = useT();
  const theme = useThemeOnly();
  const isOnline = useOnlineStatus() === 'online';
  const [isOpen, setOpen] = useState(false);
  const { labelOf, running, shift } = flow;
  // Must be rendered only once the report has loaded; the assertion doesn't check it.
  const report = running.report!;
  // Cash has no row among the noncash ones, so one is built here: 500,000 expected and 450,000
  // counted can then pair with a wallet that took 50,000 more than recorded.
  const drawer = { method: 'cash', recorded: report.expected_cash, counted: flow.countedCash, auto: false };
  // A skipped cash count has no real figure to compare, so the drawer stays out.
  const pair = findCancelOut([...(flow.isSkipped ? [] : [reconRow(drawer)]), ...flow.reconRows]);
  // Stands below the hooks, which React needs called in the same order on each render.
  if (!pair) return null;
  const { over, under, amount } = pair;
  const text = t('closeShift.noncash.hint.bodyTpl', {
    over: labelOf(over.method),
    under: labelOf(under.method),
    amount: formatNumber(amount),
  });
  return (
    <View style={styles.hint}>
      <NoteRow tone={theme.tonesGold} icon={I.Swap} text={text} />
      {isOnline && isCorrectableMethod(over.method) && isCorrectableMethod(under.method) && (
        <GhostButton onPress={() => setOpen(true)}>{t('closeShift.noncash.hint.cta')}</GhostButton>
      )}
      {isOpen && (
        <CancelOutSheet
          pair={pair}
          shift={shift}
          openedAt={report.opened_at}
          labelOf={labelOf}
          onClose={() => setOpen(false)}
          onCorrected={() => {
            // This component stays mounted when the pair is gone, so an open state left behind
            // would bring the sheet up again with the next pair.
            setOpen(false);
            running.reload();
          }}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ hint: { gap: 8 } });
