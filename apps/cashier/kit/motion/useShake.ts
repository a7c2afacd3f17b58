import { useCallback, useEffect, useRef } from 'react';
import {
  Easing,
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withSequence,
  withTiming,
} from 'react-native-reanimated';
import { useReduceMotion } from './reduceMotion';

const STEP_MS = 60;

/** "No" without words, such as for a wrong PIN. */
export function useShake() {
  const stilled = useReduceMotion();
  const isStilled = useRef(stilled);
  useEffect(() => {
    isStilled.current = stilled;
  }, [stilled]);

  const offset = useSharedValue(0);
  const style = useAnimatedStyle(() => ({ transform: [{ translateX: offset.value }] }), [offset]);
  const shake = useCallback(() => {
    if (isStilled.current) return;
    const to = (x: number) =>
      withTiming(x, {
        duration: STEP_MS,
        easing: Easing.inOut(Easing.ease),
        reduceMotion: ReduceMotion.Never,
      });
    offset.value = withSequence(ReduceMotion.Never, to(8), to(-8), to(6), to(0));
  }, [offset]);
  return { style, shake };
}
