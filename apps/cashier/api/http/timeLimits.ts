/** How long a request of the pipeline may wait for its answer. */
export const DEFAULT_API_TIMEOUT_MS = 10_000;
/** A picture over a weak line: the server waits 120 s for it. */
export const PICTURE_TIMEOUT_MS = 110_000;
/** A long list over a weak connection may take a while; a body that has stalled must end some time. */
export const BODY_TIMEOUT_MS = 60_000;
/** For direct requests before there is a session. A new device still brings the rest of the program meanwhile. */
export const BOOTSTRAP_FETCH_TIMEOUT_MS = 45_000;
/** For direct quick checks, such as the PIN sign-in. */
export const QUICK_FETCH_TIMEOUT_MS = 8_000;

/** A direct request: no bearer, no business, no sharing. Fails like a cut connection when time is up. */
export async function fetchWithTimeout(address: string, request: RequestInit, ms: number): Promise<Response> {
  const controller = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  const late = new Promise<never>((_resolve, reject) => {
    timer = setTimeout(() => {
      reject(new TypeError(`Network request failed (timed out after ${ms}ms)`));
      controller.abort();
    }, ms);
  });
  try {
    return await Promise.race([fetch(address, { ...request, signal: controller.signal }), late]);
  } finally {
    clearTimeout(timer);
  }
}

/** Ends a request when its time is up or its caller gives up. */
export function limitRequest(caller?: AbortSignal) {
  const controller = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  let late = false;
  const stop = () => {
    end();
    controller.abort();
  };
  const end = () => {
    clearTimeout(timer);
    // One signal may serve thousands of requests.
    caller?.removeEventListener('abort', stop);
  };
  caller?.addEventListener('abort', stop);
  if (caller?.aborted) stop();
  return {
    signal: controller.signal,
    isLate: () => late,
    allow(ms: number) {
      clearTimeout(timer);
      timer = setTimeout(() => {
        late = true;
        stop();
      }, ms);
    },
    end,
  };
}
