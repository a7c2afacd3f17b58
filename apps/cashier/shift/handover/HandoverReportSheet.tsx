/*
 * Shows the sheet with which a drawer passes from one cashier to the next, either from a report
 * that the caller already has or from one fetched by shift id. Until a report is there, the sheet
 * shows a spinner or an error with a retry. After that, the facts and the paper slip are drawn
 * from the same report, side by side on a wide screen and one above the other on a phone. The main
 * button prints where there is a printer and closes the sheet.
 */
import { shortName } from '@meradin/domain/text/shortName';
import type { HandoverReport } from '@meradin/wire/shift/shiftReports';
import { useCallback, useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import { fetchHandoverReport } from '../../api/shift/shiftReports';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { fmtWall } from '../../kit/format/clock';
import { I } from '../../kit/icons/I';
import { LargeSheet } from '../../kit/modal/LargeSheet';
import { ModalCloseButton } from '../../kit/modal/ModalCloseButton';
import { Spinner } from '../../kit/motion/Spinner';
import { useLargeSheetSize } from '../../kit/sheet/useLargeSheetSize';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { RECEIPT_WIDTH } from '../../printer/escpos';
import { PaperSlip, slipWidth } from '../../printer/PaperSlip';
import { getActivePrinter } from '../../printer/registry';
import { staffInitials } from '../../session/gate/rosterStaff';
import { StaffFace } from '../../session/gate/StaffFace';
import { AllDrawersNote } from '../AllDrawersNote';
import { useCashCountBlind } from '../cashCount';
import { NoteRow } from '../NoteRow';
import { HandoverBills, HandoverCash } from './HandoverFacts';
import { endHandover, type ShownHandover, useShownHandover } from './shownHandover';
import { useHandoverPaper } from './useHandoverPaper';

/** Where `showHandover` shows its sheet. */
export function HandoverHost() {
  // With nothing to show this renders nothing, so the host can stay mounted.
  const shown = useShownHandover();
  return shown && <HandoverReportSheet handover={shown} onClose={endHandover} />;
}

/** With what one cashier gives the drawer to the next, as a slip that both sign. */
export function HandoverReportSheet(props: { handover: ShownHandover; onClose: () => void }) {
  const t = useT();
  const { handover, onClose } = props;
  // A handover carries either a shift id or a finished report. In the second case null is passed
  // on and nothing is fetched.
  const asked = 'shiftId' in handover ? handover.shiftId : null;
  const { report, error, retry } = useHandover(asked);
  const known = 'report' in handover ? handover.report : report;
  return (
    <LargeSheet testID="handover" label={t('handoverReport.title')} onClose={onClose}>
      {known ? (
        <Handover report={known} onClose={onClose} />
      ) : (
        <Waiting error={error} onRetry={retry} onClose={onClose} />
      )}
    </LargeSheet>
  );
}

/**
 * Fetches the report for a shift and holds either the report, the error or neither while it waits.
 * With null it stays at neither and sends no request.
 */
function useHandover(shiftId: string | null) {
  const [state, setState] = useState<{ report: HandoverReport | null; error: unknown }>({
    report: null,
    error: null,
  });
  // Raising this number runs the effect again for the same shift, which is all that a retry does.
  const [turn, setTurn] = useState(0);
  const retry = useCallback(() => setTurn((count) => count + 1), []);
  // biome-ignore lint/correctness/useExhaustiveDependencies: `turn` asks again.
  useEffect(() => {
    if (!shiftId) return;
    // Belongs to one run of the effect. The cleanup clears it when the sheet closes, the shift
    // changes or a retry starts, so that a late answer can't overwrite the state of a newer
    // request.
    let isWanted = true;
    // Drops the old error first, so that a retry brings back the spinner.
    setState({ report: null, error: null });
    fetchHandoverReport(shiftId).then(
      (report) => isWanted && setState({ report, error: null }),
      (error: unknown) => isWanted && setState({ report: null, error }),
    );
    return () => {
      isWanted = false;
    };
  }, [shiftId, turn]);
  return { ...state, retry };
}

/**
 * A null error means that the answer is still on its way. The failed state has a close button of
 * its own, because the heading that holds the usual one needs a report.
 */
function Waiting(props: { error: unknown; onRetry: () => void; onClose: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  return (
    <View style={styles.waiting}>
      {props.error === null ? (
        <Spinner size="large" color={theme.brand} />
      ) : (
        <>
          <NoteRow
            tone={theme.tonesRose}
            icon={I.AlertTri}
            text={translateApiError(props.error, t, 'handoverReport.error.loadFailed')}
            alert
          />
          <View style={styles.acts}>
            <GhostButton onPress={props.onClose}>{t('common.close')}</GhostButton>
            <GhostButton onPress={props.onRetry}>{t('common.retry')}</GhostButton>
          </View>
        </>
      )}
    </View>
  );
}

const TRAY_MARGIN = 28;
/**
 * The slip's own width plus 28 on either side. The `tray` style uses the same margin as padding
 * and `room` subtracts the whole, so the three have to change together.
 */
const TRAY = slipWidth(RECEIPT_WIDTH) + 2 * TRAY_MARGIN;

function Handover({ report, onClose }: { report: HandoverReport; onClose: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const { isPhone, width } = useLargeSheetSize();
  // Once the drawer is counted, everybody may know what should have been in it.
  const isBlind = useCashCountBlind(report.outlet_id) && report.counted_cash === undefined;
  // Gets the same `isBlind` as the cash on the screen, so that the decision is made in one place
  // for both.
  const paper = useHandoverPaper(report, isBlind);
  // Takes off the paddings around the amount: 32 is twice the 16 of `phone`, 48 twice the 24 of
  // `paper`, and 64 twice the 32 inside the cash card. A phone sheet 390 wide leaves 390 − 32 − 64
  // = 294. If one of those styles changes, this has to follow.
  const room = (isPhone ? width - 32 : width - TRAY - 48) - 64;
  const hasPrinter = getActivePrinter() !== null;
  // A report without a closing time is of a shift that goes on. That adds the note below and,
  // without a printer, makes the button say “back” instead of “done”.
  const isRunning = report.closed_at === undefined;

  // Empty until there are bytes, so the facts can be read before the slip is there.
  const slip = paper.bytes && <PaperSlip bytes={paper.bytes} columns={RECEIPT_WIDTH} />;
  const share = paper.share && (
    <GhostButton icon={I.Send} onPress={paper.share} style={styles.act}>
      {t('share.button')}
    </GhostButton>
  );
  // With a printer the sheet closes only if `print` reports success, so after a failure the
  // cashier can try again. Without one the button just closes.
  const go = (
    <PrimaryCta
      testID="handover-done"
      icon={hasPrinter ? I.Print : undefined}
      label={t(hasPrinter ? 'handoverReport.print' : isRunning ? 'common.back' : 'common.done')}
      onPress={() => (!hasPrinter || paper.print()) && onClose()}
      style={styles.act}
    />
  );
  // Built once and placed in either layout. The note on all drawers stands here only while there
  // is no count.
  const what = (
    <>
      <Heading report={report} utcOffset={paper.utcOffset} onClose={onClose} />
      {/* Whoever comes next would sell on in the name of the one who has gone home. */}
      {isRunning && (
        <NoteRow
          tone={theme.tonesGold}
          icon={I.User}
          text={t('handoverReport.stillTpl', { name: shortName(report.cashier_name) })}
        />
      )}
      <HandoverCash report={report} isBlind={isBlind} room={room} isPhone={isPhone} />
      {report.counted_cash === undefined && <AllDrawersNote tills={report.tills} />}
      <HandoverBills report={report} />
    </>
  );
  const tray = { backgroundColor: theme.frameBg };
  // On a phone everything scrolls together and the buttons stay at the foot. On a wide screen each
  // column scrolls by itself, with its button below.
  if (isPhone) {
    return (
      <View style={styles.fill}>
        <ScrollView style={styles.fill} contentContainerStyle={styles.grows}>
          <View style={styles.phone}>{what}</View>
          <View style={[styles.phoneTray, tray]}>{slip}</View>
        </ScrollView>
        <View style={styles.phoneFoot}>
          {share}
          {go}
        </View>
      </View>
    );
  }
  return (
    <View style={styles.columns}>
      <View style={styles.paper}>
        <ScrollView style={styles.fill} contentContainerStyle={styles.what}>
          {what}
        </ScrollView>
        <View style={styles.acts}>{go}</View>
      </View>
      <View style={[styles.tray, tray]}>
        <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.slip}>
          {slip}
        </ScrollView>
        <View style={styles.acts}>{share}</View>
      </View>
    </View>
  );
}

function Heading(props: { report: HandoverReport; utcOffset: number; onClose: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  // Without `taken_by` nobody has taken over yet, so there is one face, no arrow and a title that
  // names only the one who hands over.
  const { handed_by, taken_by, as_of } = props.report;
  const from = shortName(handed_by);
  // Moves the instant by the outlet's offset and formats it as UTC, so that the time zone of the
  // device has no say. With an offset of 420 minutes, 18:30 UTC on the 23rd becomes 01:30 on the
  // 24th, and the 24th is shown.
  const day = new Date(Date.parse(as_of) + props.utcOffset * 60_000).toLocaleDateString(locale, {
    weekday: 'long',
    day: 'numeric',
    month: 'long',
    timeZone: 'UTC',
  });
  return (
    <View style={styles.heading}>
      <StaffFace staff={{ initials: staffInitials(handed_by), tone: 'navy' }} size={44} />
      {taken_by && (
        <>
          <I.ArrowR size={18} color={theme.textMuted} />
          <StaffFace staff={{ initials: staffInitials(taken_by), tone: 'success' }} size={44} />
        </>
      )}
      <View style={styles.titles}>
        <Text role="heading" style={styles.title}>
          {taken_by
            ? t('handoverReport.takenTpl', { to: shortName(taken_by), from })
            : t('handoverReport.ofTpl', { from })}
        </Text>
        <MutedText style={styles.about}>
          {`${day}, ${fmtWall(Date.parse(as_of), props.utcOffset, locale)}`}
        </MutedText>
      </View>
      <ModalCloseButton accessibilityLabel={t('common.close')} onPress={props.onClose} />
    </View>
  );
}

/**
 * `what` and `grows` let the content fill a scroll view that is taller than it, which gives the
 * cash card room to grow. `minWidth: 0` lets the left column shrink below its content, as the tray
 * keeps its fixed width.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  waiting: { flex: 1, justifyContent: 'center', gap: 16, padding: 32 },
  columns: { flex: 1, flexDirection: 'row' },
  paper: { flex: 1, minWidth: 0, gap: 16, padding: 24, paddingBottom: 20 },
  what: { flexGrow: 1, gap: 16 },
  tray: { width: TRAY, paddingHorizontal: TRAY_MARGIN, paddingBottom: 20, gap: 16 },
  slip: { flexGrow: 1, paddingBottom: 12 },
  acts: { flexDirection: 'row', justifyContent: 'center', gap: 8 },
  act: { flex: 1, minHeight: 52 },
  phone: { gap: 16, padding: 16 },
  grows: { flexGrow: 1 },
  phoneTray: { flexGrow: 1, alignItems: 'center', paddingVertical: 24 },
  phoneFoot: { flexDirection: 'row', gap: 8, paddingHorizontal: 16, paddingVertical: 10 },
  heading: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  titles: { flex: 1, marginLeft: 8 },
  title: { fontSize: 20, lineHeight: 25, fontWeight: '700' },
  about: { fontSize: 14, lineHeight: 19 },
});
