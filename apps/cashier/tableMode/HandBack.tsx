/*
 * Once a hand-back is owed, takes the table back from the guests, opens the till's view and tells
 * in toasts what came of it. The work sits in one effect that waits for the PIN to have been
 * shown, the cart to be ready and the outlet to be known.
 */
import { useEffect } from 'react';
import { useTillPairing } from '../api/outlet/useTillOutlet';
import { getCatalog } from '../catalog/useCatalog';
import { useT } from '../i18n/I18nProvider';
import { useToast } from '../kit/toast/useToast';
import { useStore } from '../platform/createStore';
import { openView } from '../shell/currentView';
import { isCartKept } from '../submit/keepLiveCart';
import { useMejaHandBack } from './handBack';
import { keptItemName, keptRoundsNotice } from './keptRounds';
import { takeBackFromGuests } from './takeBackFromGuests';

/** Draws nothing. Shows whoever has taken the device back what the guests have ordered. */
export function HandBack() {
  const t = useT();
  const toast = useToast();
  const outletId = useTillPairing()?.outletId;
  const isOwed = useMejaHandBack()?.pinShown === true;
  const isReady = useStore(isCartKept);
  useEffect(() => {
    // These can become true in any order: each change runs the effect again, and only the run that
    // finds all three goes on.
    if (!isOwed || !isReady || !outletId) return;
    const take = async () => {
      const taken = await takeBackFromGuests(outletId);
      // With nothing taken back, the view stays where it is and no toast appears.
      if (!taken) return;
      const { record, dishesInCart, failed } = taken;
      openView('kasir');
      const { rounds, dishes } = record;
      // The three toasts don't exclude each other: 2 rounds with 1 dish left in the cart show both
      // the summary and the cart warning.
      if (rounds > 0) toast.show(t('meja.pin.summary', { rounds, dishes }), { tone: 'success' });
      if (dishesInCart > 0)
        toast.show(t('meja.pin.keptInCartTpl', { dishes: dishesInCart }), { tone: 'warn', wrap: true });
      // Read here and not through a hook, so that a change in the catalog doesn't run the
      // hand-back again.
      const { knownItemsById } = getCatalog();
      const lost = keptRoundsNotice(failed, (id) => keptItemName(knownItemsById.get(id)), t);
      if (lost) toast.show(lost, { tone: 'warn', wrap: true });
    };
    // The record stays: the next start tries again.
    take().catch((error) => console.warn('table mode: the guests’ table did not open', error));
  }, [isOwed, isReady, outletId, t, toast]);
  return null;
}
