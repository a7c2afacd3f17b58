/** Of what was so until some moment or day, what still held at another; undefined where that was what holds now. */
export const heldThen = <Version extends { until: string }>(
  earlier: readonly Version[],
  at: string,
): Version | undefined =>
  earlier.reduce<Version | undefined>(
    (found, each) => (each.until > at && !(found && found.until <= each.until) ? each : found),
    undefined,
  );
