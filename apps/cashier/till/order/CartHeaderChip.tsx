/*
 * Draws one pressable chip from an icon, a label and an optional number, in a wide and a compact
 * form. It holds no state: the parent decides on the form and on what a press does.
 */
import { StyleSheet, View } from 'react-native';
import type { IconComponent } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** Something to do with the whole order; in a narrow pane its icon alone. */
export function CartHeaderChip(props: {
  icon: IconComponent;
  label: string;
  compact: boolean;
  onPress: () => void;
  /** How many orders wait behind it. */
  count?: number;
}) {
  const { textSub, countBadge } = useThemeOnly();
  // The label goes to Press in both forms, so the chip keeps its name when the text is left out.
  const { icon: Icon, label, compact } = props;
  // Only an undefined count hides the badge, so a count of 0 is drawn as 0.
  return (
    <Press label={label} onPress={props.onPress} style={[styles.action, compact && styles.icon]}>
      <Icon size={compact ? 20 : 18} color={textSub} />
      {!compact && <SubText style={styles.label}>{label}</SubText>}
      {props.count !== undefined && (
        <View style={[styles.count, compact && styles.corner, { backgroundColor: countBadge.bg }]}>
          <Text style={[styles.countText, { color: countBadge.fg }]}>{props.count}</Text>
        </View>
      )}
    </Press>
  );
}

/**
 * The badge's radius is half its height of 18, so one digit sits in a circle and longer numbers
 * stretch it sideways.
 */
const styles = StyleSheet.create({
  action: {
    height: 44,
    flexShrink: 0,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 12,
  },
  icon: { width: 44, justifyContent: 'center', paddingHorizontal: 0 },
  label: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
  count: { minWidth: 18, height: 18, borderRadius: 9, paddingHorizontal: 5 },
  corner: { position: 'absolute', top: 2, right: 0 },
  countText: { fontSize: 11, lineHeight: 18, fontWeight: '700', textAlign: 'center' },
});
