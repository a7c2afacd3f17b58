import { lastServerClockSample } from '../http/serverClock';

const DAY_MS = 86_400_000;

/** The time by the server's clock, when it answered within the last day. The device's own may be years off. */
export function serverNow(): number | null {
  const sample = lastServerClockSample();
  if (!sample) return null;
  const passed = Date.now() - sample.localReceivedMs;
  return passed >= 0 && passed < DAY_MS ? sample.serverDateMs + passed : null;
}
