import { useEffect, useState } from 'react';
import { clockNow } from '../api/http/serverClock';

const MINUTE_MS = 60_000;
const JUST_NOW_MS = 1000;

/** The time, told anew every minute while somebody needs it, or more often. */
export function useMinuteNow(runs: boolean, everyMs = MINUTE_MS): number {
  const [nowMs, setNowMs] = useState(clockNow);
  useEffect(() => {
    if (!runs) return;
    // Lists are read anew with each time that it tells: not twice as a screen opens.
    setNowMs((last) => (Math.abs(clockNow() - last) < JUST_NOW_MS ? last : clockNow()));
    const timer = setInterval(() => setNowMs(clockNow()), everyMs);
    return () => clearInterval(timer);
  }, [runs, everyMs]);
  return nowMs;
}
