import { useEffect, useState } from 'react';

/** Seconds until a code may be asked for again. */
export function useResendCountdown(seconds = 30) {
  const [left, setLeft] = useState(0);
  const active = left > 0;
  useEffect(() => {
    if (!active) return;
    const ticking = setInterval(() => setLeft((now) => Math.max(0, now - 1)), 1000);
    return () => clearInterval(ticking);
  }, [active]);
  return {
    active,
    label: active ? `0:${String(left).padStart(2, '0')}` : null,
    start: () => setLeft(seconds),
  };
}
