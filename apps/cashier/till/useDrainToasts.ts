import { shortNota } from '@meradin/domain/titipan/notaNumber';
import { useEffect, useEffectEvent, useRef } from 'react';
import type { OutboxEntry } from '../api/outbox/queue/entry';
import { isEntryHeld } from '../api/outbox/queue/guard';
import { isPaidTooLate, isPaidTwice } from '../api/outbox/queue/kinds';
import { getLists, subscribe } from '../api/outbox/queue/lists';
import { takenHere } from '../api/outbox/queue/takenHere';
import { onQrisToReturn } from '../api/payment/qrisToReturn';
import { isPaymentInProgress } from '../api/write/paymentInProgress';
import { useT } from '../i18n/I18nProvider';
import { fmtIDR } from '../kit/format/money';
import { useToast } from '../kit/toast/useToast';
import { getView, openView, useCurrentView } from '../shell/currentView';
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

  /** How many were refused, which the queue says itself once it is open. */
  const said = useRef('');
  const isQueueOpen = useCurrentView() === 'sinkron';
  useEffect(() => {
    if (isQueueOpen) toast.clear(said.current);
  }, [isQueueOpen, toast]);

  /** The one that somebody must act on comes alone. */
  const tell = useEffectEvent((refused: readonly OutboxEntry[]) => {
    // Whoever pays right now hears of it in the sheet.
    const told = isPaymentInProgress() ? [] : refused;
    const [first] = told;
    if (tellMoneyBack(told) || tellRound(told) || !first) return;
    if (told.length === 1 && first.kind === 'moveTable') {
      toast.show(t('toast.moveRefusedTpl', { code: first.newTableCode ?? '' }), {
        tone: 'warn',
        kind: 'mustAct',
      });
    } else if (getView() !== 'sinkron') {
      const action = { label: t('toast.orderRejectedView'), onPress: openQueue };
      // Whoever sent it has read that the kitchen gets it.
      const isRound = told.length === 1 && first.kind === 'addLines';
      said.current = isRound
        ? t('toast.orderRejectedTpl', { what: entryFacts(first, look, t).title })
        : t('toast.writesRefusedTpl', { n: told.length });
      toast.show(said.current, { tone: 'danger', ms: 10_000, action, kind: 'mustAct', wrap: true });
    }
  });

  function tellMoneyBack(refused: readonly OutboxEntry[]): boolean {
    // Laundry may have been handed over twice with money that went back: nobody is owed that.
    const taken = refused.filter((entry) => takenHere(entry) > 0);
    const paid = taken.find(isPaidTwice) ?? taken.find(isPaidTooLate);
    if (!paid) return false;
    // It names the money, so it is worth saying where the list of refused data is open too.
    // On a phone there is room for a number, and the amount must not be cut.
    const nota = paid.kind === 'titipanCollect' && paid.notaNumber;
    const what = nota ? shortNota(nota) : entryFacts(paid, look, t).title;
    const key = isPaidTwice(paid) ? 'toast.paidTwiceTpl' : 'toast.paidLateTpl';
    const action = { label: t('toast.orderRejectedView'), onPress: openQueue };
    toast.show(t(key, { what, amount: fmtIDR(takenHere(paid)) }), {
      tone: 'danger',
      ms: 20_000,
      kind: 'mustAct',
      ...(getView() !== 'sinkron' && { action }),
    });
    return true;
  }

  function tellRound(refused: readonly OutboxEntry[]): boolean {
    const round = refused.find((entry) => entry.kind === 'openTab');
    if (!round) return false;
    const { body, tableCode, localOrderNumber: orderNumber } = round;
    const orderType = body.fulfillment_type === 'dine_in' ? 'dinein' : `${body.fulfillment_type}`;
    const facts = {
      onSyncScreen: getView() === 'sinkron',
      payOpen: false,
      orderType,
      tableCode,
      orderNumber,
    };
    const alert = rejectedOrderAlert(facts, t, openQueue);
    if (alert) toast.show(...alert);
    return true;
  }

  const tellQris = useEffectEvent(({ orderNumber, amount }: { orderNumber: string; amount: number }) =>
    toast.show(t('qrisToReturn.nowTpl', { number: orderNumber, amount: fmtIDR(amount) }), {
      tone: 'danger',
      ms: 20_000,
      kind: 'mustAct',
      wrap: true,
    }),
  );
  useEffect(() => onQrisToReturn(tellQris), []);

  useEffect(() => {
    const hear = () => {
      const before = known ?? refusedIds();
      known = refusedIds();
      const { quarantine } = getLists();
      const refused = quarantine.filter((entry) => !before.has(entry.clientEventId) && !isEntryHeld(entry));
      tell(refused);
    };
    hear();
    return subscribe(hear);
  }, []);
}
