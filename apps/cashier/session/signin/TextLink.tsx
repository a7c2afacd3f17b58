/*
 * Draws a pressable label in the theme's `brandText` colour and hands taps and the `disabled` flag
 * on to `Press`. The caller's `style` goes last in the list, so it wins over both `link` and the
 * dimming of `disabled`.
 */
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** A way aside: a word in the brand's colour, as high as a finger needs. */
export function TextLink(props: {
  label: string;
  onPress: () => void;
  disabled?: boolean;
  strong?: boolean;
  style?: StyleProp<ViewStyle>;
}) {
  const { brandText } = useThemeOnly();
  return (
    <Press
      onPress={props.onPress}
      disabled={props.disabled}
      style={[styles.link, props.disabled && styles.disabled, props.style]}
    >
      <Text style={[styles.label, props.strong && styles.strong, { color: brandText }]}>{props.label}</Text>
    </Press>
  );
}

/**
 * A label is only 18 or 20 high, so `link` centres it in its 44. `strong` comes after `label` and
 * replaces its size, line height and weight.
 */
const styles = StyleSheet.create({
  link: { minHeight: 44, justifyContent: 'center' },
  disabled: { opacity: 0.5 },
  label: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
  strong: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
});
