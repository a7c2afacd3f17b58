/*
 * Gives press handlers that drive a shared scale, and a style that applies one or two such scales.
 */
import { useCallback } from 'react';
import {
  Easing,
  ReduceMotion,
  type SharedValue,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import { useReduceMotion } from './reduceMotion';

/** A press that gives way under the finger: the handlers for the pressable, the scale for `useScaleStyle`. */
export function usePressScale(pressed: number, inMs: number, outMs: number) {
  const stilled = useReduceMotion();
  const scale = useSharedValue(1);
  const drive = useCallback(
    (to: number, duration: number) => {
      if (stilled) return;
      // Reanimated's own check for reduced motion is switched off because stilled has already
      // decided, and it also knows the outlet's wish.
      scale.value = withTiming(to, {
        duration,
        easing: Easing.inOut(Easing.ease),
        reduceMotion: ReduceMotion.Never,
      });
    },
    [scale, stilled],
  );
  const onPressIn = useCallback(() => drive(pressed, inMs), [drive, pressed, inMs]);
  const onPressOut = useCallback(() => drive(1, outMs), [drive, outMs]);
  return { scale, onPressIn, onPressOut };
}

/**
 * The two scales multiply: 0.9 and 1.1 give 0.99. Without a second one, the first stands alone.
 */
export function useScaleStyle(first: SharedValue<number>, second?: SharedValue<number>) {
  return useAnimatedStyle(
    () => ({ transform: [{ scale: first.value }, { scale: second ? second.value : 1 }] }),
    [first, second],
  );
}
