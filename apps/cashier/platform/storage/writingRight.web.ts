export interface TabsBrowser {
  /** Missing outside https and localhost. */
  locks?: LockManager | undefined;
  /** Reaches the other tabs of this application. */
  channel: Pick<BroadcastChannel, 'postMessage' | 'onmessage'>;
}

const LOCK = 'meradin-fast';
/** A page that reloads may meet the lock of its own former self. */
const OWN_FORMER_LOCK_MS = 1000;
/** A tab that the browser has put to sleep never answers. */
const HANDOVER_MS = 4000;

/**
 * One tab at a time may write: each keeps the whole store in memory and would undo what another wrote.
 * Without locks the newest tab wins; the store's own fence keeps the older ones out in either case.
 */
export function createWritingRight({ locks, channel }: TabsBrowser, saveAndStop: () => Promise<void>) {
  let holds = false;
  let release = () => {};

  channel.onmessage = async () => {
    await saveAndStop();
    release();
  };

  /** Without a time to wait the lock is taken by force. */
  function request(waitMs?: number): Promise<boolean> {
    return new Promise((settle) => {
      const limit = new AbortController();
      const endWait = waitMs ? afterAwake(waitMs, () => limit.abort()) : () => {};
      const options: LockOptions = waitMs ? { signal: limit.signal } : { steal: true };
      const hold = () => {
        endWait();
        holds = true;
        settle(true);
        return new Promise<void>((resolve) => {
          release = resolve;
        });
      };
      locks!.request(LOCK, options, hold).catch(() => {
        // Not granted in time, or another tab took it by force.
        if (holds) void saveAndStop();
        else settle(false);
      });
    });
  }

  return {
    /** Whether this tab may write; false while another one is open. */
    async take(): Promise<boolean> {
      if (holds) return true;
      if (locks) return request(OWN_FORMER_LOCK_MS);
      channel.postMessage('leave');
      return true;
    },
    async takeOver(): Promise<void> {
      channel.postMessage('leave');
      if (!locks) return;
      if (!(await request(HANDOVER_MS))) await request();
    },
  };
}

/** Counts only while the page can notice anything: busy with its start, it would miss that the lock is its own. */
function afterAwake(ms: number, job: () => void): () => void {
  const STEP_MS = 100;
  let timer: ReturnType<typeof setTimeout>;
  const wait = (rest: number) => {
    timer = setTimeout(() => (rest > STEP_MS ? wait(rest - STEP_MS) : job()), STEP_MS);
  };
  wait(ms);
  return () => clearTimeout(timer);
}
