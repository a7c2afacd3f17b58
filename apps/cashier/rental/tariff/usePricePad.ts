import { useState } from 'react';

export interface PadTarget {
  key: string;
  /** What stood there before. */
  value: number;
}

/**
 * Which figure the pad edits. What is typed counts at once, so that no button beside the pad can miss it; `put` is told
 * null where the figure is to be as it was.
 */
export function usePricePad<Target extends PadTarget>(
  put: (target: Target, value: number | null) => void,
  refusalOf: (target: Target, value: number) => string | null = () => null,
) {
  const [target, setTarget] = useState<Target | null>(null);
  const [typed, setTyped] = useState<number | null>(null);
  const open = (next: Target | null) => {
    setTyped(null);
    setTarget(next);
  };
  return {
    target,
    typed,
    refusal: target && typed !== null ? refusalOf(target, typed) : null,
    type(value: number) {
      setTyped(value);
      if (target) put(target, value === target.value || refusalOf(target, value) ? null : value);
    },
    open,
    close: () => open(null),
  };
}
