export interface ServerClockSample {
  serverDateMs: number;
  localReceivedMs: number;
}

let latest: ServerClockSample | null = null;

/** What the server's clock and the device's showed when the latest answer came. */
export const lastServerClockSample = () => latest;

const DAY_MS = 86_400_000;

/** The time by the server's clock, when it answered within the last day. The device's own may be years off. */
export function serverNow(): number | null {
  if (!latest) return null;
  const passed = Date.now() - latest.localReceivedMs;
  return passed >= 0 && passed < DAY_MS ? latest.serverDateMs + passed : null;
}

export function noteServerClock(answer: { headers: Pick<Headers, 'get'> }): void {
  const serverDateMs = Date.parse(answer.headers.get('X-Server-Time') ?? '');
  if (Number.isFinite(serverDateMs)) latest = { serverDateMs, localReceivedMs: Date.now() };
}
