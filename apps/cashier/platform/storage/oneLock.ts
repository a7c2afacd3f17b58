/**
 * Imitates an exclusive browser lock with one holder and one queue, shared by all tabs that
 * `forTab` makes. A request joins the queue, `next` grants the first one when nobody holds the
 * lock, and `end` takes a request out and lets the next one in.
 */
interface Request {
  tab: object;
  grant: () => Promise<unknown>;
  settle: (result: Promise<unknown>) => void;
  fail: (error: Error) => void;
}

/** A browser's lock manager for tests, as far as one exclusive lock goes. Each tab gets its own view of it. */
export function createOneLock() {
  let holder: Request | undefined;
  let waiting: Request[] = [];

  function next() {
    if (holder) return;
    const granted = waiting.shift();
    if (!granted) return;
    holder = granted;
    const work = granted.grant();
    granted.settle(work);
    void work.then(() => end(granted));
  }

  function end(request: Request) {
    waiting = waiting.filter((other) => other !== request);
    // The work of a holder that lost the lock may resolve later, and must not free it for the
    // present one.
    if (holder === request) holder = undefined;
    next();
  }

  return {
    forTab(): { locks: LockManager; close: () => void } {
      const tab = {};
      const request = (_name: string, { signal, steal }: LockOptions, grant: Request['grant']) =>
        new Promise((settle, fail) => {
          const mine: Request = { tab, grant, settle, fail };
          waiting.push(mine);
          signal?.addEventListener('abort', () => {
            // Once granted, a request is no longer ended by its signal.
            if (holder === mine) return;
            end(mine);
            fail(new Error('waited too long'));
          });
          if (steal && holder) {
            // Moved to the front first, since `end` grants the lock to the head of the queue at
            // once.
            waiting = [mine, ...waiting.filter((other) => other !== mine)];
            holder.fail(new Error('stolen'));
            end(holder);
          }
          next();
        });
      return {
        locks: { request } as unknown as LockManager,
        close() {
          // Waiting requests go before the holder; otherwise ending the holder could grant the
          // lock to the closing tab again.
          for (const mine of [...waiting, holder]) if (mine?.tab === tab) end(mine);
        },
      };
    },
  };
}
