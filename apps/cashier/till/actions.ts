import { loadCachedTables } from '../api/tables';
import { useT } from '../i18n/I18nProvider';
import { useToast } from '../kit/toast/useToast';
import { amountOf } from '../payment/tenders';
import { createStore, useStore } from '../platform/createStore';
import { uncertainSale } from '../submit/submitSale';
import { swapTo } from '../submit/swapTo';
import { useKasirBillCheck } from './billCheck/useKasirBillCheck';
import { useCloseEmptied } from './cancel/useCloseEmptied';
import { getCart } from './cartStore';
import { useDiscountLimit } from './discount/useDiscountLimit';
import { isCookedFirst } from './footButtons';
import { readDueBill } from './pay/dueBill';
import { kasirPayHold } from './pay/kasirPayHold';
import { outletPayMode } from './payMode';
import { useSendDrafts } from './rounds/useSendDrafts';
import { openSheet } from './sheets';
import { getTillOutlet } from './useTillOutlet';

/** What the buttons at the foot of the order do. */
export interface TillActions {
  pay: () => void;
  payLater: () => void;
  sendToKitchen: () => void;
  closeEmptied: () => void;
  billCheck: () => void;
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
  const t = useT();
  const toast = useToast();
  const sendDrafts = useSendDrafts();
  const closeEmptied = useCloseEmptied();
  const kasirBillCheck = useKasirBillCheck();
  const discountLimit = useDiscountLimit();
  /** Answers false also when a table has to be chosen first; `goOn` follows then. */
  const send = async (goOn: () => void): Promise<boolean> => {
    if (!(await isTableMissing())) return sendDrafts();
    openSheet({ kind: 'place', goOn });
    return false;
  };

  const actions: TillActions = {
    closeEmptied: step(closeEmptied),
    billCheck: step(kasirBillCheck),
    sendToKitchen: step(() => send(actions.sendToKitchen)),
    payLater: step(async () => {
      const { epoch, orderType } = getCart();
      const outletId = getTillOutlet()?.id;
      // The next tap belongs to the next guest.
      if ((await send(actions.payLater)) && outletId && getCart().epoch === epoch)
        swapTo(outletId, { orderType });
    }),
    pay: step(async () => {
      const uncertain = uncertainSale(getCart());
      if (uncertain) {
        const { tenders, ...bill } = uncertain;
        openSheet({ kind: 'pay', bill: { ...bill, due: amountOf(tenders) }, uncertain: tenders });
        return;
      }
      if (isCookedFirst(getCart(), outletPayMode(getTillOutlet())) && !(await send(actions.pay))) return;
      const hold = await kasirPayHold(getCart());
      if (hold) {
        toast.show(t(hold), { tone: 'warn' });
        return;
      }
      const bill = await readDueBill();
      // Something may have been cancelled since the discount was given.
      if (bill && (await discountLimit.allow(bill.cart))) openSheet({ kind: 'pay', bill });
    }),
  };
  return actions;
}

/** Food for a guest who eats here has to find them, where there are tables. */
async function isTableMissing(): Promise<boolean> {
  const { orderType, table, orderId } = getCart();
  const outlet = getTillOutlet();
  if (orderType !== 'dinein' || table || orderId || !outlet) return false;
  const tables = await loadCachedTables(outlet.id);
  return tables?.some(({ archived_at, maintenance_at }) => !archived_at && !maintenance_at) ?? false;
}
