/*
 * Checks which toast a result leads to, in which order sendNow drains and requeues, and what
 * pillSync reports. Fakes return plain counts, and a log of steps shows the order of calls. The
 * fake probe decides when the server begins to answer.
 */
import { expect, test, vi } from 'vitest';
import { pillSync, sendNow, syncResultToast } from './manualSync';

const drained = (acked: number, remaining = 0, quarantined = 0) => ({ acked, remaining, quarantined });

// The rows fix the precedence: 3 sent and 1 quarantined still tells of the 3, and the state of the
// server matters only when entries remain and none were sent or quarantined.
test.each([
  [drained(3, 0, 1), false, 'sync.drainAckedTpl', 3],
  [drained(0, 2, 1), false, 'sync.drainQuarantinedTpl', 1],
  [drained(0, 2), false, 'sync.drainStillFailing', undefined],
  [drained(0, 2), true, 'sync.drainStillFailingServer', undefined],
  [drained(0), true, 'sync.drainNothing', undefined],
])('after %o, server down %s, says %s', (result, serverDown, key, n) => {
  expect(syncResultToast(result, { serverDown })).toMatchObject({ key, ...(n && { vars: { n } }) });
});

/** A server that is out of reach, and answers from the end of the probe on if `comesBack`. */
function unreachable(comesBack: boolean) {
  const steps: string[] = [];
  let answers = false;
  return {
    steps,
    options: {
      probe: async () => {
        // Puts the change of answers behind the first sync, so sendNow sees it only if it waits
        // for the probe.
        await new Promise((later) => setTimeout(later));
        answers = comesBack;
        throw new Error('nobody waits for this');
      },
      requeueRejected: async () => steps.push('requeue'),
      sync: async () => {
        steps.push('sync');
        return answers ? drained(2) : drained(1, 1);
      },
      serverAnswering: () => answers,
      serverDown: () => !answers,
    },
  };
}

test('what was refused goes back into the queue only for a server that answers', async () => {
  const { steps, options } = unreachable(true);
  // 1 from the drain before the requeue and 2 from the one after it.
  expect(await sendNow(options)).toMatchObject({ result: drained(3), toast: { vars: { n: 3 } } });
  expect(steps).toEqual(['sync', 'requeue', 'sync']);

  const gone = unreachable(false);
  expect((await sendNow(gone.options)).result).toEqual(drained(1, 1));
  expect(gone.steps).toEqual(['sync']);

  const answering = { ...options, serverAnswering: () => true };
  // The array is shared with the first run through the spread options.
  steps.length = 0;
  await sendNow(answering);
  expect(steps).toEqual(['requeue', 'sync']);
});

test('a sending that breaks is told like any other outcome', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const sync = () => Promise.reject(new Error('disk full'));
  expect(await sendNow({ sync })).toEqual({ result: null, toast: { key: 'sync.drainFailed', tone: 'warn' } });
});

test('the pill refreshes the menu, and is content only when nothing stayed behind', async () => {
  const refreshCatalog = vi.fn(() => Promise.reject(new Error('offline')));
  const press = (pending: number, result = drained(1)) =>
    pillSync({ pending, refreshCatalog, sync: async () => result });
  // With nothing pending the refresh is the whole job, so its failure reaches the caller; the
  // presses below swallow the same failure.
  await expect(press(0)).rejects.toThrow('offline');
  expect(await press(1)).toMatchObject({ ok: true });
  expect(await press(2, drained(1, 1))).toMatchObject({ ok: false });
  expect(await press(2, drained(1, 0, 1))).toMatchObject({ ok: false });
  // Once per press, also when entries stayed behind.
  expect(refreshCatalog).toHaveBeenCalledTimes(4);
});
