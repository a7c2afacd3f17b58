/*
 * Draws one offer as a pressable row: its name, an optional explanation, a check or an open
 * circle, and the amount it takes off. It keeps no state. The caller says through the props
 * whether the offer is given and handles the press in both directions.
 */
import { StyleSheet, View } from 'react-native';
import { fmtIDR, fmtNum } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** One tap gives it; the tap on the one that the order has takes it away. */
export function OfferRow(props: {
  name: string;
  /**
   * May be empty: it then drops out of the spoken label and its text is not drawn.
   */
  about: string;
  /**
   * Passed as a positive number; the minus sign is put in front here, both in the label and on the
   * row.
   */
  amount: number;
  isGiven: boolean;
  /** Two stand side by side. */
  isHalf?: boolean;
  onPress: () => void;
}) {
  const theme = useThemeOnly();
  const { name, about, amount, isGiven } = props;
  // On a given row the explanation takes this colour too, as the background changes with it.
  const ink = isGiven ? theme.onChosen : theme.text;
  return (
    <Press
      label={[name, about, `−${fmtIDR(amount)}`].filter(Boolean).join(', ')}
      selected={isGiven}
      onPress={props.onPress}
      style={[
        styles.row,
        props.isHalf && styles.half,
        { backgroundColor: isGiven ? theme.chosen : theme.surface },
      ]}
    >
      <View style={styles.texts}>
        <Text numberOfLines={1} style={[styles.name, { color: ink }]}>
          {name}
        </Text>
        {about !== '' && (
          <Text numberOfLines={1} style={[styles.about, { color: isGiven ? ink : theme.textSub }]}>
            {about}
          </Text>
        )}
      </View>
      {isGiven ? (
        <I.Check size={20} color={ink} />
      ) : (
        <View style={[styles.open, { borderColor: theme.textMuted }]} />
      )}
      <Text style={[styles.amount, { color: ink }]}>{`−${fmtNum(amount)}`}</Text>
    </Press>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 68,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingVertical: 10,
    paddingHorizontal: 16,
    borderRadius: 16,
  },
  half: { flexGrow: 1, flexBasis: 180 },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  about: { fontSize: 13, lineHeight: 18 },
  open: { width: 20, height: 20, borderRadius: 10, borderWidth: 2 },
  amount: { fontSize: 17, lineHeight: 22, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
