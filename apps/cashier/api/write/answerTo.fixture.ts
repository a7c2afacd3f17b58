import type { Sent } from './raceOrEnqueue';

/** What the server has said at once. */
export async function answerTo<T>(write: Promise<Sent<T>>): Promise<T> {
  const sent = await write;
  if (sent.kind === 'queued') throw new Error('no answer came in time');
  return sent.answer;
}
