import { useEffect, useState } from 'react';

const MINUTE_MS = 60_000;

/** The time, told anew every minute while somebody needs it. */
export function useMinuteClock(runs: boolean): number {
  const [nowMs, setNowMs] = useState(Date.now);
  useEffect(() => {
    if (!runs) return;
    setNowMs(Date.now());
    const timer = setInterval(() => setNowMs(Date.now()), MINUTE_MS);
    return () => clearInterval(timer);
  }, [runs]);
  return nowMs;
}
