import type { PunchKind } from '@meradin/wire/hr/attendance';
import type { TillAnswer } from '../../api/device/tillFetch';
import type { UploadPart } from '../../api/http/appendUpload';
import { timeOfPunch } from '../../api/http/serverClock';
import { type Attempt, type Coach, hear } from './attempt';

const STILL_EVERY_MS = 700;
const EMPTY_PAUSE_MS = 300;
/** From the first picture on. */
const LOOK_MS = 8_000;
const WHOLE_MS = 20_000;
const ANSWER_MS = 4_000;
/** With less time left, no answer would come. */
const LEAST_MS = 1_000;
const MOST_EMPTY = 4;
const COUNTDOWN = 2;
const TRIES_TO_KEEP = 5;

/** What an attempt needs from the till around it. */
export interface AttemptPorts {
  kind: PunchKind;
  takeStill(): Promise<UploadPart | null>;
  isCameraReady(): boolean;
  send(picture: UploadPart, timeoutMs: number): Promise<TillAnswer>;
  /** Until the server can be reached. */
  keep(picture: UploadPart, capturedAt: string): Promise<void>;
  isOffline(): boolean;
  show(attempt: Attempt): void;
  /** "dropped": the person has tapped something else. "left": nobody looks any more, and what was sent may count. */
  ended(): 'dropped' | 'left' | null;
  now(): number;
  sleep(ms: number): Promise<void>;
}

interface Sent {
  picture: UploadPart;
  at: number;
}

/** From the tap to a punch: picture after picture, until the server knows who it is. */
export async function runAttempt(ports: AttemptPorts): Promise<Attempt> {
  const { now, sleep, show, ended } = ports;
  if (ports.isOffline()) return keepOne(ports, null);
  const startedAt = now();
  let firstAt: number | null = null;
  let empty = 0;
  let coach: Coach = 'look';
  show({ is: 'looking', coach });
  while (!ended()) {
    const lookedAt = now();
    if (lookedAt - startedAt >= WHOLE_MS) return firstAt === null ? { is: 'noCamera' } : unknown(coach);
    if (firstAt !== null && lookedAt - firstAt >= LOOK_MS) return unknown(coach);
    const picture = await ports.takeStill();
    if (ended()) break;
    if (!picture) {
      empty += 1;
      if (empty >= MOST_EMPTY && ports.isCameraReady()) return { is: 'noCamera' };
      await sleep(EMPTY_PAUSE_MS);
      continue;
    }
    empty = 0;
    firstAt ??= now();
    const left = firstAt + LOOK_MS - now();
    if (left < LEAST_MS) {
      await sleep(Math.max(0, left));
      continue;
    }
    const sent = { picture, at: now() };
    const answer = await ports.send(picture, Math.min(ANSWER_MS, left));
    const heard = hear(answer, picture);
    // Also when nobody waits for it: it has been written down.
    if (heard.kind === 'over') return heard.attempt;
    if (heard.kind === 'offline') return keepOne(ports, heard.isLost ? sent : null);
    if (heard.coach !== coach) {
      coach = heard.coach;
      if (!ended()) show({ is: 'looking', coach });
    }
    await sleep(Math.max(0, lookedAt + STILL_EVERY_MS - now()));
  }
  return { is: 'idle' };
}

const unknown = (coach: Coach): Attempt => ({
  is: 'unknown',
  hint: ['look', 'checking', 'busy'].includes(coach) ? undefined : coach,
});

/** A picture that waits for the server, which then says whose it is. */
async function keepOne(ports: AttemptPorts, lost: Sent | null): Promise<Attempt> {
  const { sleep, show, ended, now } = ports;
  const end = () => (ended() === 'left' && lost ? keep(ports, lost) : ({ is: 'idle' } as const));
  for (let left = COUNTDOWN; left > 0; left--) {
    if (ended()) return end();
    show({ is: 'countdown', left });
    await sleep(1_000);
  }
  for (let tries = 0; tries < TRIES_TO_KEEP; tries++) {
    if (ended()) return end();
    const picture = await ports.takeStill();
    if (picture) return ended() ? end() : keep(ports, { picture, at: now() });
    await sleep(EMPTY_PAUSE_MS);
  }
  // Of somebody who has stepped aside, there is still the one that was sent.
  return lost ? keep(ports, lost) : { is: 'notKept' };
}

async function keep(ports: AttemptPorts, { picture, at }: Sent): Promise<Attempt> {
  const capturedAt = timeOfPunch(at);
  try {
    await ports.keep(picture, capturedAt);
  } catch (error) {
    console.warn('attendance: a punch was not kept', error);
    return { is: 'notKept' };
  }
  return { is: 'kept', kind: ports.kind, at: capturedAt, picture: picture.uri };
}
