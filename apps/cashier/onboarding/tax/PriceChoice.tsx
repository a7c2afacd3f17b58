/*
 * Draws one answer as a radio card with its amount. It keeps no state: the caller sets `selected`
 * and reacts to `onPress`.
 */
import { StyleSheet, View } from 'react-native';
import { fmtNum } from '../../kit/format/money';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** One answer, with what a guest then pays. */
export function PriceChoice(props: {
  title: string;
  desc: string;
  amount: number;
  selected: boolean;
  /** On white paper it needs a ground of its own. */
  onPaper?: boolean;
  onPress: () => void;
}) {
  const theme = useThemeOnly();
  const { title, desc, amount, selected } = props;
  // Only an unselected card on paper takes the chip colour. The border is there in both states and
  // merely takes the ground's colour when unselected, so choosing a card doesn't shift its
  // content.
  const ground = props.onPaper && !selected ? theme.chip : theme.surface;
  return (
    <Press
      role="radio"
      checked={selected}
      label={`${title}, ${fmtNum(amount)}`}
      onPress={props.onPress}
      style={[
        styles.card,
        { backgroundColor: ground, borderColor: selected ? theme.text : ground },
        props.onPaper && styles.lower,
      ]}
    >
      <View style={styles.texts}>
        <Text style={styles.title}>{title}</Text>
        <SubText style={styles.desc}>{desc}</SubText>
      </View>
      <Text style={styles.amount}>{fmtNum(amount)}</Text>
    </Press>
  );
}

/**
 * `lower` comes after `card` in the style array and overrides it: the minimum height falls from 92
 * to 72 and the vertical padding from 14 to 8.
 */
const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 92,
    paddingVertical: 14,
    paddingHorizontal: 14,
    borderRadius: 16,
    borderWidth: 2,
  },
  lower: { minHeight: 72, paddingVertical: 8 },
  texts: { flex: 1, gap: 4 },
  title: { fontSize: 16, lineHeight: 21, fontWeight: '600' },
  desc: { fontSize: 13, lineHeight: 18 },
  amount: { fontSize: 24, lineHeight: 30, fontWeight: '700' },
});
