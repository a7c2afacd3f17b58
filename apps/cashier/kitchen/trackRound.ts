interface RoundOutcome {
  onDone?: () => void;
  /** Told once, at the first failure; also after `onDone`, when a printer reports late. */
  onFailed?: (reason: string) => void;
}

/** Makes one outcome of a round's tickets, which print in any order. */
export function trackRound(tickets: number, { onDone, onFailed }: RoundOutcome) {
  let done = 0;
  let hasFailed = false;
  const jobFailed = (reason: string) => {
    if (hasFailed) return;
    hasFailed = true;
    onFailed?.(reason);
  };
  if (tickets === 0) jobFailed('no_job');
  return {
    jobDone: () => {
      done++;
      if (!hasFailed && done === tickets) onDone?.();
    },
    jobFailed,
  };
}
