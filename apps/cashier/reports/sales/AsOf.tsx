/*
 * Draws one line beside the sales figures: on the left the earlier period they are compared with,
 * on the right the time they were saved, which is also the button to load them again. Either side
 * can be missing without moving the other, because the left text fills the row even when empty.
 * Both times go through one formatter with the outlet's offset.
 */
import type { SalesReport } from '@meradin/wire/reports/salesReports';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { dayLabel } from '../../kit/dates/dayLabel';
import { fmtWall } from '../../kit/format/clock';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { MutedText } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { formatReportWindow } from '../period/formatReportWindow';

interface AsOfProps {
  report: Pick<SalesReport, 'previous_period'>;
  offsetMin: number;
  /**
   * In milliseconds, as the end of the comparison is after parsing. Null leaves out the time and
   * with it the refresh button.
   */
  savedAt: number | null;
  onRefresh: () => void;
}

/** Which days the arrows beside the figures speak of, and how fresh the figures are. */
export function AsOf({ report, offsetMin, savedAt, onRefresh }: AsOfProps) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const clock = (at: number) => fmtWall(at, offsetMin, locale);
  // Without an earlier period all four are undefined, and so no comparison is written.
  const { from, to, until, summary } = report.previous_period ?? {};
  // One day gets its own label, several get a window from first to last. The text is also left out
  // when the earlier period had exactly 0 transactions; with `until` it adds the time up to which
  // that period counts.
  const period = from && to && (from === to ? dayLabel(from, locale) : formatReportWindow(from, to, locale));
  return (
    <View style={styles.asOf}>
      <MutedText style={styles.compared}>
        {period &&
          summary?.transactions_count !== 0 &&
          (until
            ? t('reports.comparedUntilTpl', { period, time: clock(Date.parse(until)) })
            : t('reports.comparedTpl', { period }))}
      </MutedText>
      {savedAt !== null && (
        <Press label={t('reports.refresh')} onPress={onRefresh} reach={6} style={styles.refresh}>
          <MutedText style={styles.time}>{clock(savedAt)}</MutedText>
          <I.Refresh size={16} color={theme.textSub} />
        </Press>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  asOf: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  compared: { flex: 1, fontSize: 13, lineHeight: 18 },
  refresh: { flexDirection: 'row', alignItems: 'center', gap: 6, minHeight: 32 },
  time: { fontSize: 13, lineHeight: 18, fontVariant: ['tabular-nums'] },
});
