/**
 * The second at which a rental write leaves the device, on the clock by which the session counts: the server
 * works out from it how far that clock is off.
 */
export function rentalSentAt(writtenAt: number | undefined, enqueuedAt: string): number {
  const enqueued = Date.parse(enqueuedAt);
  const waitedMs = Math.max(0, Date.now() - enqueued);
  return Math.round((writtenAt ?? enqueued / 1000) + waitedMs / 1000);
}
