/*
 * Shows one past shift: how the drawer came out, notes on what may lie behind a difference, the
 * cash movements, the events and the report as a paper slip. The row from the list is drawn at
 * once, while the report is fetched by the shift's id and whatever depends on it appears when it
 * arrives. Correcting a movement fetches the report again; if it then carries variance_now, the
 * new verdict stands below the one from the closing.
 */
import { rightFloat } from '@meradin/domain/shift/openingFloat';
import type { ZHistoryRow } from '@meradin/wire/shift/shiftHistory';
import { StyleSheet, View } from 'react-native';
import { fetchZReportSummary, type ZReportSummary } from '../../api/shift/shiftReports';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { LoadFrame } from '../../kit/load/LoadFrame';
import { Skeleton } from '../../kit/load/Skeleton';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { RECEIPT_WIDTH } from '../../printer/escpos';
import { PaperSlip } from '../../printer/PaperSlip';
import { useZReportPaper } from '../../shift/close/zReport/useZReportPaper';
import { showHandover } from '../../shift/handover/shownHandover';
import { LateSaleNote } from '../../shift/lateSales/LateSaleNote';
import { MovementList } from '../../shift/movements/MovementList';
import { NoteRow } from '../../shift/NoteRow';
import { AuditEvents } from '../../transactions/detail/AuditEvents';
import { SectionCard } from '../../transactions/detail/SectionCard';
import { useReport } from '../load/useReport';
import { drawerVerdict } from './historyRows';
import { shiftClock } from './shiftClock';
import { useTones } from './useTones';

/**
 * A report that has arrived is worth showing even if all its amounts are 0.
 */
const neverEmpty = () => false;

/** How a shift ended, and its report as it was printed then. */
export function ZDetail({ shift }: { shift: ZHistoryRow }) {
  const t = useT();
  const theme = useThemeOnly();
  const { shift_id: shiftId, notes } = shift;
  const { data, savedAt, state, refresh } = useReport({
    id: 'zreports',
    params: { shiftId },
    fetch: () => fetchZReportSummary(shiftId),
    isEmpty: neverEmpty,
  });
  // variance_now is compared with undefined because 0 is a real answer: the difference is gone.
  // The note on late sales goes by the variance at the closing and is left out when that was 0.
  // The note on the float is not for shifts that closed automatically, as they have no count to
  // judge it by. MovementList is handed the shift with an id added, which the row itself calls
  // shift_id. The key on Paper makes it start afresh for another shift, so nothing held for the
  // last one carries over.
  return (
    <View testID="z-detail" style={styles.detail}>
      <Outcome shift={shift} />
      {data?.variance_now !== undefined && <SinceCorrected shift={shift} variance={data.variance_now} />}
      {data && data.variance !== 0 && (
        <LateSaleNote late={data.late_sales} landed={data.landed} beside={data.beside} />
      )}
      {data && !shift.auto_closed && <MistypedFloat report={data} />}
      {notes && <NoteRow tone={theme.tonesSteel} icon={I.Chat} text={notes} />}
      <MovementList
        shift={{ ...shift, id: shiftId }}
        isFlat
        commissionPaid={data?.staff_payout_cash_minor}
        onCorrected={refresh}
      />
      {data?.events && (
        <SectionCard label={t('audit.shift')} count={data.events.length}>
          <AuditEvents events={data.events} labelOf={(method) => method} />
        </SectionCard>
      )}
      <LoadFrame
        testID="z-report"
        state={state}
        savedAt={savedAt}
        onRetry={refresh}
        // A past report never changes.
        statusLine={false}
        skeleton={<Skeleton width="100%" height={320} />}
      >
        {data && <Paper key={shiftId} shift={shift} summary={data} />}
      </LoadFrame>
    </View>
  );
}

/** The closing keeps what was counted then, and whoever has found the mistake reads that it is none any more. */
function SinceCorrected({ shift, variance }: { shift: ZHistoryRow; variance: number }) {
  const t = useT();
  // Judges a copy of the shift with only the variance replaced: one that closed at -50000 and now
  // stands at 0 is judged again with 0. The shift itself keeps -50000, and Outcome goes on showing
  // it.
  const { words, tone } = drawerVerdict({ ...shift, variance_minor: variance }, t);
  return <NoteRow tone={useTones()[tone]} icon={I.Info} text={t('reports.z.nowTpl', { verdict: words })} />;
}

/** Whoever closes a shift is offered to put it right. Who reads of the difference later learns what may be behind it. */
function MistypedFloat({ report }: { report: ZReportSummary }) {
  const t = useT();
  const theme = useThemeOnly();
  const { opening_float: opening, variance: difference } = report;
  // An opening float of 0 is not examined, as there is no typed amount to doubt. Otherwise
  // rightFloat works from the float and the difference alone, with null for before. Null in either
  // case means that there is no note.
  const right = opening > 0 ? rightFloat({ opening, before: null, difference }) : null;
  if (right === null) return null;
  const amounts = { right: fmtIDR(right), typed: fmtIDR(opening) };
  return <NoteRow tone={theme.tonesGold} icon={I.Info} text={t('reports.z.floatTpl', amounts)} />;
}

function Outcome({ shift }: { shift: ZHistoryRow }) {
  const t = useT();
  const locale = useLocale();
  const { words, tone } = drawerVerdict(shift, t);
  // The hook runs at every render and only the entry picked from its result varies, so the order
  // of hooks holds.
  const { bg, fg } = useTones()[tone];
  // reopened may be missing, so the text about it is drawn only for a number. That includes 0,
  // which a plain test for truth would hide.
  const { closed_by_name: name, closed_at, expected_cash_minor: expected, reopened_minor: reopened } = shift;
  const time = shiftClock(shift, closed_at, locale);
  // A shift that closed automatically has a dash for the counted cash, since an amount there would
  // read as if somebody had counted it. The label keys also serve as React keys, so each may stand
  // here only once.
  const rows: [labelKey: string, amount: string][] = [
    ['closeShift.row.counted', shift.auto_closed ? '—' : fmtIDR(shift.counted_cash_minor)],
    ['closeShift.row.expected', fmtIDR(expected)],
  ];
  // The last line goes by the name, not by auto_closed: a shift without a closer takes the
  // byItselfTpl text, with the time alone.
  return (
    <View style={[styles.outcome, { backgroundColor: bg }]}>
      <Text role="heading" style={[styles.verdict, { color: fg }]}>
        {words}
      </Text>
      {rows.map(([labelKey, amount]) => (
        <View key={labelKey} style={styles.line}>
          <Text style={[styles.text, { color: fg }]}>{t(labelKey)}</Text>
          <Text style={[styles.text, styles.amount, { color: fg }]}>{amount}</Text>
        </View>
      ))}
      {typeof reopened === 'number' && (
        <Text style={[styles.text, { color: fg }]}>
          {t('reports.z.reopenedTpl', { amount: fmtIDR(reopened) })}
        </Text>
      )}
      <Text style={[styles.by, { color: fg }]}>
        {name ? t('closeShift.subtitle.summary', { name, time }) : t('reports.z.byItselfTpl', { time })}
      </Text>
    </View>
  );
}

function Paper({ shift, summary }: { shift: ZHistoryRow; summary: ZReportSummary }) {
  const t = useT();
  const theme = useThemeOnly();
  // Never pending, because Paper is drawn only once the summary is there. The name handed over is
  // that of the cashier who had the drawer, even where somebody else closed the shift, and the day
  // is the business date, not that of the closing.
  const paper = useZReportPaper({ summary, isPending: false }, shift.cashier_display_name, {
    outletId: shift.outlet_id,
    outletName: shift.outlet_name,
    day: shift.business_date,
  });
  // Sharing is offered only where the hook gives a way to do it, and the slip is drawn only when
  // there are bytes. Until then the tray stays empty while the buttons are already there.
  return (
    <View style={styles.report}>
      <View style={styles.acts}>
        <GhostButton icon={I.Print} onPress={paper.reprint} style={styles.act}>
          {t('closeShift.reprint')}
        </GhostButton>
        {paper.share && (
          <GhostButton icon={I.Send} onPress={paper.share} style={styles.act}>
            {t('share.button')}
          </GhostButton>
        )}
        <GhostButton
          icon={I.Users}
          onPress={() => showHandover({ shiftId: shift.shift_id })}
          style={styles.act}
        >
          {t('handoverReport.title')}
        </GhostButton>
      </View>
      <View style={[styles.tray, { backgroundColor: theme.frameBg }]}>
        {paper.bytes && <PaperSlip bytes={paper.bytes} columns={RECEIPT_WIDTH} />}
      </View>
    </View>
  );
}

/**
 * The buttons under acts split the row evenly, whether there are two or, with sharing, three.
 */
const styles = StyleSheet.create({
  detail: { gap: 12 },
  outcome: { gap: 2, padding: 16, borderRadius: 18 },
  verdict: { fontSize: 24, lineHeight: 32, fontWeight: '700', fontVariant: ['tabular-nums'] },
  line: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  text: { fontSize: 15, lineHeight: 22, fontWeight: '500' },
  amount: { fontWeight: '700', fontVariant: ['tabular-nums'] },
  by: { marginTop: 6, fontSize: 13, lineHeight: 18 },
  report: { gap: 12 },
  acts: { flexDirection: 'row', gap: 8 },
  act: { flex: 1, minHeight: 48 },
  tray: { alignItems: 'center', paddingVertical: 16, borderRadius: 18 },
});
