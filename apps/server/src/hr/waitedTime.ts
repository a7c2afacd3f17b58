const MINUTE_MS = 60_000;
/** From here on somebody should look at the time. */
const DOUBTFUL_MS = 5 * MINUTE_MS;
/** So long it may be on its way, which says nothing about the clock. */
const SENDING_MS = MINUTE_MS / 2;

/**
 * When something happened that had to wait in a till: as long ago as its clock says, since that clock may be wrong. Never
 * in the future.
 */
export function waitedTime(
  { captured_at, sent_at }: { captured_at?: string | undefined; sent_at?: string | undefined },
  now: string,
  earliest: number,
): { at: string; isDoubtful: boolean } {
  if (!captured_at || !sent_at) return { at: now, isDoubtful: false };
  const since = Date.parse(now) - Date.parse(sent_at);
  const gap = Math.abs(since) < SENDING_MS ? 0 : since;
  const at = Math.min(Date.parse(now), Date.parse(captured_at) + gap);
  // A tablet woke up in 2020 and found the right time since. It is booked where somebody looks for it.
  if (at < earliest) return { at: now, isDoubtful: true };
  return { at: new Date(at).toISOString(), isDoubtful: Math.abs(gap) >= DOUBTFUL_MS };
}
