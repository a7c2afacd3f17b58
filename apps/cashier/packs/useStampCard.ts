/*
 * Follows the stamp card of one customer for as long as the screen shows them. The cached card and
 * the server's are asked for together, and the server again whenever members change.
 */
import { kartuStempelOn } from '@meradin/domain/outlet/serviceFeatures';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { StampCard } from '@meradin/wire/packs/stampCards';
import { useEffect, useState } from 'react';
import { loadCachedStampCard, refreshStampCard } from '../api/packs/stampCards';
import { onCatalogStreamSignal } from '../api/stream/streamSignals';

/** A customer's stamps: as the device knows them at once, then as the server does. */
export function useStampCard(
  outlet: Outlet | undefined,
  customerId: string | null | undefined,
): StampCard | null {
  const isOn = kartuStempelOn(outlet);
  // Keeps whose card it is, so that it can be told from the next customer's.
  const [card, setCard] = useState<{ of: string; card: StampCard } | null>(null);
  useEffect(() => {
    if (!isOn || !customerId) return;
    let isGone = false;
    // An answer of null leaves the card that is shown, and answers after the cleanup are dropped.
    const show = (found: StampCard | null) => !isGone && found && setCard({ of: customerId, card: found });
    const read = () => void refreshStampCard(customerId).then(show);
    void loadCachedStampCard(customerId).then(show);
    read();
    const end = onCatalogStreamSignal('members_changed', read);
    return () => {
      isGone = true;
      end();
    };
  }, [isOn, customerId]);
  // Right after a switch the state still holds the previous customer's card, so it is hidden until
  // the new one arrives.
  return isOn && card && card.of === customerId ? card.card : null;
}
