/*
 * Draws a rounded button with an icon, an optional text and a count badge at its upper right
 * corner. An empty label stands for the icon-only form, and both the text and the side padding
 * follow from it. The badge stops at 9+, while the accessible label keeps the exact count.
 */
import { StyleSheet, View } from 'react-native';
import type { IconComponent } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

export function InboxButton(props: {
  icon: IconComponent;
  label: string;
  iconOnly: boolean;
  a11yLabel: string;
  count: number;
  onPress: () => void;
}) {
  const theme = useThemeOnly();
  const { icon: Icon, count } = props;
  // An empty text drops the label and sets the side padding to 12. With the icon that makes 12 +
  // 19 + 12 = 43, so minWidth brings the button to 44.
  const label = props.iconOnly ? '' : props.label;
  return (
    <Press
      label={count > 0 ? `${props.a11yLabel}, ${count}` : props.a11yLabel}
      onPress={props.onPress}
      style={[styles.button, { backgroundColor: theme.chip, paddingHorizontal: label ? 14 : 12 }]}
    >
      <Icon size={19} />
      {label !== '' && (
        <Text numberOfLines={1} style={styles.label}>
          {label}
        </Text>
      )}
      {count > 0 && (
        <View style={[styles.badge, { backgroundColor: theme.brand, borderColor: theme.surface }]}>
          <Text style={[styles.count, { color: theme.onBrand }]}>{count > 9 ? '9+' : count}</Text>
        </View>
      )}
    </Press>
  );
}

const styles = StyleSheet.create({
  button: {
    height: 44,
    minWidth: 44,
    borderRadius: 14,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    flexShrink: 0,
  },
  label: { fontWeight: '600' },
  badge: {
    position: 'absolute',
    top: -4,
    right: -4,
    minWidth: 20,
    height: 20,
    borderRadius: 10,
    borderWidth: 2,
    paddingHorizontal: 3,
    alignItems: 'center',
    justifyContent: 'center',
  },
  count: { fontSize: 11, lineHeight: 14, fontWeight: '700' },
});
