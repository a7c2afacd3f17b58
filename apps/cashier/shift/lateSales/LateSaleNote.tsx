/*
 * Shows a gold note that explains cash differences by sales that arrived late, landed in another
 * shift or ran beside this one. The wording comes from the line builders; here the lines are
 * joined under one title.
 */
import { StyleSheet, View } from 'react-native';
import type { ZReportSummary } from '../../api/shift/shiftReports';
import { useT } from '../../i18n/I18nProvider';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { besideLines, lateSaleLines } from './lateSaleLines';

/** Why the drawer of a shift may have held other cash than it sold for. */
export function LateSaleNote({
  late,
  landed,
  beside,
}: {
  late: ZReportSummary['late_sales'];
  landed?: ZReportSummary['landed'];
  beside: ZReportSummary['beside'];
}) {
  const t = useT();
  const { tonesGold: tone } = useThemeOnly();
  // Without a line there is no note at all, rather than a title above nothing.
  const lines = [...lateSaleLines(late, landed, t), ...besideLines(beside, t)];
  if (lines.length === 0) return null;
  // One title has to do for mixed causes, and late sales go first: with a late count of 1 it is
  // theirs, whatever else is listed below.
  const titleKey = late?.count ? 'lateSale.title' : landed ? 'lateSale.landedTitle' : 'lateSale.besideTitle';
  return (
    <View testID="late-sale-note" style={[styles.note, { backgroundColor: tone.bg }]}>
      <Text style={[styles.title, { color: tone.fg }]}>{t(titleKey)}</Text>
      {lines.map((line) => (
        <Text key={line} style={[styles.line, { color: tone.fg }]}>
          {line}
        </Text>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  note: { gap: 4, paddingVertical: 12, paddingHorizontal: 14, borderRadius: 14 },
  title: { fontSize: 14, lineHeight: 20, fontWeight: '700' },
  line: { fontSize: 14, lineHeight: 20, fontWeight: '500' },
});
