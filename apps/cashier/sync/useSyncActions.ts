/*
 * Runs what a person can ask of the queue: send everything, put refused entries back, or bill a
 * late round. Each action goes through once, which shares one busy state and shows the toast that
 * the run returns. The last two change the stored entries first and call sendNow only if that did
 * something.
 */
import { getPairing } from '../api/device/pairing';
import { type SendNowOutcome, type SyncToast, sendNow } from '../api/manualSync';
import { currentStatus, probeNow, serverDown } from '../api/online/onlineStatus';
import { syncNow } from '../api/outbox/drain';
import type { EntryOf, OutboxEntry } from '../api/outbox/queue/entry';
import { billLateRound } from '../api/outbox/refused/lateLines';
import { requeueAllOwnQuarantine, requeueQuarantine } from '../api/outbox/refused/quarantine';
import { useT } from '../i18n/I18nProvider';
import { useAttempt } from '../kit/load/useAttempt';
import { useToast } from '../kit/toast/useToast';

/** What a person does about the queue. One thing at a time: a second press while one runs does nothing. */
export function useSyncActions() {
  const t = useT();
  const toast = useToast();
  const { busy, attempt } = useAttempt();

  const once = (run: () => Promise<SyncToast>) =>
    attempt(async () => {
      // A rejection becomes a toast like the others, so what follows has a single path.
      const { key, vars, tone, ms } = await run().catch((error): SyncToast => {
        console.warn('sync: nothing was sent', error);
        return { key: 'sync.drainFailed', tone: 'warn' };
      });
      toast.show(t(key, vars), { tone, ms, wrap: true });
    });
  const toastOf = ({ toast: told }: SendNowOutcome) => told;

  return {
    busy,
    sendAll: () =>
      once(() =>
        sendNow({
          sync: syncNow,
          probe: probeNow,
          requeueRejected: requeueAllOwnQuarantine,
          serverDown,
          // Passed as a function, so that the status is read when sendNow asks and not when the
          // button was pressed.
          serverAnswering: () => currentStatus() === 'online',
        }).then(toastOf),
      ),
    /** In their order: a deposit can't be sent before what it is for. */
    resend: (...entries: readonly OutboxEntry[]) =>
      once(async () => {
        let isBack = false;
        // Each requeue is awaited before the next, which keeps the order. The await stands left of
        // || on purpose: with isBack first, the second of two entries would be skipped as soon as
        // the first had gone back.
        for (const { clientEventId, kind } of entries)
          isBack = (await requeueQuarantine(clientEventId, { kind, own: true })) || isBack;
        if (!isBack) return { key: 'sync.drainNothing', tone: 'info' };
        return sendNow({ sync: syncNow, serverDown }).then(toastOf);
      }),
    billLateRound: (round: EntryOf<'addLines'>) =>
      once(async () => {
        const isBilled = await billLateRound(round, getPairing()?.outletId ?? '');
        if (!isBilled) return { key: 'sync.drainNothing', tone: 'info' };
        const { result, toast: told } = await sendNow({ sync: syncNow, serverDown });
        // If the sync put something into quarantine, the toast of sendNow is shown and not the
        // success text.
        return result?.quarantined ? told : { key: 'sync.lateRound.done', tone: 'success' };
      }),
  };
}
