import { allOf } from '../platform/allOf';
import { lifecycle } from '../platform/lifecycle';
import { isIdleLockHeld, onIdleHoldReleased } from './idleHolds';
import {
  autoLockEnabledSync,
  clearLastActivityMs,
  readLastActivityMs,
  writeLastActivityMs,
} from './lastActivity';

/** Touches come many times a second; so often they are written down. */
const ACTIVITY_STAMP_MS = 5_000;

export interface IdleWatch {
  noteActivity: () => void;
  /** Afterwards the next start finds no activity, and asks for a PIN. */
  end: () => void;
}

/** Calls `onIdle` once, when nobody has touched the till for so long. */
export function watchIdle(options: {
  timeoutMs: number;
  /** What was done before doesn't count against the person who has just come in. */
  sessionStartedAtMs?: number;
  onIdle: () => void;
}): IdleWatch {
  const { timeoutMs, sessionStartedAtMs = 0, onIdle } = options;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let stampedAt = Number.NEGATIVE_INFINITY;
  let isIdle = false;

  function startOver() {
    if (isIdle) return;
    stampedAt = Date.now();
    writeLastActivityMs(stampedAt);
    clearTimeout(timer);
    timer = setTimeout(lock, timeoutMs);
  }

  function lock() {
    if (isIdleLockHeld() || !autoLockEnabledSync()) return startOver();
    isIdle = true;
    clearTimeout(timer);
    onIdle();
  }

  function hasLapsed() {
    const last = readLastActivityMs();
    return last !== null && last >= sessionStartedAtMs && Date.now() - last >= timeoutMs;
  }

  function noteActivity() {
    const since = Date.now() - stampedAt;
    if (isIdle || (since >= 0 && since < ACTIVITY_STAMP_MS)) return;
    // Timers stand still in the background: the time away shows only now.
    if (hasLapsed()) lock();
    else startOver();
  }

  const subscriptions = [lifecycle.onForeground(noteActivity), onIdleHoldReleased(startOver)];
  noteActivity();
  return {
    noteActivity,
    end() {
      clearTimeout(timer);
      allOf(subscriptions)();
      clearLastActivityMs();
    },
  };
}
