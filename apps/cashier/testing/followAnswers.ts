import { setTimeout } from 'node:timers/promises';

/** Longer than a test delays any answer, in turns of a millisecond that this process, the server included, really got. */
const SILENCE = 5_000;

/** Counts what is asked from now on. Gives the function that waits until all of it is answered. */
export function followAnswers(): () => Promise<void> {
  const { fetch: ask } = globalThis;
  const awaited = new Set<Promise<unknown>>();
  globalThis.fetch = (...request) => {
    const answer = ask(...request);
    const whole = answer
      .then((its) => its.clone().arrayBuffer())
      .catch(() => undefined)
      .finally(() => awaited.delete(whole));
    awaited.add(whole);
    return answer;
  };
  return async () => {
    for (let turn = 0; awaited.size > 0 && turn < SILENCE; turn++) await setTimeout(1);
    // A server that a test has made silent is waited for once.
    awaited.clear();
  };
}
