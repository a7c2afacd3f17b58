import { formatIDR } from '@meradin/domain/money/formatIDR';
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { moneyInShift } from '@meradin/domain/shift/moneyIn';
import { reconSummary } from '@meradin/domain/shift/noncashReconciliation';
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import type { ZReportSummary } from '../../api/shift/shiftReports';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { clockAt } from '../../kit/format/clock';
import { I } from '../../kit/icons/I';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { FittedAmount } from '../../payment/FittedAmount';
import { RECEIPT_WIDTH } from '../../printer/escpos';
import { PaperSlip, slipWidth } from '../../printer/PaperSlip';
import { zCashState } from '../cashCount';
import { LateSaleNote } from '../lateSales/LateSaleNote';
import { NoteRow } from '../NoteRow';
import { UnassignedNote } from '../staff/UnassignedNote';
import { carriedSummaryLine } from './bills/openBills';
import type { CloseSize } from './closeSize';
import { endOfDaySummaryLine, useSalesSummaryStatus } from './endOfDaySummary';
import type { ClosePhase, Closer } from './useCloseShift';
import { useZReportPaper } from './zReport/useZReportPaper';

type Closed = Extract<ClosePhase, { kind: 'summary' }>;

const TRAY_MARGIN = 28;
const RECEIPT_TRAY = slipWidth(RECEIPT_WIDTH) + 2 * TRAY_MARGIN;

/** The shift is over: whether the drawer agreed, above all, and the report to keep. */
export function SummaryStep(props: { closed: Closed; closer: Closer; size: CloseSize; onDone: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const { closed, size } = props;
  const { isPhone } = size;
  const paper = useZReportPaper(closed, props.closer.staffName);
  const slip = paper.bytes && <PaperSlip bytes={paper.bytes} columns={RECEIPT_WIDTH} />;
  const acts = (
    <>
      <GhostButton icon={I.Print} onPress={paper.reprint} style={styles.act}>
        {t(paper.wasPrinted ? 'closeShift.reprint' : 'closeShift.print')}
      </GhostButton>
      {paper.share && (
        <GhostButton icon={I.Send} onPress={paper.share} style={styles.act}>
          {t('share.button')}
        </GhostButton>
      )}
    </>
  );
  const done = (
    <PrimaryCta
      testID="close-done"
      label={t('common.done')}
      iconAfter={I.ArrowR}
      onPress={props.onDone}
      style={styles.fill}
    />
  );
  const tray = { backgroundColor: theme.frameBg };
  const outcome = (
    <>
      <Heading {...props} />
      <Verdict {...props} />
      <UnassignedNote work={closed.summary.staff_summary?.unassigned} onLeave={props.onDone} />
      <Remarks closed={closed} />
    </>
  );

  if (isPhone) {
    return (
      <View style={styles.fill}>
        <ScrollView style={styles.fill}>
          <View style={styles.phone}>{outcome}</View>
          <View style={[styles.phoneTray, tray]}>{slip}</View>
        </ScrollView>
        <View style={styles.phoneActs}>{acts}</View>
        <View style={styles.phoneFoot}>{done}</View>
      </View>
    );
  }
  return (
    <View style={styles.columns}>
      <View style={styles.paper}>
        {outcome}
        <View style={styles.foot}>{done}</View>
      </View>
      <View style={[styles.tray, tray]}>
        <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.slip}>
          {slip}
        </ScrollView>
        <View style={styles.acts}>{acts}</View>
      </View>
    </View>
  );
}

function Heading({ closed, closer }: { closed: Closed; closer: Closer }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { summary, isPending } = closed;
  const Icon = isPending ? I.Cloud : I.Check;
  return (
    <View style={styles.heading}>
      <View
        style={[
          styles.tick,
          { backgroundColor: isPending ? theme.tonesGold.border : theme.tonesGreen.border },
        ]}
      >
        <Icon size={26} strokeWidth={2.4} color="#FFFFFF" />
      </View>
      <View style={styles.words}>
        <Text role="heading" aria-live="polite" style={styles.title}>
          {t(summary.is_end_of_day ? 'closeShift.title.summary.eod' : 'closeShift.title.summary.normal')}
        </Text>
        <MutedText style={styles.about}>
          {isPending
            ? t('closeShift.subtitle.summaryPending')
            : t('closeShift.subtitle.summary', {
                name: closer.staffName,
                time: clockAt(summary.closed_at, locale),
              })}
        </MutedText>
      </View>
    </View>
  );
}

function verdictOf(summary: ZReportSummary) {
  const { variance, counted_cash: counted, expected_cash: expected } = summary;
  const state = zCashState(summary);
  // What was sold elsewhere meanwhile may have reached a drawer that was believed to be empty.
  if (state === 'notCounted')
    return { title: 'closeShift.z.notCounted', colours: 'tonesGold', amount: expected } as const;
  if (state === 'tanpaTunai')
    return { title: 'tanpaTunai.heroTitle', colours: 'tonesGreen', amount: counted } as const;
  if (variance === 0)
    return { title: 'closeShift.verdict.match', colours: 'tonesGreen', amount: counted } as const;
  return variance < 0
    ? ({ title: 'closeShift.verdict.short', colours: 'tonesRose', amount: -variance } as const)
    : ({ title: 'closeShift.verdict.over', colours: 'tonesGold', amount: variance } as const);
}

function Verdict({ closed, size }: { closed: Closed; size: CloseSize }) {
  const t = useT();
  const theme = useThemeOnly();
  const { summary, isPending } = closed;
  const { counted_cash: counted, expected_cash: expected } = summary;
  const isCounted = zCashState(summary) === 'counted';
  const { title, colours, amount } = verdictOf(summary);
  const tone = theme[colours];
  const about = (amount: number) => (isPending ? `≈ ${formatIDR(amount)}` : formatIDR(amount));
  const { day } = summary;
  const wholeDay: [label: string, value: string][] = day
    ? [[t('closeShift.z.dayTpl', { n: day.shift_count }), formatIDR(day.net_sales)]]
    : [];
  const rows: [label: string, value: string][] = [
    [t('closeShift.row.counted'), formatIDR(counted)],
    [t('closeShift.row.expected'), about(expected)],
    [t('closeShift.sales'), about(summary.net_sales)],
    [t('shiftNow.received'), about(moneyInShift(summary))],
    ...wholeDay,
  ];
  const room = size.isPhone ? size.width - 72 : size.width - RECEIPT_TRAY - 120;
  return (
    <View style={[styles.verdict, size.isPhone && styles.verdictPhone, { backgroundColor: tone.bg }]}>
      <Text style={[styles.verdictTitle, { color: tone.fg }]}>{t(title)}</Text>
      <View testID="variance">
        <FittedAmount
          amount={amount}
          size={size.isPhone ? 48 : 76}
          lineHeight={size.isPhone ? 58 : 90}
          room={room}
          color={tone.fg}
          symbolColor={tone.fg}
          symbolScale={0.42}
        />
      </View>
      <View style={styles.rows}>
        {rows.slice(isCounted ? 0 : 2).map(([label, value]) => (
          <View key={label} style={styles.row}>
            <Text style={[styles.rowText, styles.label, { color: tone.fg }]}>{label}</Text>
            <Text style={[styles.rowText, styles.value, { color: tone.fg }]}>{value}</Text>
          </View>
        ))}
      </View>
    </View>
  );
}

function Remarks({ closed }: { closed: Closed }): ReactNode {
  const t = useT();
  const theme = useThemeOnly();
  const { summary, carriedBills, isPending, waiting } = closed;
  const carried = carriedSummaryLine(carriedBills, t);
  const noncash = reconSummary(summary.noncash_reconciliation);
  const locale = useLocale();
  const outlet = useTillOutlet();
  // Once its day was over, the owner has heard of that: only what the drawer lacks is still news.
  const dayOf = (at: string) => businessToday(Date.parse(at), outletClock(outlet));
  const wasTold = summary.is_end_of_day && dayOf(summary.opened_at) < dayOf(summary.closed_at);
  const isNews = !wasTold || summary.variance !== 0 || noncash?.kind === 'differ';
  const sentAt = endOfDaySummaryLine(
    {
      status: useSalesSummaryStatus(),
      endOfDay: summary.is_end_of_day,
      cutoff: outlet?.day_end_cutoff_time,
      locale,
    },
    t,
  );
  return (
    <>
      {isPending && (
        <NoteRow
          tone={theme.tonesGold}
          icon={I.Cloud}
          text={t(waiting > 0 ? 'closeShift.queuedNoteTpl' : 'closeShift.queuedNote', { count: waiting })}
        />
      )}
      {summary.variance !== 0 && <LateSaleNote late={summary.late_sales} beside={summary.beside} />}
      {noncash?.kind === 'differ' && (
        <NoteRow
          tone={theme.tonesGold}
          icon={I.Card}
          text={t('closeShift.noncash.summary.differTpl', { count: noncash.count })}
        />
      )}
      {carried && <NoteRow tone={theme.tonesSteel} icon={I.Receipt} text={carried} />}
      {isNews && sentAt && <NoteRow tone={theme.tonesSteel} icon={I.Send} text={sentAt} />}
    </>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  columns: { flex: 1, flexDirection: 'row' },
  paper: { flex: 1, gap: 16, paddingHorizontal: 24, paddingTop: 24, paddingBottom: 20 },
  foot: { flexDirection: 'row', paddingTop: 4 },
  tray: { width: RECEIPT_TRAY, paddingHorizontal: TRAY_MARGIN, paddingBottom: 20, gap: 16 },
  slip: { flexGrow: 1, paddingBottom: 12 },
  acts: { flexDirection: 'row', gap: 8 },
  act: { flex: 1, minHeight: 52, paddingHorizontal: 10 },
  phone: { gap: 14, padding: 16 },
  phoneTray: { alignItems: 'center', paddingBottom: 24 },
  phoneActs: { flexDirection: 'row', gap: 8, paddingHorizontal: 16, paddingTop: 10 },
  phoneFoot: { flexDirection: 'row', paddingHorizontal: 16, paddingVertical: 10 },
  heading: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  tick: { width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
  words: { flex: 1 },
  title: { fontSize: 20, lineHeight: 24, fontWeight: '700' },
  about: { fontSize: 14, lineHeight: 18, fontWeight: '500' },
  verdict: {
    flex: 1,
    justifyContent: 'center',
    paddingHorizontal: 32,
    paddingVertical: 20,
    borderRadius: 22,
  },
  verdictPhone: { flexGrow: 0, flexShrink: 0, flexBasis: 'auto', paddingHorizontal: 20 },
  verdictTitle: { fontSize: 20, lineHeight: 26, fontWeight: '600' },
  rows: { marginTop: 16, gap: 4 },
  row: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  rowText: { fontSize: 15, lineHeight: 22, fontWeight: '500' },
  /** With large letters it wraps, and the sum stays whole. */
  label: { flexShrink: 1 },
  value: { fontWeight: '700', fontVariant: ['tabular-nums'] },
});
