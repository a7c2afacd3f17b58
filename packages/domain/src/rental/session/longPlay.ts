const USUAL_HOURS = 12;
const HOURS_AFTER_ALARM = 3;

/** After how many hours an outlet wants somebody to look whether guests still play. */
export function longPlayHours(settings: Readonly<Record<string, unknown>> = {}): number {
  const hours = settings['long_session_check_hours'];
  return typeof hours === 'number' && hours > 0 ? hours : USUAL_HOURS;
}

/**
 * From this second on guests may have left without a word. `since` is when they started, or when somebody last saw them
 * play; whoever has an alarm is looked for sooner after it.
 */
export const doubtedFrom = (since: number, ringAt: number | null, hours: number): number =>
  ringAt === null ? since + hours * 3_600 : Math.max(ringAt, since) + HOURS_AFTER_ALARM * 3_600;
