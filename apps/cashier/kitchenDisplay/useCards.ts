import { useCallback, useState } from 'react';
import { dealCards, MOST_CARDS } from './board/boardModel';
import type { BoardRound } from './board/rounds';

export interface CardTarget {
  key: string;
  isEnd?: boolean;
}

/** Which rounds have a card, which still wait for one, and the way to each. `now` is the server's. */
export function useCards(rounds: readonly BoardRound[], now: number) {
  const [target, setTarget] = useState<CardTarget | null>(null);
  const [below, setBelow] = useState<readonly string[]>([]);
  const [most, setMost] = useState(MOST_CARDS);
  const { cards, waiting, served: old } = dealCards(rounds, now, most);
  return {
    cards,
    waiting,
    /** Late for so long that they had to give up their cards: the list of the forgotten names them. */
    old,
    /** Below the board's edge, or without a card yet. */
    next: cards.filter(({ key }) => below.includes(key)).concat(waiting),
    target,
    setBelow,
    /** Also what has no card yet: it gets one. */
    bringUp: (key: string) => {
      const at = waiting.findIndex((round) => round.key === key);
      if (at >= 0) setMost(most + at + 1);
      setTarget({ key });
    },
    showRest: useCallback((key: string) => setTarget({ key, isEnd: true }), []),
  };
}
