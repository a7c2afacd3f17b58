/** When something happened at the till. A clock that runs ahead must not date it into the future. */
export function tillTime(claimed: string | undefined, now: string): string {
  const time = claimed ? new Date(claimed).toISOString() : now;
  return time < now ? time : now;
}
