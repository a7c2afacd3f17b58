/*
 * Collects news about late writes until a screen can tell it. startLateNews subscribes to two
 * sources, the changes of the outbox lists and the closing of bills, and appends an item to the
 * lateNews store for each outcome that matters. An item holds an id and a function instead of a
 * finished text, so the words are chosen with the translate function that is handed in when it is
 * told.
 */
import { shortNota } from '@meradin/domain/titipan/notaNumber';
import type { OutboxChange } from '../api/outbox/outcome';
import { subscribe } from '../api/outbox/queue/lists';
import { subscribeClosed } from '../api/outbox/steps/closeAndPay';
import type { Translate } from '../i18n/translate';
import { fmtIDR } from '../kit/format/money';
import { createStore } from '../platform/createStore';

interface LateNews {
  id: string;
  say: (t: Translate) => string;
}

/**
 * What became of writes that were sent late, where nothing was refused and somebody has to know all the same. A till that
 * was away sends them as soon as it can, mostly while it is locked: this waits for whoever unlocks it.
 */
export const lateNews = createStore<readonly LateNews[]>([]);

/**
 * Sets a new array instead of pushing into the old one, and leaves the store alone when called
 * with nothing.
 */
const add = (...news: LateNews[]) => news.length > 0 && lateNews.set((all) => [...all, ...news]);

/** Once, when the program starts. */
export function startLateNews(): void {
  // The key is part of the id, so two different pieces of news about one bill stay apart.
  const tell = (key: string, number: string, amount: number) =>
    add({ id: `${key} ${number}`, say: (t) => t(key, { number, amount: fmtIDR(amount) }) });
  subscribe((change: OutboxChange) => {
    // A change carries just the lists that it has something for; the empty defaults let the loops
    // below pass over the others.
    const { keptBills = [], customerIdRewrites = [], closeShiftRejected = [] } = change;
    const { voucherQuarantined = [] } = change;
    const { overpaid = [], goodsPaidTwice = [], voidedTwice = [], stillDue = [], goodsDue = [] } = change;
    for (const { orderNumber, amount } of overpaid) tell('toast.overpaidTpl', orderNumber, amount);
    for (const { orderNumber, amount } of stillDue) tell('toast.stillDueTpl', orderNumber, amount);
    // Goods are named by the short number: LDY-A-0142 is read as A-0142.
    for (const { orderNumber, amount } of goodsDue) tell('toast.goodsDueTpl', shortNota(orderNumber), amount);
    for (const { orderNumber, amount } of goodsPaidTwice) {
      const facts = { what: shortNota(orderNumber), amount: fmtIDR(amount) };
      add({ id: `twice ${orderNumber}`, say: (t) => t('toast.paidTwiceTpl', facts) });
    }
    for (const { orderNumber, amount } of voidedTwice) tell('toast.voidedTwiceTpl', orderNumber, amount);
    // A refused close that isn't marked as lost adds nothing here.
    for (const { shiftId, countedCash, isLost } of closeShiftRejected)
      if (isLost)
        add({
          id: `lost-count-${shiftId}`,
          say: (t) => t('toast.lostCountTpl', { amount: fmtIDR(countedCash) }),
        });
    // Needs both a bill to name and a shortfall; a missing amount of 0 is passed over.
    for (const { code, orderNumber: number, missing } of voucherQuarantined)
      if (number && missing)
        add({
          id: `voucher ${number}`,
          say: (t) => t('voucher.spentTpl', { code, number, amount: fmtIDR(missing) }),
        });
    // One notice for all kept bills together: 0010 and 0011 become "0010, 0011". An empty list
    // gives no notice.
    const numbers = keptBills.join(', ');
    if (numbers) add({ id: `bills-kept-${numbers}`, say: (t) => t('toast.billsKeptTpl', { numbers }) });
    for (const { customerId, sameNumber } of customerIdRewrites)
      if (sameNumber)
        add({ id: `same-number-${customerId}`, say: (t) => t('toast.sameNumberTpl', sameNumber) });
  });
  subscribeClosed(({ closed: { order_number, grand_total, was_lost } }) => {
    if (was_lost) tell('toast.lostBillTpl', order_number, grand_total);
  });
}
