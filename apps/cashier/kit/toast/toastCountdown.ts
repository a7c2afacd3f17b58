/** From the clock and not by counting ticks, which a sleeping device loses. */
export function toastCountdown(startedAtMs: number, totalSec: number, nowMs: number) {
  const left = Math.max(0, totalSec - Math.floor((nowMs - startedAtMs) / 1000));
  return { left, expired: left === 0 };
}
