import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../icons/I';
import { Press } from '../Press';
import { Text } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';

export interface ScanLine {
  qty: number;
  /** With its unit. */
  qtyText: string;
  /** Such as the stock in the system, or the price of one. */
  sub: string;
  /** Takes only a typed quantity. */
  stepless?: boolean;
  /** A short warning, such as a missing price. */
  flag?: string;
}

/** The last code: what it counted, or why it didn't. */
export function ScannedLine(props: {
  name?: string;
  line: ScanLine | null;
  warning: string | null;
  onMinusOne?: () => void;
}) {
  const theme = useThemeOnly();
  const t = useT();
  const { line, warning, onMinusOne } = props;
  const { tonesGold } = theme;
  return (
    <View style={[styles.card, { backgroundColor: theme.modalSurface, boxShadow: theme.sheetShadow }]}>
      {warning ? (
        <View style={[styles.warning, { backgroundColor: tonesGold.bg }]}>
          <I.AlertTri size={18} color={tonesGold.fg} />
          <Text style={[styles.warningText, { color: tonesGold.fg }]}>{warning}</Text>
        </View>
      ) : null}
      {line ? (
        <View style={styles.row}>
          <View style={styles.texts}>
            <Text style={styles.name}>{props.name}</Text>
            <Text style={[styles.sub, { color: theme.textSub }]}>
              {line.sub}
              {line.flag ? (
                <Text style={{ color: tonesGold.fg, fontWeight: '600' }}> · {line.flag}</Text>
              ) : null}
            </Text>
          </View>
          <Text style={styles.qty}>{line.qtyText}</Text>
          {onMinusOne && !line.stepless ? (
            <Press
              label={t('scan.minusOne')}
              disabled={line.qty < 1}
              onPress={onMinusOne}
              style={[styles.minus, { backgroundColor: theme.chip }, line.qty < 1 && styles.off]}
            >
              <I.Minus />
            </Press>
          ) : null}
        </View>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { borderRadius: 22, padding: 12, gap: 12 },
  warning: { flexDirection: 'row', alignItems: 'center', gap: 8, borderRadius: 14, padding: 12 },
  warningText: { flex: 1, fontSize: 14, lineHeight: 20, fontWeight: '600' },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingLeft: 4 },
  texts: { flex: 1, gap: 2 },
  name: { fontSize: 15, lineHeight: 19, fontWeight: '600' },
  sub: { fontSize: 12.5, lineHeight: 16, fontWeight: '500' },
  qty: { fontFamily: 'PlusJakartaSans_800ExtraBold', fontSize: 24, lineHeight: 30 },
  minus: { width: 44, height: 44, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
  off: { opacity: 0.4 },
});
