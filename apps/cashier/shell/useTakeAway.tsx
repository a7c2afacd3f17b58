import type { NeededQuery, WhoCountsOnIt } from '@meradin/wire/outlet/openInModule';
import { type ReactNode, useState } from 'react';
import { fetchWhoCountsOnIt } from '../api/outlet/openInModule';
import { useAttempt } from '../kit/load/useAttempt';
import { TakeAwaySheet, type TakeAwayWords } from './TakeAwaySheet';

interface TakingAway extends NeededQuery {
  outletId: string;
  words: TakeAwayWords;
  /** Nobody counts on it, or somebody has decided. */
  go: () => unknown;
  onKeep?: () => void;
}

/** For every button that takes something away on which customers may count: they are named first, in `sheet`. */
export function useTakeAway(): { takeAway: (what: TakingAway) => void; busy: boolean; sheet: ReactNode } {
  const { busy, attempt } = useAttempt({ inToast: true });
  const [asked, ask] = useState<(TakingAway & { found: WhoCountsOnIt }) | null>(null);
  const takeAway = (what: TakingAway) =>
    void attempt(async () => {
      const found = await fetchWhoCountsOnIt(what.outletId, what);
      if (found.count > 0) ask({ ...what, found });
      else await what.go();
    });
  const answer = (then: (() => unknown) | undefined) => () => {
    ask(null);
    void then?.();
  };
  const sheet = asked && (
    <TakeAwaySheet
      words={asked.words}
      found={asked.found}
      onKeep={answer(asked.onKeep)}
      onTakeAway={answer(asked.go)}
    />
  );
  return { takeAway, busy, sheet };
}
