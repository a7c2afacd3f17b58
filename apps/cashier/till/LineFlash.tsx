/*
 * Lays a tint over an order line and fades it out. `LineFlash` mounts `Flash` only while the line
 * has a mark, so lines without one run no animation.
 */
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { usePlayOnce } from '../kit/motion/usePlayOnce';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useAddedMark } from './lastAdded';

const LINE_FLASH_MS = 1200;

/** Shows for a moment which line a tap on the menu went to. */
export function LineFlash({ lineId }: { lineId: string }) {
  const mark = useAddedMark(lineId);
  return mark ? <Flash mark={mark} /> : null;
}

/**
 * Takes no touches, so the controls under the tint can be used while it fades.
 */
function Flash({ mark }: { mark: number }) {
  const { brandTint } = useThemeOnly();
  const { clock } = usePlayOnce(mark, LINE_FLASH_MS, 'os', true);
  // Squared, so it fades fast at first: a clock of 600 out of 1200 gives 0.25, and 1200 gives 0.
  const fading = useAnimatedStyle(() => ({ opacity: (1 - clock.value / LINE_FLASH_MS) ** 2 }), [clock]);
  return (
    <Animated.View pointerEvents="none" style={[styles.flash, { backgroundColor: brandTint }, fading]} />
  );
}

const styles = StyleSheet.create({
  flash: { position: 'absolute', top: 1, bottom: 1, left: -8, right: -8, borderRadius: 12 },
});
