/**
 * When something happened at the till. A clock that runs ahead must not date it into the future, and nothing happens to a
 * record before `since`.
 */
export function tillTime(claimed: string | undefined, now: string, since = ''): string {
  const time = claimed ? new Date(claimed).toISOString() : now;
  const possible = time < since ? since : time;
  return possible < now ? possible : now;
}
