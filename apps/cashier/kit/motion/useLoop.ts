import type { ViewStyle } from 'react-native';
import type { Animation } from './keyframes';
import { type MotionClass, useReduceMotion } from './reduceMotion';

/** The loop to give an `Animated.View` as its style, or how it looks at rest. */
export function useLoop(
  loop: Animation | undefined,
  still: ViewStyle,
  motion: MotionClass,
): Animation | ViewStyle {
  const stilled = useReduceMotion(motion);
  return loop && !stilled ? loop : still;
}
