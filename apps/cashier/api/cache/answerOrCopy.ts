import { errorStatus } from '../http/errors';
import type { createKeyedCache } from './keyedCache';

/** What the server says, else what it said last. A refusal is an answer too: nothing old takes its place. */
export async function answerOrCopy<T>(
  cache: ReturnType<typeof createKeyedCache<T>>,
  key: string,
  ask: () => Promise<T>,
): Promise<T> {
  // An answer that came before the others were read would take their place in the file.
  await cache.hydrate();
  try {
    const answer = await ask();
    void cache.set(key, answer);
    return answer;
  } catch (error) {
    const status = errorStatus(error) ?? 0;
    const isRefused = status >= 400 && status < 500 && status !== 408 && status !== 429;
    if (isRefused) throw error;
    const copy = cache.get(key);
    if (!copy) throw error;
    return copy.data;
  }
}
