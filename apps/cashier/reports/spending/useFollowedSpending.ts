/*
 * Calls the caller's `refresh` on two occasions: a `drawer_changed` signal from the stream, and a
 * write of kind `expense` reported by `subscribeTakenWrites`. Other kinds of writes pass by.
 */
import { useEffect, useEffectEvent } from 'react';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { useOrderStream } from '../../api/stream/stream';
import { onCatalogStreamSignal } from '../../api/stream/streamSignals';
import { subscribeTakenWrites } from '../../api/write/takenWrites';
import { allOf } from '../../platform/allOf';

const ignore = () => {};

/** Reads the ledger again when this till or another one has spent something. */
export function useFollowedSpending(refresh: () => void): void {
  useOrderStream(useTillPairing()?.outletId ?? null, ignore);
  // Runs the `refresh` of the latest render, so the effect below can subscribe with an empty
  // dependency list.
  const read = useEffectEvent(refresh);
  useEffect(() => {
    const ends = [
      onCatalogStreamSignal('drawer_changed', () => read()),
      subscribeTakenWrites(({ kind }) => {
        if (kind === 'expense') read();
      }),
    ];
    return allOf(ends);
  }, []);
}
