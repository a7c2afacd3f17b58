import { formatIDR, formatNumber } from '@meradin/domain/money/formatIDR';
import { StyleSheet } from 'react-native';
import type { IconComponent } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** Fills in an amount. One with a label takes a row of its own; one with a text is as wide as that. */
export function QuickAmount(props: {
  amount: number;
  chosen: number;
  onPick: (amount: number) => void;
  disabled?: boolean;
  label?: string;
  text?: string;
  icon?: IconComponent;
}) {
  const theme = useThemeOnly();
  const { amount, label, text, icon: Icon } = props;
  const isChosen = amount === props.chosen;
  return (
    <Press
      label={label ? `${label} ${formatIDR(amount)}` : (text ?? formatIDR(amount))}
      selected={isChosen}
      disabled={props.disabled}
      onPress={() => props.onPick(amount)}
      style={[
        styles.chip,
        label ? styles.row : text ? styles.pill : styles.equal,
        // Not a border, which a browser rounds down to one point.
        { boxShadow: `inset 0 0 0 1.5px ${theme.chipBorder}` },
        isChosen && { backgroundColor: theme.chip, boxShadow: `inset 0 0 0 2px ${theme.text}` },
      ]}
    >
      {Icon && <Icon size={18} color={isChosen ? theme.text : theme.textMuted} />}
      {label && (
        <Text numberOfLines={1} style={styles.label}>
          {label}
        </Text>
      )}
      <Text numberOfLines={1} style={label ? styles.sum : styles.alone}>
        {text ?? formatNumber(amount)}
      </Text>
    </Press>
  );
}

const styles = StyleSheet.create({
  chip: { height: 44, borderRadius: 14, flexDirection: 'row', alignItems: 'center' },
  equal: { flex: 1, justifyContent: 'center' },
  pill: { paddingHorizontal: 16 },
  row: { paddingHorizontal: 16, gap: 10 },
  label: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  alone: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  sum: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
});
