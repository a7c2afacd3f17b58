export function result<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}

/** Settles with the whole transaction: a request that succeeded may still be undone by a full disk. */
export function finished(transaction: IDBTransaction): Promise<void> {
  const done = new Promise<void>((resolve, reject) => {
    transaction.oncomplete = () => resolve();
    transaction.onabort = () => reject(transaction.error ?? new Error('the transaction was aborted'));
  });
  // Its failure also arrives through a request, where it may end the wait first.
  done.catch(() => {});
  return done;
}

const ANSWER_LIMIT_MS = 8000;

/** For the first answer only: browsers have been seen to give none at all, while much data just takes its time. */
export async function within<T>(work: Promise<T>): Promise<T> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const tooLate = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error('the database does not answer')), ANSWER_LIMIT_MS);
  });
  try {
    return await Promise.race([work, tooLate]);
  } finally {
    clearTimeout(timer);
  }
}

/** A connection that is made at first use, and again when the browser has cut it, as it does in the background. */
export function connectTo(factory: () => IDBFactory, name: string, stores: readonly string[]) {
  let opening: Promise<IDBDatabase> | null = null;

  async function open(): Promise<IDBDatabase> {
    const request = factory().open(name, 1);
    request.onupgradeneeded = () => {
      for (const store of stores) request.result.createObjectStore(store);
    };
    return within(result(request));
  }

  function drop() {
    opening?.then((database) => database.close()).catch(() => {});
    opening = null;
  }

  return {
    drop,
    /** Use the transaction before waiting for anything else, or it ends. */
    async begin(mode: IDBTransactionMode): Promise<IDBTransaction> {
      for (let tries = 1; ; tries++) {
        opening ??= open();
        try {
          return (await opening).transaction(stores, mode, { durability: 'strict' });
        } catch (error) {
          drop();
          if (tries === 2) throw error;
        }
      }
    },
  };
}
