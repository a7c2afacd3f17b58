/*
 * A gold banner that says how many lines of work have nobody named on them and what they add up
 * to. The whole banner is one button: a press asks for the transactions screen and then tells the
 * owner, if it wants to know, that the user is leaving.
 */
import type { StaffSummary } from '@meradin/wire/service/staffSums';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { fmtNum } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { requestServiceTransaksi } from '../../shell/serviceRequests';

/** Work that nobody is named on earns nobody anything: it leads to those sales. */
export function UnassignedNote(props: {
  work: StaffSummary['unassigned'] | undefined;
  /** It leads away from what lies over the screen. */
  onLeave?: () => void;
}) {
  const t = useT();
  const { tonesGold } = useThemeOnly();
  // Work that is undefined, such as before a summary has arrived, counts as zero lines and draws
  // nothing. The check is on the lines and not on the total, so unassigned work worth 0 still
  // shows.
  const { lines, total } = props.work ?? { lines: 0, total: 0 };
  if (lines === 0) return null;
  const title = t('payouts.unassignedTpl', { n: lines });
  return (
    <Press
      label={title}
      onPress={() => {
        // Comes before `onLeave`, which may take this note off the screen.
        requestServiceTransaksi();
        props.onLeave?.();
      }}
      style={[styles.row, { backgroundColor: tonesGold.bg }]}
    >
      <I.AlertTri size={20} color={tonesGold.fg} />
      <View style={styles.texts}>
        <Text style={[styles.title, { color: tonesGold.fg }]}>{title}</Text>
        <Text style={[styles.sub, { color: tonesGold.fg }]}>{t('payouts.unassignedHint')}</Text>
      </View>
      <Text style={[styles.title, { color: tonesGold.fg }]}>{fmtNum(total)}</Text>
      <I.Chevron size={18} color={tonesGold.fg} />
    </Press>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 10,
    paddingHorizontal: 16,
    borderRadius: 16,
  },
  texts: { flex: 1, minWidth: 0 },
  title: { fontSize: 14.5, lineHeight: 19, fontWeight: '700' },
  sub: { fontSize: 13, lineHeight: 17 },
});
