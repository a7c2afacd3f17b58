import { useEffect, useState } from 'react';
import { clockNow } from '../api/http/serverClock';

const MINUTE_MS = 60_000;

/** The time, told anew every minute while somebody needs it. */
export function useMinuteClock(runs: boolean): number {
  const [nowMs, setNowMs] = useState(clockNow);
  useEffect(() => {
    if (!runs) return;
    setNowMs(clockNow());
    const timer = setInterval(() => setNowMs(clockNow()), MINUTE_MS);
    return () => clearInterval(timer);
  }, [runs]);
  return nowMs;
}
