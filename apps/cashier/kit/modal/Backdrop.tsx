import { useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import { Press } from '../Press';
import { useThemeOnly } from '../theme/useTheme';

/** Whoever presses a button twice would close what the first press has opened. */
const DOUBLE_PRESS_MS = 350;

/** Darkens what lies behind a card and takes the taps beside it. */
export function Backdrop({ color, onPress }: { color?: string; onPress?: () => void }) {
  const theme = useThemeOnly();
  const [shownAt] = useState(() => performance.now());
  const press =
    onPress &&
    (() => {
      if (performance.now() - shownAt < DOUBLE_PRESS_MS) return;
      // The first tap beside a form puts the keyboard away, not the form.
      if (Keyboard.isVisible()) Keyboard.dismiss();
      else onPress();
    });
  return (
    <View aria-hidden style={StyleSheet.absoluteFill}>
      <Press focusable={false} onPress={press} style={{ flex: 1, backgroundColor: color ?? theme.scrim }} />
    </View>
  );
}
