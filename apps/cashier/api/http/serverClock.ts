export interface ServerClockSample {
  serverDateMs: number;
  localReceivedMs: number;
}

let latest: ServerClockSample | null = null;

/** What the server's clock and the device's showed when the latest answer came. */
export const lastServerClockSample = () => latest;

export function noteServerClock(answer: Response): void {
  const serverDateMs = Date.parse(answer.headers.get('X-Server-Time') ?? '');
  if (Number.isFinite(serverDateMs)) latest = { serverDateMs, localReceivedMs: Date.now() };
}
