import { onNotUnderstood } from '../api/http/sessionEvents';
import { allowNextUnload, shouldWarnOnLeave } from '../api/storage/saveGuard';
import { isPaymentInProgress } from '../api/write/paymentInProgress';
import { createStore, lastTypedForGuestAt } from '../platform/createStore';
import { firstScreenShown } from '../platform/firstScreen';
import { onNewBuild, openNewBuild } from '../platform/newBuild';
import { isUnfinished } from '../printer/printJob';
import { getPrintJobs } from '../printer/queue';
import { readLastActivityMs } from '../session/lastActivity';
import { runLeaveGuard } from '../shell/leaveGuard';
import { type ApplyResult, registerUpdateHandle } from '../shell/update/applyUpdate';
import { restReady, restVetoed } from '../shell/update/restPoints';
import { leaveProbe } from '../sync/startSync';

/** Whoever has just locked the till, or comes to unlock it, isn't kept waiting. */
const CALM_MS = 20_000;
const TRY_EVERY_MS = 30_000;
/** What was typed for a customer waits behind the PIN, and a till locks by itself after half an hour. */
const TYPED_MS = 3_600_000;

const isHere = createStore(false, 'device');

/** Carts, queued sales and slips outlive the page. These don't, or might not. */
function obstacle(): ApplyResult | undefined {
  if (isPaymentInProgress()) return 'payment';
  if (restVetoed()) return 'typing';
  if (getPrintJobs().some(isUnfinished)) return 'printing';
  return shouldWarnOnLeave({ ...leaveProbe, queuedSendable: () => false }) ? 'queue-unsaved' : undefined;
}

async function applyNow(): Promise<ApplyResult> {
  const refusal = obstacle();
  if (!refusal) {
    runLeaveGuard(() => {
      allowNextUnload();
      openNewBuild();
    });
  }
  return refusal ?? 'applied';
}

let isStarted = false;

/** A page may stay open for months: it offers a newer program, and takes it by itself while it asks for a PIN, nobody
 * has touched an empty till for minutes, or the kitchen has nothing to do. */
export function takeUpdates(): void {
  if (isStarted) return;
  isStarted = true;
  registerUpdateHandle({ applyNow, isReady: isHere.get, subscribe: isHere.subscribe });
  void firstScreenShown().then(() => {
    const lookNow = onNewBuild(() => {
      isHere.set(true);
      setInterval(() => {
        const now = Date.now();
        if (now - lastTypedForGuestAt() < TYPED_MS) return;
        if (restReady(now - CALM_MS, now - (readLastActivityMs() ?? 0))) void applyNow();
      }, TRY_EVERY_MS);
    });
    onNotUnderstood(lookNow);
  });
}
