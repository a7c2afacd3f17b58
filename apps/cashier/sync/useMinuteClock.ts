import { useEffect, useState } from 'react';
import { clockNow } from '../api/http/serverClock';

const MINUTE_MS = 60_000;

/** The time, told anew every minute while somebody needs it, or more often. */
export function useMinuteClock(runs: boolean, everyMs = MINUTE_MS): number {
  const [nowMs, setNowMs] = useState(clockNow);
  useEffect(() => {
    if (!runs) return;
    setNowMs(clockNow());
    const timer = setInterval(() => setNowMs(clockNow()), everyMs);
    return () => clearInterval(timer);
  }, [runs, everyMs]);
  return nowMs;
}
