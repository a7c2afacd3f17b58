/**
 * Time is billed in blocks of `roundingMinutes`, and a started block counts once its grace is over.
 * Billing by the minute (a rounding of 1 or less) knows one grace only, at the very beginning.
 */
export function rentalRoundMinutes(seconds: number, roundingMinutes: number, graceMinutes: number): number {
  const grace = rentalGraceEndSec(roundingMinutes, graceMinutes);
  if (seconds <= grace) return 0;
  if (byTheMinute(roundingMinutes)) return Math.ceil(seconds / 60);
  const block = roundingMinutes * 60;
  const full = Math.floor(seconds / block);
  const started = seconds - full * block > grace;
  return (started ? full + 1 : full) * roundingMinutes;
}

/**
 * How far into a block nothing more is billed. A grace as long as the block would make all play free, so it
 * ends a second earlier: then only full blocks are billed.
 */
export function rentalGraceEndSec(roundingMinutes: number, graceMinutes: number): number {
  const grace = Math.max(0, graceMinutes) * 60;
  return byTheMinute(roundingMinutes) ? grace : Math.min(grace, roundingMinutes * 60 - 1);
}

/** How long after `seconds` of time the bill stays at `billed` minutes; from the next second on it is higher. */
export function rentalNextRiseSec(
  seconds: number,
  roundingMinutes: number,
  graceMinutes: number,
  billed: number,
): number {
  const now = Math.max(0, seconds);
  const reached = Math.max(billed, rentalRoundMinutes(now, roundingMinutes, graceMinutes));
  const grace = rentalGraceEndSec(roundingMinutes, graceMinutes);
  const lastSecond = byTheMinute(roundingMinutes)
    ? Math.max(grace, reached * 60)
    : Math.floor(reached / roundingMinutes) * roundingMinutes * 60 + grace;
  return lastSecond - now;
}

function byTheMinute(roundingMinutes: number): boolean {
  return roundingMinutes <= 1;
}
