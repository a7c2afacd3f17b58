/*
 * Gathers the cards of the order board from two lists, the open tabs in the cache and the paid
 * ones still in the kitchen, and keeps them current. Fetches write to the shared cache and the
 * cards are read from there, so the local state holds only how the last fetch went. Stream events
 * refresh the same cache, and a failed fetch is tried again through useRetryWhenBack.
 */
import { useCallback, useEffect, useMemo, useState, useSyncExternalStore } from 'react';
import {
  fetchActiveTabs,
  getCachedActiveTabs,
  loadActiveTabs,
  refreshActiveTabsAfter,
  subscribeActiveTabs,
} from '../api/bills/tabsCache';
import type { ActiveTab } from '../api/bills/tabsView';
import { usePaidKitchenTabs } from '../api/kitchen/kitchenTickets';
import { drain } from '../api/outbox/drain';
import { useTillOutlet, useTillPairing } from '../api/outlet/useTillOutlet';
import { useOrderStream } from '../api/stream/stream';
import { useCatalog } from '../catalog/useCatalog';
import { useLocale } from '../i18n/I18nProvider';
import { failedFetch, LOADING_FETCH, okFetch, startFetch } from '../kit/load/loadState';
import { useLoadView } from '../kit/load/useLoadView';
import { useRetryWhenBack } from '../kit/load/useRetryWhenBack';
import { useDishNames } from '../kitchenDisplay/useDishNames';
import { cancelledTabLines, projectActiveTabLines } from '../order/projectTabLines';
import { type BoardCard, bySince, dishesOf, explodeByBatch } from './boardCards';

/** Every order that is cooking, ready or unpaid, who waits longest first. Other tills and the kitchen change it. */
export function useOrderBoard() {
  // Empty while the till is unpaired; the stream below gets null instead.
  const outletId = useTillPairing()?.outletId ?? '';
  const usesKds = useTillOutlet()?.uses_kds === true;
  const [fetched, setFetched] = useState(LOADING_FETCH);

  const load = useCallback(async () => {
    setFetched(startFetch);
    try {
      await fetchActiveTabs(outletId);
      setFetched(okFetch());
    } catch (error) {
      // Keeps the time of the last good fetch, which the board hands on as savedAt.
      setFetched(({ at }) => ({ ...failedFetch(error), at }));
    }
  }, [outletId]);
  useEffect(() => {
    drain().catch(() => undefined);
    // The fetch starts only after loadActiveTabs has settled its promise.
    void loadActiveTabs(outletId).then(load);
  }, [outletId, load]);
  useOrderStream(outletId || null, (event) => refreshActiveTabsAfter(outletId, event));
  useRetryWhenBack(fetched.status === 'error', () => void load());

  const open = useSyncExternalStore(subscribeActiveTabs, () => getCachedActiveTabs(outletId));
  const paid = usePaidKitchenTabs(usesKds ? outletId : undefined, useDishNames());
  const cardsOf = useCardsOf(usesKds);
  // Open bills come first and win: with a and b open, b and c paid, the board shows a, b and c
  // once each. The sort works on the new array from flatMap, so neither source list is reordered.
  const cards = useMemo(() => {
    // One list may have heard of a payment before the other.
    const ids = new Set(open?.map(({ id }) => id));
    return [...(open ?? []), ...paid.filter(({ id }) => !ids.has(id))].flatMap(cardsOf).sort(bySince);
  }, [open, paid, cardsOf]);
  const state = useLoadView(fetched, open !== null, cards.length === 0);
  return { cards, state, savedAt: fetched.at, reload: load, usesKds, outletId };
}

/** A bill that hasn't changed keeps its cards, so that only the others are drawn anew. */
function useCardsOf(usesKds: boolean): (bill: ActiveTab) => readonly BoardCard[] {
  const { knownItemsById } = useCatalog();
  const locale = useLocale();
  // A new map for each catalogue, language or kitchen setting, since cached cards were built with
  // the old ones.
  return useMemo(() => {
    const known = new WeakMap<ActiveTab, readonly BoardCard[]>();
    return (bill) => {
      // A function, so that the lines are worked out only for a bill without cards.
      const lines = () => {
        const dishes = dishesOf(bill);
        return [
          ...projectActiveTabLines(dishes, locale, knownItemsById),
          ...cancelledTabLines(dishes, locale, knownItemsById).filter((line) => !line.rentalStopReverted),
        ];
      };
      const cards = known.get(bill) ?? explodeByBatch(bill, lines(), usesKds);
      known.set(bill, cards);
      return cards;
    };
  }, [knownItemsById, locale, usesKds]);
}
