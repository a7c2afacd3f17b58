/*
 * Leads the cashier through ending a shift in one large sheet. The flow from useCloseShift has a
 * phase that picks the body: Step draws everything up to sending, and the summary takes its place
 * afterwards. The flow's question is separate from the phase, so confirmation, manager approval
 * and recount lie over the current step, which stays mounted. Leaving goes through endCloseShift;
 * after the summary the shift itself may be left too.
 */
import { useCallback, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { isLocalShiftId, type Shift } from '../../api/shift/shifts';
import { useT } from '../../i18n/I18nProvider';
import { LargeSheet } from '../../kit/modal/LargeSheet';
import { Spinner } from '../../kit/motion/Spinner';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { getShiftGate, leaveShift } from '../shiftGate';
import { OpenTabsBeforeCloseSheet } from './bills/OpenTabsBeforeCloseSheet';
import { CloseConfirmSheet } from './CloseConfirmSheet';
import { type CloseSize, useCloseSize } from './closeSize';
import { CountStep } from './count/CountStep';
import { endCloseShift } from './isClosingShift';
import { ManagerPinBody, RecountPinSheet } from './ManagerSheets';
import { NoncashStep } from './noncash/NoncashStep';
import { PendingShiftSyncBody } from './PendingShiftSyncBody';
import { PreviewStep } from './PreviewStep';
import { SummaryStep } from './SummaryStep';
import { type Closer, type CloseShiftFlow, useCloseShift } from './useCloseShift';

/** Ends the running shift. Mounted for as long as it is open. */
export function CloseShiftSheet({ shift, closer }: { shift: Shift; closer: Closer }) {
  const t = useT();
  const size = useCloseSize();
  const flow = useCloseShift(shift, closer, size.isPhone);
  const { phase, question } = flow;
  // Runs from the summary's button as well as from closing the sheet there. The ids are compared
  // because the closed shift may not be the one at the gate: with A just closed and B at the gate,
  // leaveShift isn't called.
  const done = () => {
    endCloseShift();
    // After an earlier shift was settled, the running one goes on.
    if (getShiftGate().shift?.id === shift.id) leaveShift();
  };
  // While the close is being sent, the sheet gets no handler for leaving. At the summary, leaving
  // does the same as the button; before that it just drops the close.
  const leave = phase.kind === 'submitting' ? undefined : phase.kind === 'summary' ? done : endCloseShift;

  return (
    <LargeSheet
      testID="close-shift"
      label={t('closeShift.title.preview')}
      onClose={leave}
      overlay={
        <>
          <CloseConfirmSheet
            open={question?.kind === 'confirm'}
            rows={question?.kind === 'confirm' ? question.rows : []}
            mend={flow.mendAtLast}
            onBack={() => flow.ask(null)}
            onConfirm={flow.confirmed}
          />
          {question?.kind === 'manager' && <ManagerPinBody flow={flow} error={question.error} />}
          {question?.kind === 'recount' && <RecountPinSheet flow={flow} />}
        </>
      }
    >
      {phase.kind === 'summary' ? (
        <SummaryStep closed={phase} closer={closer} size={size} onDone={done} />
      ) : (
        <Step flow={flow} shift={shift} size={size} />
      )}
    </LargeSheet>
  );
}

function Step({ flow, shift, size }: { flow: CloseShiftFlow; shift: Shift; size: CloseSize }) {
  const isOnline = useOnlineStatus() === 'online';
  // Kept here and not in PendingShiftSyncBody, which is gone once this turns true. Step stays
  // mounted between steps, so coming back to the preview doesn't start the wait again.
  const [hasGivenUp, setGivenUp] = useState(false);
  // Has to keep its identity: the effect in PendingShiftSyncBody depends on it, and a new function
  // on each render would drain the outbox again each time.
  const giveUp = useCallback(() => setGivenUp(true), []);
  const step = { flow, size, onClose: endCloseShift };
  switch (flow.phase.kind) {
    case 'submitting':
      return <Submitting />;
    case 'tabs':
      return <OpenTabsBeforeCloseSheet {...step} />;
    case 'count':
      return <CountStep {...step} />;
    case 'noncash':
      return <NoncashStep {...step} />;
    default:
      // A local id alone doesn't hold up the preview: offline, or after giving up, the same shift
      // goes straight to PreviewStep.
      return isLocalShiftId(shift.id) && isOnline && !hasGivenUp ? (
        <PendingShiftSyncBody
          size={size}
          outboxPending={flow.running.queued.length}
          onClose={endCloseShift}
          onGaveUp={giveUp}
        />
      ) : (
        <PreviewStep {...step} />
      );
  }
}

function Submitting() {
  const t = useT();
  const theme = useThemeOnly();
  return (
    <View style={styles.submitting}>
      <Spinner size="large" color={theme.brand} />
      <Text role="heading" aria-live="polite" style={styles.title}>
        {t('closeShift.title.submitting')}
      </Text>
      <MutedText>{t('closeShift.subtitle.submitting')}</MutedText>
    </View>
  );
}

const styles = StyleSheet.create({
  submitting: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 8, padding: 32 },
  title: { marginTop: 12, fontSize: 20, lineHeight: 26, fontWeight: '700' },
});
