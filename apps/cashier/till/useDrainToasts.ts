import { useEffect, useEffectEvent } from 'react';
import type { OutboxChange } from '../api/outbox/outcome';
import type { OutboxEntry } from '../api/outbox/queue/entry';
import { isEntryHeld } from '../api/outbox/queue/guard';
import { isPaidTwice } from '../api/outbox/queue/kinds';
import { getLists, subscribe } from '../api/outbox/queue/lists';
import { isPaymentInProgress } from '../api/write/paymentInProgress';
import { useT } from '../i18n/I18nProvider';
import { fmtIDR } from '../kit/format/money';
import { useToast } from '../kit/toast/useToast';
import { getView, openView } from '../shell/currentView';
import { rejectedOrderAlert } from '../shell/notices/rejectedOrderAlert';
import { entryFacts } from '../sync/entryFacts';
import { useEntryLook } from '../sync/useEntryLook';

const refusedIds = () => new Set(getLists().quarantine.map(({ clientEventId }) => clientEventId));
const openQueue = () => openView('sinkron');

/** What somebody has been told of. It outlasts the lock screen: nobody there could do anything about the rest. */
let known: ReadonlySet<string> | null = null;

/** Tells what became of writes that the cashier has long forgotten, where somebody has to do something about it. */
export function useDrainToasts(): void {
  const t = useT();
  const toast = useToast();
  const look = useEntryLook();

  const tellRefused = useEffectEvent((refused: readonly OutboxEntry[]) => {
    // Whoever pays right now hears of it in the sheet.
    if (refused.length === 0 || isPaymentInProgress()) return;
    const onSyncScreen = getView() === 'sinkron';
    const paidTwice = refused.find(isPaidTwice);
    if (paidTwice) {
      // It names the money, so it is worth saying where the list of refused data is open too.
      const { title: what, amountMinor } = entryFacts(paidTwice, look, t);
      const text = t('toast.paidTwiceTpl', { what, amount: fmtIDR(amountMinor ?? 0) });
      const action = { label: t('toast.orderRejectedView'), onPress: openQueue };
      toast.show(text, { tone: 'danger', ms: 20_000, ...(!onSyncScreen && { action }) });
      return;
    }
    const round = refused.find((entry) => entry.kind === 'openTab');
    if (round) {
      const { body, tableCode, localOrderNumber: orderNumber } = round;
      const orderType = body.fulfillment_type === 'dine_in' ? 'dinein' : `${body.fulfillment_type}`;
      const facts = { onSyncScreen, payOpen: false, orderType, tableCode, orderNumber };
      const alert = rejectedOrderAlert(facts, t, openQueue);
      if (alert) toast.show(...alert);
    } else if (!onSyncScreen) {
      const action = { label: t('toast.orderRejectedView'), onPress: openQueue };
      toast.show(t('toast.writesRefusedTpl', { n: refused.length }), { tone: 'danger', ms: 10_000, action });
    }
  });
  const tellMoved = useEffectEvent(({ moveTableRejected = [] }: OutboxChange) => {
    for (const { tableCode } of moveTableRejected)
      toast.show(t('toast.moveRefusedTpl', { code: tableCode }), { tone: 'warn', ms: 7000 });
  });

  const tellSpent = useEffectEvent(({ voucherQuarantined = [] }: OutboxChange) => {
    for (const { code, orderNumber: number, missing } of voucherQuarantined) {
      if (!number || !missing) continue;
      const text = t('voucher.spentTpl', { code, number, amount: fmtIDR(missing) });
      toast.show(text, { tone: 'danger', ms: 15_000 });
    }
  });

  useEffect(() => {
    const look = () => {
      const before = known ?? refusedIds();
      known = refusedIds();
      const { quarantine } = getLists();
      tellRefused(quarantine.filter((entry) => !before.has(entry.clientEventId) && !isEntryHeld(entry)));
    };
    look();
    return subscribe((change) => {
      look();
      tellMoved(change);
      tellSpent(change);
    });
  }, []);
}
