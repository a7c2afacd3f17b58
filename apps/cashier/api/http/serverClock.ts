import { createStore, useStore } from '../../platform/createStore';
import { getStringSync, setStringSync } from '../storage/fastStorage';
import { SERVER_CLOCK_KEY } from '../storage/keys';

export interface ServerClockSample {
  serverDateMs: number;
  localReceivedMs: number;
}

const DAY_MS = 86_400_000;
const KEEP_EVERY_MS = 300_000;
const NOTICED_MINUTES = 10;
/** People set a clock by another one, and to the minute. */
const SET_BY_HAND_MS = 5 * 60_000;

let latest: ServerClockSample | null = null;
let kept: ServerClockSample | null = null;
/** What the device's clock showed as the program began. */
const begunMs = Date.now();
/** The device's clock as it was last read, beside one that nobody can set. */
let lastRead = { deviceMs: begunMs, steadyMs: performance.now() };

/** What the server's clock and the device's showed when the latest answer came. */
export const lastServerClockSample = () => latest;

/** By the server's clock, the latest answer that this device has heard, perhaps before its last start. */
export function lastHeardAt(): string | undefined {
  const heard = latest ?? keptSample();
  return heard ? new Date(heard.serverDateMs).toISOString() : undefined;
}

/** The time by the server's clock, when it answered within the last day. The device's own may be years off. */
export function serverNow(): number | null {
  if (!latest) return null;
  const passed = Date.now() - latest.localReceivedMs;
  return passed >= 0 && passed < DAY_MS ? latest.serverDateMs + passed : null;
}

/**
 * The best guess at the time, also without a connection and after a restart: the device's clock, as wrong as it was at
 * the server's latest answer. It never shows a time before that answer, although a tablet may wake up in 2020: then it
 * goes on from there.
 */
export function clockNow(): number {
  const sample = knownSample();
  if (!sample) return Date.now();
  return hasLostTime(sample)
    ? sample.serverDateMs + Date.now() - begunMs
    : Math.max(sample.serverDateMs, setRight(Date.now(), sample));
}

/** Whether the device woke up without its clock, and neither the server nor a person has told it the time since. */
export function isTimeLost(): boolean {
  const sample = knownSample();
  return sample !== null && hasLostTime(sample);
}

const hasLostTime = (sample: ServerClockSample): boolean =>
  !latest && sample.serverDateMs - setRight(Date.now(), sample) > DAY_MS;

const setRight = (deviceMs: number, { serverDateMs, localReceivedMs }: ServerClockSample): number =>
  deviceMs + serverDateMs - localReceivedMs;

/** Whoever moves a wrong clock by just as much as it was off has set it right: from then on it is believed. */
function knownSample(): ServerClockSample | null {
  const sample = latest ?? keptSample();
  const { deviceMs, steadyMs } = lastRead;
  lastRead = { deviceMs: Date.now(), steadyMs: performance.now() };
  if (!sample) return null;
  const movedMs = lastRead.deviceMs - deviceMs - (lastRead.steadyMs - steadyMs);
  const offMs = sample.serverDateMs - sample.localReceivedMs;
  if (Math.abs(offMs) < NOTICED_MINUTES * 60_000 || Math.abs(movedMs - offMs) > SET_BY_HAND_MS) return sample;
  const believed = { ...sample, localReceivedMs: sample.serverDateMs };
  if (latest) latest = believed;
  keep(believed);
  return believed;
}

/**
 * When somebody came or went. Of a tablet that woke up in 2020 it stays in 2020: the server sees that nobody knows the
 * time, and somebody has to look at it.
 */
export function timeOfPunch(deviceMs = Date.now()): string {
  const sample = knownSample();
  return new Date(sample ? setRight(deviceMs, sample) : deviceMs).toISOString();
}

/** The same as a date: for what people read and what rules of the business go by. */
export const dateNow = (): Date => new Date(clockNow());

/** Whether what the server lets end has ended. Somebody may have set the clock right since, so both have to say so. */
export const hasEnded = (atMs: number): boolean => !(atMs > Math.min(Date.now(), clockNow()));

/** By how many minutes the device's clock is ahead of the server's; 0 when nobody would notice. */
const minutesAhead = createStore(0, 'device');
export const useMinutesAhead = (): number => useStore(minutesAhead);

export function noteServerClock(answer: { headers: Pick<Headers, 'get'> }): void {
  const serverDateMs = Date.parse(answer.headers.get('X-Server-Time') ?? '');
  if (!Number.isFinite(serverDateMs)) return;
  latest = { serverDateMs, localReceivedMs: Date.now() };
  // However the device's clock has moved before, such as while it slept, the answer knows of it.
  lastRead = { deviceMs: latest.localReceivedMs, steadyMs: performance.now() };
  const ahead = Math.round((latest.localReceivedMs - serverDateMs) / 60_000);
  // Each answer takes its own time, which is no news.
  if (Math.abs(ahead - minutesAhead.get()) > 1)
    minutesAhead.set(Math.abs(ahead) < NOTICED_MINUTES ? 0 : ahead);
  if (kept && Math.abs(latest.localReceivedMs - kept.localReceivedMs) < KEEP_EVERY_MS) return;
  keep(latest);
}

function keep(sample: ServerClockSample): void {
  kept = sample;
  try {
    setStringSync(SERVER_CLOCK_KEY, JSON.stringify(sample));
  } catch {
    // A full device still gets its answers; only the next start may have a worse clock.
  }
}

function keptSample(): ServerClockSample | null {
  if (kept) return kept;
  try {
    const stored = JSON.parse(getStringSync(SERVER_CLOCK_KEY) ?? 'null');
    if (Number.isFinite(stored?.serverDateMs) && Number.isFinite(stored?.localReceivedMs)) kept = stored;
  } catch {
    // The next answer writes it anew.
  }
  return kept;
}
