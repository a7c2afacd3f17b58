import { useCallback, useEffect, useId, useMemo, useRef } from 'react';
import { useReduceMotion } from './reduceMotion';

const STEPS_PX = [0, 8, -8, 6, 0];
const STEP_MS = 60;

/** "No" without words, such as for a wrong PIN. The page moves a length of its own, which the style follows. */
export function useShake() {
  const stilled = useReduceMotion();
  const isStilled = useRef(stilled);
  useEffect(() => {
    isStilled.current = stilled;
  }, [stilled]);

  const length = `--shake${useId().replace(/\W/g, '')}`;
  // Only a length that the browser knows as one is moved smoothly.
  useEffect(() => {
    try {
      CSS.registerProperty({ name: length, syntax: '<length>', inherits: true, initialValue: '0px' });
    } catch {
      // It is known already, or the browser is too old and jumps.
    }
  }, [length]);

  const style = useMemo(() => ({ transform: `translateX(var(${length}, 0px))` }), [length]);
  const shake = useCallback(() => {
    if (isStilled.current) return;
    document.documentElement.animate?.(
      STEPS_PX.map((px) => ({ [length]: `${px}px`, easing: 'ease-in-out' })),
      STEP_MS * (STEPS_PX.length - 1),
    );
  }, [length]);
  return { style, shake };
}
