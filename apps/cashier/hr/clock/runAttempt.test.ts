/*
 * Drives `runAttempt` with made-up ports and a clock that moves only when the code sleeps, so that
 * whole attempts run at once and their times can be checked exactly. Each test gives the server's
 * answers, replaces a port where it needs to, and looks at the end, the coaching shown, the
 * sending times and what was kept.
 */
import { expect, test } from 'vitest';
import type { TillAnswer } from '../../api/device/tillFetch';
import type { Attempt } from './attempt';
import { type AttemptPorts, runAttempt } from './runAttempt';

const said = (body: object): TillAnswer => ({ kind: 'ok', status: 200, body });
const no = (reason: string) => said({ status: 'not_recognised', reason });
const came = said({
  status: 'accepted',
  kind: 'in',
  punched_at: '2026-12-22T00:58:00.000Z',
  employee: { name: 'Rani' },
});

/** Everything takes no time but the waiting itself. `answers` are given in turn, the last one for ever. */
async function attempt(answers: TillAnswer[], more: Partial<AttemptPorts> = {}) {
  let time = 0;
  const shown: string[] = [];
  const sentAt: number[] = [];
  const kept: string[] = [];
  const ports: AttemptPorts = {
    kind: 'in',
    // The name tells when the picture was taken: `still-2000` comes from two seconds in.
    takeStill: async () => ({ uri: `still-${time}`, mimeType: 'image/jpeg', fileName: 'a.jpg' }),
    isCameraReady: () => true,
    send: async () => {
      sentAt.push(time);
      // The time is already pushed, so the first call reads index 0. With two answers, the third
      // call reads index 1 again.
      return answers[Math.min(sentAt.length, answers.length) - 1]!;
    },
    keep: async ({ uri }) => void kept.push(uri),
    isOffline: () => false,
    show: (now) => shown.push('coach' in now ? now.coach : 'left' in now ? `${now.is} ${now.left}` : now.is),
    ended: () => null,
    now: () => time,
    sleep: async (ms) => {
      time += ms;
    },
    ...more,
  };
  return { end: (await runAttempt(ports)) as Attempt, shown, sentAt, kept, time };
}

test('whoever looks away at first is known by a later picture', async () => {
  const run = await attempt([no('no_face'), no('face_too_small'), came]);
  expect(run.end).toMatchObject({ is: 'taken', name: 'Rani', kind: 'in' });
  // The third picture's answer ends the attempt, so no coach follows "closer". Pictures are 700 ms
  // apart, counted from the start of each look.
  expect([run.shown, run.sentAt]).toEqual([
    ['look', 'noFace', 'closer'],
    [0, 700, 1400],
  ]);
});

test.each([
  ['too_dark', 'dim'],
  ['no_match', undefined],
  ['something new', undefined],
])('after eight seconds of "%s" nobody is known', async (reason, hint) => {
  const run = await attempt([no(reason)]);
  // The last picture goes out at 7,000 ms, with just the one second left that an answer needs. The
  // one at 7,700 ms isn't sent: the loop sleeps the remaining 300 ms and ends at 8,000.
  expect([run.end, run.time]).toEqual([{ is: 'unknown', hint }, 8_000]);
});

test.each<[string, TillAnswer[], boolean]>([
  ['no connection from the start', [], true],
  ['no answer', [{ kind: 'timeout' }], false],
  ['a server in trouble', [{ kind: 'http', status: 500, code: 'internal_error' }], false],
])('%s: a new picture is kept after two seconds', async (_case, answers, isOffline) => {
  const run = await attempt(answers, { isOffline: () => isOffline });
  expect(run.shown.slice(-2)).toEqual(['countdown 2', 'countdown 1']);
  // The picture comes from after the countdown, even where an earlier one was sent at 0.
  expect([run.end, run.kept]).toMatchObject([{ is: 'kept', picture: 'still-2000' }, ['still-2000']]);
});

test.each([
  ['left', { kind: 'timeout' }, 'kept', ['still-0']],
  ['left', { kind: 'http', status: 500, code: 'x' }, 'idle', []],
  // The next tap says what the person wants.
  ['dropped', { kind: 'timeout' }, 'idle', []],
  // It has been written down all the same.
  ['left', came, 'taken', []],
] as const)('%s while the server answers %o: %s', async (how, answer, is, kept) => {
  // Null until the first send, or the loop would end before it had sent anything. Only a timeout
  // counts as lost, so only then is the sent picture kept for somebody who left.
  let ended: 'left' | 'dropped' | null = null;
  const run = await attempt([], {
    ended: () => ended,
    send: async () => {
      ended = how;
      return answer;
    },
  });
  expect([run.end.is, run.kept]).toEqual([is, kept]);
});

test('a camera without pictures ends soon, one that still opens gets its time', async () => {
  const takeStill = async () => null;
  expect((await attempt([], { takeStill })).end).toEqual({ is: 'noCamera' });
  const slow = await attempt([], { takeStill, isCameraReady: () => false });
  // Four empty pictures end it only when the camera is ready. Otherwise it tries every 300 ms, and
  // 67 pauses make 20,100, the first step past the limit of 20,000.
  expect([slow.end.is, slow.time]).toEqual(['noCamera', 20_100]);
});

test('a device that can keep nothing says so', async () => {
  const keep = () => Promise.reject(new Error('full'));
  expect((await attempt([], { isOffline: () => true, keep })).end).toEqual({ is: 'notKept' });
});
