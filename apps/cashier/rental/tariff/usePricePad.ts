import { useRef, useState } from 'react';

export interface PadTarget {
  key: string;
  value: number;
}

/** Which figure the pad edits. A value that was typed counts as soon as another figure is touched. */
export function usePricePad<Target extends PadTarget>(
  put: (target: Target, value: number) => void,
  refusalOf: (target: Target, value: number) => string | null = () => null,
) {
  const [target, setTarget] = useState<Target | null>(null);
  const [typed, setTyped] = useState<number | null>(null);
  const last = useRef<{ target: Target | null; typed: number | null }>({ target, typed });
  last.current = { target, typed };

  const keep = () => {
    const { target: of, typed: value } = last.current;
    if (of && value !== null && value !== of.value && !refusalOf(of, value)) put(of, value);
  };
  return {
    target,
    typed,
    refusal: target && typed !== null ? refusalOf(target, typed) : null,
    type: setTyped,
    open(next: Target | null) {
      keep();
      setTyped(null);
      setTarget(next);
    },
    cancel() {
      setTyped(null);
      setTarget(null);
    },
  };
}
