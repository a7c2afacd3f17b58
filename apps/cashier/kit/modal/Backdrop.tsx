import { Keyboard, StyleSheet, View } from 'react-native';
import { Press } from '../Press';
import { useThemeOnly } from '../theme/useTheme';

/** Darkens what lies behind a card and takes the taps beside it. */
export function Backdrop({ color, onPress }: { color?: string; onPress?: () => void }) {
  const theme = useThemeOnly();
  // The first tap beside a form puts the keyboard away, not the form.
  const press = onPress && (() => (Keyboard.isVisible() ? Keyboard.dismiss() : onPress()));
  return (
    <View aria-hidden style={StyleSheet.absoluteFill}>
      <Press focusable={false} onPress={press} style={{ flex: 1, backgroundColor: color ?? theme.scrim }} />
    </View>
  );
}
