import type { PunchKind } from '@meradin/wire/hr/attendance';
import { keepPunch, SURFACE } from '../../api/hr/keepAttendance';
import { beginLiveAttempt } from '../../api/hr/liveAttempts';
import { postPunch } from '../../api/hr/punches';
import { loadAttendanceToday, noteKept } from '../../api/hr/today';
import type { UploadPart } from '../../api/http/appendUpload';
import { timeOfPunch } from '../../api/http/serverClock';
import { currentStatus } from '../../api/online/onlineStatus';
import { newClientEventId } from '../../api/write/clientEventId';
import { createStore, useStore } from '../../platform/createStore';
import { lifecycle } from '../../platform/lifecycle';
import { takePhotoFile } from '../../platform/media/photoField';
import { playScanCue } from '../../platform/media/scanCue';
import { slots } from '../../session/slots';
import { type Attempt, hear } from './attempt';
import { cameraAnswered, cameraState, hasNoCamera, isCameraOn, takeStill } from './camera';
import { runAttempt } from './runAttempt';
import { discardStill, stillOfFile } from './still';

/** The clock-in that goes on at this till. It outlives the screen: what was sent counts, whoever looks at it. */
export interface ClockIn {
  attempt: Attempt;
  kind: PunchKind | null;
}

const NOBODY: ClockIn = { attempt: { is: 'idle' }, kind: null };
const shown = createStore<ClockIn>(NOBODY);
export const useClockIn = () => useStore(shown);

interface Named {
  id: string;
  name: string;
}

interface Running {
  id: string;
  kind: PunchKind;
  /** Whoever tapped their own name, since no camera knows them. */
  employee?: Named | undefined;
  ended: 'dropped' | 'left' | null;
}
let running: Running | null = null;
/** The last one, which somebody may still have to explain. */
let lastId = '';
/** Of the result that is shown, or the last one that told nothing: a report takes it along. */
let lastPicture: UploadPart | null = null;
export const peekLastPicture = () => lastPicture;

const CONFIRM_MS = 10_000;
/** How long a result stays, and then the camera. */
const RESULT_MS = 3_000;
const CAMERA_MS = 20_000;
const ENDS: readonly Attempt['is'][] = ['taken', 'alreadyIn', 'recorded', 'kept'];

let forget: ReturnType<typeof setTimeout> | undefined;
let switchOff: ReturnType<typeof setTimeout> | undefined;

function show(attempt: Attempt, kind: PunchKind | null): void {
  clearTimeout(forget);
  clearTimeout(switchOff);
  shown.set({ attempt, kind });
  if (attempt.is === 'looking' || attempt.is === 'countdown') return;
  switchOff = setTimeout(() => isCameraOn.set(false), CAMERA_MS);
  // Whoever looks into the camera hears that they may go on.
  if (attempt.is === 'taken' || attempt.is === 'kept') playScanCue('hit');
  letResultGo();
}

/** Its time begins when somebody can see it. What has to be read or answered waits for them. */
function letResultGo(): void {
  clearTimeout(forget);
  if (!lifecycle.isForeground() || !ENDS.includes(shown.get().attempt.is)) return;
  forget = setTimeout(() => shown.set(NOBODY), RESULT_MS);
}

/** Somebody has tapped what they want. The next in line needn't wait for the result to go. */
export async function clockIn(kind: PunchKind, employee?: Named): Promise<void> {
  if (running) running.ended = 'dropped';
  const own: Running = { id: newClientEventId(), kind, employee, ended: null };
  running = own;
  lastId = own.id;
  if (lastPicture) discardStill(lastPicture);
  lastPicture = null;
  // Asked at once, since a browser opens it only while somebody taps.
  const photo = cameraState.get() === 'unsupported' ? takePhotoFile?.() : undefined;
  isCameraOn.set(true);
  show({ is: 'looking', coach: 'look' }, kind);
  const endLive = beginLiveAttempt();
  try {
    const came = photo ? await sendPhoto(own, await photo) : await lookAtFace(own);
    const end = came.is === 'kept' ? { ...came, name: employee?.name } : came;
    if (end.is === 'kept' && employee) noteKept(employee, end);
    // Of an earlier tap, only the list tells.
    if (running === own) show(end, kind);
  } finally {
    if (running === own) running = null;
    endLive();
    void loadAttendanceToday();
  }
}

const send = (own: Running, picture: UploadPart, timeoutMs: number) =>
  postPunch({
    picture,
    kind: own.kind,
    clientEventId: own.id,
    surface: SURFACE,
    timeoutMs,
    ...(own.employee && { employeeId: own.employee.id }),
  });

const keep = (own: Running, picture: UploadPart, capturedAt: string) =>
  keepPunch({ picture, kind: own.kind, clientEventId: own.id, employeeId: own.employee?.id, capturedAt });

async function lookAtFace(own: Running): Promise<Attempt> {
  await cameraAnswered();
  return runAttempt({
    kind: own.kind,
    async takeStill() {
      const still = await takeStill();
      if (still) {
        if (lastPicture) discardStill(lastPicture);
        lastPicture = still;
      }
      return still;
    },
    isCameraReady: () => cameraState.get() === 'ready' || hasNoCamera(),
    send: (picture, timeoutMs) => send(own, picture, timeoutMs),
    keep: (picture, capturedAt) => keep(own, picture, capturedAt),
    isOffline: () => currentStatus() === 'offline',
    show: (attempt) => running === own && show(attempt, own.kind),
    ended: () => own.ended,
    now: () => Date.now(),
    sleep: (ms) => new Promise((resolve) => setTimeout(resolve, ms)),
  });
}

/** One picture from the device's own camera program, where the page may have none. */
async function sendPhoto(own: Running, file: File | null): Promise<Attempt> {
  if (!file) return { is: 'idle' };
  const picture = await stillOfFile(file).catch(() => null);
  if (!picture) return { is: 'noCamera' };
  lastPicture = picture;
  const capturedAt = timeOfPunch();
  const heard = hear(await send(own, picture, CONFIRM_MS), picture);
  if (heard.kind === 'over') return heard.attempt;
  if (heard.kind === 'again') return { is: 'unknown', hint: heard.coach };
  return keep(own, picture, capturedAt).then(
    () => ({ is: 'kept', kind: own.kind, at: capturedAt, picture: picture.uri }),
    () => ({ is: 'notKept' }),
  );
}

/** Somebody says what they meant. The next in line may tap before the answer comes, and has the screen then. */
export async function answerIntent(
  { picture, token }: Extract<Attempt, { is: 'asked' }>,
  meant: PunchKind,
): Promise<void> {
  const own: Running = { id: lastId, kind: meant, ended: null };
  running = own;
  if (lastPicture === picture) lastPicture = null;
  show({ is: 'looking', coach: 'look' }, meant);
  const end = await sendMeant(own, picture, token);
  void loadAttendanceToday();
  if (running !== own) return discardStill(picture);
  running = null;
  lastPicture = picture;
  show(end, meant);
}

async function sendMeant(own: Running, picture: UploadPart, token: string): Promise<Attempt> {
  const { id: clientEventId, kind } = own;
  const answer = await postPunch({
    picture,
    kind,
    clientEventId,
    surface: SURFACE,
    timeoutMs: CONFIRM_MS,
    confirm: { kind, token },
  });
  const heard = hear(answer, picture);
  if (heard.kind === 'over') return heard.attempt;
  if (heard.kind === 'again') return { is: 'unknown' };
  const at = timeOfPunch();
  return keep(own, picture, at).then(
    () => ({ is: 'kept', kind, at, picture: picture.uri }),
    () => ({ is: 'notKept' }),
  );
}

/** The screen goes, or the person who works here. What the server may have counts. */
export function leaveClock(): void {
  if (running) running.ended = 'left';
  clearTimeout(forget);
  clearTimeout(switchOff);
  isCameraOn.set(false);
  if (running) return;
  shown.set(NOBODY);
  if (lastPicture) discardStill(lastPicture);
  lastPicture = null;
}

slots.dismissHeldAttempt = leaveClock;
lifecycle.onForeground(letResultGo);
lifecycle.onBackground(() => {
  clearTimeout(forget);
  // The system's question about the camera covers the program, too.
  if (cameraState.get() !== 'asking' && running) running.ended = 'left';
});
