import { useEffect, useRef } from 'react';
import { Easing, ReduceMotion, useSharedValue, withTiming } from 'react-native-reanimated';
import { type MotionClass, useReduceMotion } from './reduceMotion';

/** A clock in milliseconds that runs once for each key. Once at rest it stays there until the key changes. */
export function usePlayOnce(key: string | number, duration: number, motion: MotionClass, play: boolean) {
  const stilled = useReduceMotion(motion);
  const resting = stilled || !play;
  const played = useRef({ key, rested: resting });
  if (played.current.key !== key) played.current = { key, rested: resting };
  else if (resting) played.current.rested = true;
  const { rested } = played.current;

  const clock = useSharedValue(rested ? duration : 0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new key starts the clock again
  useEffect(() => {
    clock.value = rested ? duration : 0;
    if (!rested) {
      clock.value = withTiming(duration, {
        duration,
        easing: Easing.linear,
        reduceMotion: ReduceMotion.Never,
      });
    }
  }, [key, duration, rested]);
  return { clock, resting };
}
