/** Nobody stays on the phone for longer: by then another hour is meant. */
const HEARD_MS = 30 * 60_000;

let heard: { wish: string; minute: number } | null = null;

/**
 * The hour that stands on the button is what the customer has been told. Until somebody wishes for something else it
 * stays, whatever other tills book meanwhile.
 */
export function hourHeard(
  wish: string,
  found: number | null,
  { midnightMs, nowMs }: { midnightMs: number; nowMs: number },
): number | null {
  const isOld = heard !== null && midnightMs + heard.minute * 60_000 < nowMs - HEARD_MS;
  if (heard?.wish !== wish || isOld) heard = found === null ? null : { wish, minute: found };
  return heard?.minute ?? null;
}
