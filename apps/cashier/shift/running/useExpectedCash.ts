import { useEffect, useState } from 'react';
import { createCoalescer } from '../../api/async';
import { fetchXReport } from '../../api/shift/shiftReports';
import { useOrderStream } from '../../api/stream/stream';
import { onOrderStreamSignal } from '../../api/stream/streamSignals';

/** A drawer takes minutes to count, and others sell from it meanwhile. */
const NEWS_MS = 2_000;

/** What the drawer of a running shift should hold; null for whoever counts it blind, and until it is known. */
export function useExpectedCash(
  outletId: string,
  shiftId: string | undefined,
  isBlind: boolean,
): number | null {
  const [known, setKnown] = useState<{ shiftId: string; cash: number } | null>(null);
  useOrderStream(shiftId && !isBlind ? outletId : null, ignore);
  useEffect(() => {
    if (!shiftId || isBlind) return;
    let round = 0;
    const news = createCoalescer(() => {
      const mine = ++round;
      fetchXReport(shiftId).then(
        ({ report, isCopy }) =>
          !isCopy && mine === round && setKnown({ shiftId, cash: report.expected_cash }),
        // The count goes on without it.
        () => undefined,
      );
    }, NEWS_MS);
    news.trigger();
    const end = onOrderStreamSignal((where) => where === outletId && news.trigger());
    return () => {
      end();
      news.cancel();
    };
  }, [outletId, shiftId, isBlind]);
  return !isBlind && known?.shiftId === shiftId ? (known?.cash ?? null) : null;
}

const ignore = () => {};
