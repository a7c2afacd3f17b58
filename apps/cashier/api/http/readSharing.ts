/**
 * Ten screens that ask for one list at start-up cost one request: whoever asks while it is on its way
 * waits for the same answer, and for a short while after the start the answer itself is used again.
 * A write ends both for all reads of its resource, and word of a change elsewhere for all.
 */

interface Pending<T> {
  path: string;
  answer: Promise<T>;
  waiting: number;
}

interface KeptBody {
  path: string;
  body: unknown;
}

const shared = new Set<Map<string, Pending<unknown>>>();
const kept = new Map<string, KeptBody>();
let keepUntil = 0;
let clearing: ReturnType<typeof setTimeout> | undefined;

/** "/v1/orders/17/lines" and "/v1/orders/active" are both about orders. */
const resourceOf = (path: string) => path.split(/[/?]/)[2] ?? '';

/** How often each resource has been written to, and how many writes are under way. */
const writes = new Map<string, { begunOrEnded: number; underWay: number }>();

function writesTo(path: string) {
  const resource = resourceOf(path);
  const known = writes.get(resource) ?? { begunOrEnded: 0, underWay: 0 };
  writes.set(resource, known);
  return known;
}

export async function whileWriting<T>(path: string, send: () => Promise<T>): Promise<T> {
  const count = writesTo(path);
  count.underWay++;
  invalidateForWrite(path);
  try {
    return await send();
  } finally {
    count.underWay--;
    // Reads that began during the write may have seen either state.
    invalidateForWrite(path);
  }
}

function invalidateForWrite(path: string): void {
  writesTo(path).begunOrEnded++;
  for (const reads of [...shared, kept]) {
    for (const [key, read] of reads) if (resourceOf(read.path) === resourceOf(path)) reads.delete(key);
  }
}

/** Something has changed elsewhere, and nobody says what: whatever was read before may be old. */
export function forgetReads(): void {
  for (const count of writes.values()) count.begunOrEnded++;
  for (const reads of [...shared, kept]) reads.clear();
}

/**
 * Answers with what `ask` gives, or with what an equal request that is under way will get.
 * `isLast` says that nobody else waits for the same answer any more.
 */
export function createSharing<T>() {
  const pending = new Map<string, Pending<T>>();
  shared.add(pending as Map<string, Pending<unknown>>);
  return async (
    key: string,
    path: string,
    ask: () => Promise<T>,
  ): Promise<{ answer: T; isLast: boolean }> => {
    let read = pending.get(key);
    if (!read) {
      const started: Pending<T> = {
        path,
        waiting: 0,
        answer: ask().finally(() => {
          if (pending.get(key) === started) pending.delete(key);
        }),
      };
      pending.set(key, started);
      read = started;
    }
    read.waiting++;
    const answer = await read.answer;
    read.waiting--;
    return { answer, isLast: read.waiting === 0 };
  };
}

/** For this long, equal reads are answered without asking again. */
export function armBootGetReuse(ms: number): void {
  kept.clear();
  keepUntil = performance.now() + ms;
  // Lists of thousands of items shouldn't stay for the rest of the day.
  clearTimeout(clearing);
  clearing = setTimeout(() => kept.clear(), ms);
}

const isArmed = () => performance.now() < keepUntil;

export const keptBody = (key: string): { body: unknown } | undefined =>
  isArmed() ? kept.get(key) : undefined;

/** Call it before the read; the function it gives keeps the body, unless a write has touched it meanwhile. */
export function bodyKeeper(key: string, path: string): (body: unknown) => void {
  const count = writesTo(path);
  const before = count.begunOrEnded;
  return (body) => {
    if (isArmed() && count.underWay === 0 && count.begunOrEnded === before) kept.set(key, { path, body });
  };
}
