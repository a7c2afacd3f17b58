/*
 * Shows the shift's figures before it ends and hands over to the flow's begin. The main button
 * stays disabled until the report is there and the bills have stopped loading. A flow that skips
 * the preview passes through: a placeholder stands in, and begin is called without a press. If the
 * report fails, the full view comes back, as it holds the error and the retry button. A blind
 * count leaves out the staff recap and is passed on to the sales and the expected cash.
 */
import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { timeSince } from '../../kit/format/days';
import { I } from '../../kit/icons/I';
import { Placeholder, PlaceholderBar } from '../../kit/load/Skeleton';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { UnclearNote } from '../movements/review/UnclearNote';
import { NoteRow } from '../NoteRow';
import { ExpectedCash } from '../running/ExpectedCash';
import { SalesSoFar } from '../running/SalesSoFar';
import { StaffRekap } from '../staff/StaffRekap';
import { openTabCountLine, openTabNamesLine } from './bills/openBills';
import { CertaintyNotes } from './CertaintyNotes';
import { CloseColumns } from './CloseColumns';
import type { CloseSize } from './closeSize';
import type { CloseShiftFlow } from './useCloseShift';

interface StepProps {
  flow: CloseShiftFlow;
  size: CloseSize;
  onClose: () => void;
}

/** How the shift stands before it ends: what it sold, what the drawer should hold, and what is still open. */
export function PreviewStep({ flow, size, onClose }: StepProps) {
  const t = useT();
  const locale = useLocale();
  const { running, bills } = flow;
  const { report } = running;
  // A report that failed to load counts as waiting too, so the close can't be begun from here
  // without one.
  const isWaiting = !report || bills.isLoading;
  const goesOn = flow.skipsPreview && !isWaiting;
  // An effect event calls the latest begin without being a dependency. Listing flow.begin in the
  // effect instead could begin again whenever the function's identity changed.
  const begin = useEffectEvent(flow.begin);
  // Runs when goesOn changes, not on each render: if the report comes first and the bills a moment
  // later, begin is called after the bills.
  useEffect(() => {
    if (goesOn) begin();
  }, [goesOn]);
  const subtitle = report
    ? t('closeShift.sinceTpl', { name: report.cashier_name, time: timeSince(report.opened_at, locale) })
    : t('closeShift.subtitle.preview');
  // Carries the count's title so that the preview doesn't flash by on the way. The check for an
  // error matters because this view has no foot and no notices, so a failed load would leave the
  // cashier with placeholders and no way to retry.
  if (flow.skipsPreview && running.error === null) {
    const title = t('closeShift.title.count');
    return (
      <CloseColumns size={size} title={title} subtitle="" onClose={onClose} tray={<Loading />} foot={null} />
    );
  }
  return (
    <CloseColumns
      size={size}
      title={t('closeShift.title.preview')}
      subtitle={subtitle}
      onClose={onClose}
      tray={
        report ? (
          <>
            <SalesSoFar report={report} labelOf={flow.labelOf} isBlind={flow.isBlind} />
            {!flow.isBlind && <StaffRekap summary={report.staff_summary} onLeave={onClose} />}
          </>
        ) : (
          <Loading />
        )
      }
      intro={
        <View style={styles.paper}>
          {report ? <ExpectedCash report={report} isBlind={flow.isBlind} room={size.room} /> : <Loading />}
          <Notices flow={flow} />
        </View>
      }
      foot={
        <>
          {/* Elsewhere the cross has to do, or the main button can't say what comes. */}
          {size.isRoomy && (
            <GhostButton onPress={onClose} style={styles.cancel}>
              {t('common.cancel')}
            </GhostButton>
          )}
          <PrimaryCta
            testID="begin-close"
            label={t(
              bills.tabs?.length
                ? 'closeShift.continueOpenTabs'
                : flow.isSkipped
                  ? 'closeShift.continueCashless'
                  : 'closeShift.continueClose',
            )}
            iconAfter={I.ArrowR}
            disabled={isWaiting}
            onPress={flow.begin}
            style={styles.main}
          />
        </>
      }
    />
  );
}

/**
 * Gathers what the cashier should know before going on. The load error shows just while there is
 * no report, so a later failure puts no warning over figures that are already there. The flow's
 * own error shows either way.
 */
function Notices({ flow }: { flow: CloseShiftFlow }) {
  const t = useT();
  const theme = useThemeOnly();
  const { running, bills } = flow;
  // Bills that haven't loaded count as none here, so the note may come late; until then isWaiting
  // keeps the main button disabled.
  const open = bills.tabs ?? [];
  return (
    <>
      {!running.report && running.error !== null && (
        <>
          <NoteRow
            tone={theme.tonesRose}
            icon={I.AlertTri}
            text={translateApiError(running.error, t, 'closeShift.loadFailed')}
            alert
          />
          <GhostButton onPress={running.reload}>{t('common.retry')}</GhostButton>
        </>
      )}
      {open.length > 0 && (
        <NoteRow
          tone={theme.tonesGold}
          icon={I.Receipt}
          text={`${openTabCountLine(open, t)}: ${openTabNamesLine(open, t)}`}
        />
      )}
      <UnclearNote shift={flow.shift} />
      <CertaintyNotes flow={flow} />
      {flow.error && <NoteRow tone={theme.tonesRose} icon={I.AlertTri} text={flow.error} alert />}
    </>
  );
}

/**
 * Shared by the tray, the expected cash and the skipped preview, which is why it is shaped like no
 * one of them in particular.
 */
const Loading = () => (
  <Placeholder style={styles.loading}>
    <PlaceholderBar width="40%" height={16} />
    <PlaceholderBar width="70%" height={40} />
    <PlaceholderBar height={16} />
    <PlaceholderBar height={16} />
  </Placeholder>
);

const styles = StyleSheet.create({
  paper: { gap: 12 },
  main: { flex: 1 },
  cancel: { minWidth: 120 },
  loading: { gap: 12, paddingVertical: 8 },
});
