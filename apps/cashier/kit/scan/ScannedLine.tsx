/*
 * Draws two cards that share one frame: a counted line with its quantity and perhaps a minus
 * button, or a warning in gold. Neither keeps state: a press on minus goes back to the caller, who
 * has to pass a new line for the quantity to change.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../icons/I';
import { Press } from '../Press';
import { SubText, Text } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';

export interface ScanLine {
  /**
   * Decides only whether the minus button works. What is shown is `qtyText`, so the caller has to
   * keep the two in step.
   */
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

/** What the last code counted. */
export function ScannedLine(props: { name: string; line: ScanLine; onMinusOne?: () => void }) {
  const theme = useThemeOnly();
  const t = useT();
  // Minus needs a handler and a line that isn't `stepless`. Below 1 it stays visible but disabled,
  // so that one step can't lead below zero: 1 may become 0, while 0.5 stays.
  const { line, onMinusOne } = props;
  return (
    <View style={[styles.card, { backgroundColor: theme.modalSurface }]}>
      <View style={styles.texts}>
        <Text style={styles.name}>{props.name}</Text>
        <SubText style={styles.sub}>{line.sub}</SubText>
        {line.flag ? <Text style={[styles.sub, { color: theme.tonesGold.fg }]}>{line.flag}</Text> : null}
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
  );
}

/** Why the last code counted nothing. */
export function ScanWarning({ text }: { text: string }) {
  const { tonesGold } = useThemeOnly();
  return (
    <View style={[styles.card, { backgroundColor: tonesGold.bg }]}>
      <I.AlertTri color={tonesGold.fg} />
      <Text style={[styles.warning, { color: tonesGold.fg }]}>{text}</Text>
    </View>
  );
}

/**
 * The button's 44 and the padding of 12 above and below make 68, the same as `minHeight`: a card
 * with short texts is as high without the button as with it.
 */
const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 68,
    borderRadius: 18,
    paddingVertical: 12,
    paddingLeft: 16,
    paddingRight: 12,
  },
  warning: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  texts: { flex: 1, gap: 2 },
  name: { fontSize: 15, lineHeight: 19, fontWeight: '600' },
  sub: { fontSize: 12.5, lineHeight: 16, fontWeight: '500' },
  qty: { fontFamily: 'PlusJakartaSans_800ExtraBold', fontSize: 24, lineHeight: 30 },
  minus: { width: 44, height: 44, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
  off: { opacity: 0.4 },
});
