/*
 * Looks at the server clock every five seconds and gives the component a new Date only when the
 * minute differs.
 */
import { useEffect, useState } from 'react';
import { clockNow } from '../../api/http/serverClock';
import { tickSetInterval } from '../../platform/tickSource';

const LOOK_MS = 5_000;

/** The time, drawn anew with each minute. */
export function useMinute(): Date {
  const [now, setNow] = useState(() => new Date(clockNow()));
  useEffect(() => {
    const look = () =>
      setNow((shown) => {
        const next = new Date(clockNow());
        // Handing back the same object makes React skip the redraw.
        return next.getMinutes() === shown.getMinutes() ? shown : next;
      });
    return tickSetInterval(look, LOOK_MS).end;
  }, []);
  return now;
}
