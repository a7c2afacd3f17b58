import { createCoalescer } from '../api/async';
import type { DevicePairing } from '../api/device/pairing';
import { onNoShift } from '../api/http/sessionEvents';
import { hasPendingCloseFor } from '../api/outbox/queue/counts';
import { fetchXReport } from '../api/shift/shiftReports';
import {
  fetchActiveShift,
  findRunningShift,
  forgetRunningShift,
  getCachedActiveShift,
  isLocalShiftId,
  loadCachedActiveShift,
  refreshPriorShift,
  type Shift,
  saveCachedActiveShift,
  subscribeActiveShiftCache,
} from '../api/shift/shifts';
import { onOrderStreamSignal } from '../api/stream/streamSignals';
import { beginAtTables } from '../cart/nextGuest';
import { createStore, useStore } from '../platform/createStore';
import { lifecycle } from '../platform/lifecycle';
import { sessionCan } from '../session/permissions/can';
import { getStaffSession } from '../session/staffSession';
import { setTillNoShift } from './noShiftGuard';
import { SHIFT_VIEW_CAPS } from './running/shiftViewCaps';
import { isSharedShift, shiftReprobeMs } from './sharedShift';
import { slots } from './slots';

/**
 * "open": the device has no shift and shows the form that opens one. "stale": the shift is from an earlier day.
 * "autoClosed": the server has ended the shift while this till still held unpaid orders.
 */
export type ShiftGateState = 'loading' | 'open' | 'active' | 'stale' | 'autoClosed';

export interface Gate {
  state: ShiftGateState;
  shift: Shift | null;
}

export const LOADING: Gate = { state: 'loading', shift: null };
const OPEN: Gate = { state: 'open', shift: null };

const gate = createStore<Gate>(LOADING, 'device');
export const getShiftGate = gate.get;
export const useShiftGate = () => useStore(gate);

/** Old shifts that somebody has chosen to go on with. */
const continued = new Set<string>();

/** While somebody counts the drawer, or reads how the shift ended, no answer may pull it away. */
let holds = 0;
let probeIsDue = false;

function show(next: Gate): void {
  // A till without a gate is never in these states, and may take money.
  setTillNoShift(next.state === 'open' || next.state === 'autoClosed');
  const before = gate.get();
  gate.set(next);
  // Also at its end: not everybody opens the next one before they take orders.
  const isOther = (before.shift === null) !== (next.shift === null);
  if (isOther && before.state !== 'loading') beginAtTables();
}

function showShift(shift: Shift): void {
  const isOld = shift.is_stale === true && !continued.has(shift.id);
  show({ state: isOld ? 'stale' : 'active', shift });
}

/** The device works on this shift from now on. */
export function enterShift(shift: Shift): void {
  void saveCachedActiveShift(shift.device_id, shift);
  showShift(shift);
}

/** After a close: what the server says about the old shift no longer matters. */
export function leaveShift(): void {
  const { shift } = gate.get();
  if (shift) {
    void saveCachedActiveShift(shift.device_id, null);
    void forgetRunningShift(shift.outlet_id);
  }
  show(OPEN);
}

export function continueStaleShift(): void {
  const { shift } = gate.get();
  if (!shift) return;
  continued.add(shift.id);
  showShift(shift);
}

/** Returns the function that lets go; a question that fell due meanwhile is asked then. */
export function holdShiftGate(): () => void {
  let held = true;
  holds += 1;
  return () => {
    if (!held) return;
    held = false;
    holds -= 1;
    if (holds > 0 || !probeIsDue) return;
    probeIsDue = false;
    void probe();
  };
}

/**
 * For when the connection is gone before this till takes its first payment: whose drawer it joins and what is in it, or
 * how the last one was counted.
 */
async function rememberRunning(outletId: string): Promise<void> {
  const person = getStaffSession();
  // The server tells waiters nothing of a drawer. Whoever takes money here after them asks as they come.
  if (person && !SHIFT_VIEW_CAPS.some((right) => sessionCan(person, right))) return;
  const running = await findRunningShift(outletId);
  if (running) await fetchXReport(running.shiftId).catch(() => undefined);
  else await refreshPriorShift(outletId);
}

/** Word of a drawer may come several times in a row, such as when a shift ends and the next one begins. */
const REMEMBER_MS = 5_000;

let stopRunning = () => {};
/** Asks the server for the shift; does nothing while no gate runs. */
let probe = async () => {};

/** Follows the device's shift until the returned function is called. */
export function runShiftGate(pairing: DevicePairing | null): () => void {
  stopRunning();
  if (!pairing) {
    show({ state: 'active', shift: null });
    return () => {};
  }
  const { deviceId, outletId } = pairing;
  let running = true;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const showKnown = (known: Shift | null | undefined) => {
    if (known) showShift(known);
    else show(known === null ? OPEN : LOADING);
  };
  showKnown(getCachedActiveShift(deviceId));

  const remember = createCoalescer(() => void rememberRunning(outletId), REMEMBER_MS);
  const leave = (next: Gate) => {
    void saveCachedActiveShift(deviceId, null);
    show(next);
  };
  const adopt = (shift: Shift, isStarting = false) => {
    // The same answer every few seconds must not redraw the till.
    const now = gate.get();
    if (JSON.stringify(shift) === JSON.stringify(now.shift)) return;
    void saveCachedActiveShift(deviceId, shift);
    const isAtWork = !isStarting && now.state === 'active' && now.shift?.id === shift.id;
    // It may have grown old while people work on it: only the next one who comes in is asked.
    if (isAtWork) show({ state: 'active', shift });
    else showShift(shift);
  };

  /** What the server says of the device's shift. A queued close counts: the drawer has been counted already. */
  const learn = async (shift: Shift | null): Promise<Shift | null> =>
    shift && !(await hasPendingCloseFor(shift.id).catch(() => false)) ? shift : null;

  const start = async () => {
    const known = await loadCachedActiveShift(deviceId);
    if (!running) return;
    if (gate.get().state === 'loading') showKnown(known);
    try {
      const shift = await learn(await fetchActiveShift(deviceId));
      if (!shift) remember.trigger();
      // Somebody may have opened or closed one meanwhile.
      if (!running || getCachedActiveShift(deviceId) !== known) return;
      if (shift) adopt(shift, true);
      else if (!known || !isLocalShiftId(known.id)) leave(OPEN);
    } catch {
      if (running && gate.get().state === 'loading') show(OPEN);
    }
  };

  const ask = async () => {
    const before = gate.get();
    const isAskable = () => {
      const { state, shift } = gate.get();
      if (!running || state === 'loading' || state === 'autoClosed') return false;
      if (holds > 0) probeIsDue = true;
      return holds === 0 && !(shift && isLocalShiftId(shift.id));
    };
    if (!isAskable()) return;
    try {
      const answer = await fetchActiveShift(deviceId);
      const shift = await learn(answer);
      if (!shift) remember.trigger();
      if (!isAskable() || gate.get() !== before) return;
      if (shift) adopt(shift);
      else if (answer || !before.shift || isSharedShift(before.shift)) leave(OPEN);
      else leave(slots.hasPendingFloorWork(outletId) ? { state: 'autoClosed', shift: null } : OPEN);
    } catch {
      // What is known stays.
    }
  };

  // Begins anew with each shift: a shared one is asked for more often.
  const keepAsking = () => {
    clearTimeout(timer);
    timer = setTimeout(async () => {
      await ask();
      if (running) keepAsking();
    }, shiftReprobeMs(gate.get().shift));
  };

  /** The server gives the shift that was opened without it an id of its own. */
  const stopFollowing = subscribeActiveShiftCache((device) => {
    const { shift } = gate.get();
    const known = getCachedActiveShift(deviceId);
    if (device === deviceId && known && shift && isLocalShiftId(shift.id) && known.id !== shift.id) {
      showShift(known);
      // It may be over by now.
      if (known.closed_at) void ask();
    }
  });

  /**
   * A drawer opens and closes with its shift: without this, the till would sell on for minutes after a close. While it had
   * no connection, it may have missed the word.
   */
  const stopHearing = onOrderStreamSignal((where, { kind, isBack }) => {
    if (where === outletId && (kind === 'drawer_changed' || isBack)) void ask();
  });

  /** While a device slept, the server may have ended it. */
  const stopWaking = lifecycle.onForeground(() => void ask());

  /** Where the news of a close got lost, the next press leads to a new shift. */
  const stopMissing = onNoShift(() => gate.get().shift && void ask());

  const stopRestarting = gate.subscribe(keepAsking);
  probe = ask;
  stopRunning = () => {
    running = false;
    stopRestarting();
    stopHearing();
    stopWaking();
    stopMissing();
    clearTimeout(timer);
    remember.cancel();
    stopFollowing();
    probe = async () => {};
    stopRunning = () => {};
    gate.set(LOADING);
  };
  void start();
  keepAsking();
  return stopRunning;
}
