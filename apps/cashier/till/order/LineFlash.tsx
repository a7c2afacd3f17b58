import { StyleSheet } from 'react-native';
import { useAddedMark } from '../../cart/lastAdded';
import { useReduceMotion } from '../../kit/motion/reduceMotion';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { AnimatedView } from '../../platform/animated';

const LINE_FLASH_MS = 1200;

/** Shows for a moment which line a tap on the menu went to. */
export function LineFlash({ lineId }: { lineId: string }) {
  const mark = useAddedMark(lineId);
  return mark ? <Flash mark={mark} /> : null;
}

function Flash({ mark }: { mark: number }) {
  const { brandTint } = useThemeOnly();
  const stilled = useReduceMotion();
  return (
    <AnimatedView
      // Another tap on the same item begins the flash anew.
      key={mark}
      pointerEvents="none"
      style={[styles.flash, { backgroundColor: brandTint }, !stilled && fading]}
    />
  );
}

/** Quickly at first, so that the line is soon easy to read again. */
const fading = {
  animationName: {
    '0': { opacity: 1 },
    '0.25': { opacity: 0.56 },
    '0.5': { opacity: 0.25 },
    '1': { opacity: 0 },
  },
  animationDuration: LINE_FLASH_MS,
  animationTimingFunction: 'linear',
} as const;

const styles = StyleSheet.create({
  // Behind what the line says.
  flash: {
    zIndex: -1,
    position: 'absolute',
    top: 1,
    bottom: 1,
    left: -8,
    right: -8,
    borderRadius: 12,
    opacity: 0,
  },
});
