import { createStore, useStore } from '../platform/createStore';
import { swapTo } from '../submit/swapTo';
import { getCart } from './cartStore';
import { isCookedFirst, paysFirst } from './footButtons';
import { readDueBill } from './pay/dueBill';
import { useSendDrafts } from './rounds/useSendDrafts';
import { openSheet } from './sheets';
import { getTillOutlet } from './useTillOutlet';

/** What the buttons at the foot of the order do. */
export interface TillActions {
  pay: () => void;
  payLater: () => void;
  sendToKitchen: () => void;
}

/** A quick answer must not make the button flicker. */
const NOTICED_MS = 200;

let isActing = false;
const isNoticed = createStore(false);
/** Something that was pressed takes its time. */
export const useIsActing = () => useStore(isNoticed);

/** One step at a time, whichever button it came from. */
const step = (run: () => Promise<unknown>) => async () => {
  if (isActing) return;
  isActing = true;
  const notice = setTimeout(() => isNoticed.set(true), NOTICED_MS);
  try {
    await run();
  } finally {
    clearTimeout(notice);
    isNoticed.set(false);
    isActing = false;
  }
};

export function useTillActions(): TillActions {
  const send = useSendDrafts();
  return {
    sendToKitchen: step(send),
    payLater: step(async () => {
      const { epoch, orderType } = getCart();
      const outletId = getTillOutlet()?.id;
      // The next tap belongs to the next guest.
      if ((await send()) && outletId && getCart().epoch === epoch) swapTo(outletId, { orderType });
    }),
    pay: step(async () => {
      if (isCookedFirst(getCart(), paysFirst(getTillOutlet())) && !(await send())) return;
      const bill = await readDueBill();
      if (bill) openSheet({ kind: 'pay', bill });
    }),
  };
}
