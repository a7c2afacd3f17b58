import { useEffect, useRef, useState } from 'react';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { type Goods, goodsById } from './goods';

/** The order that lies open beside a board: pressed, or the only one that a search has found. */
export function useOpenOrder<Order extends Goods>(board: {
  all: readonly Order[];
  query: string;
  onQuery: (text: string) => void;
  isFoundBy: (order: Order, query: string) => boolean;
  /** The only one that the search has found. */
  onlyId: string | undefined;
}) {
  const { query, onQuery, isFoundBy, onlyId } = board;
  const [chosenId, choose] = useState<string | null>(null);
  const chosen = goodsById(board.all, chosenId);
  const pressMain = useRef<() => void>(undefined);
  // It stays open when it leaves the list: whoever has paid for it still waits for the change.
  useEffect(() => {
    if (onlyId) choose((id) => (id && resolveOrderId(id) === onlyId ? id : onlyId));
  }, [onlyId]);
  const close = () => {
    choose(null);
    onQuery('');
  };
  const shownId = useRef(chosenId);
  shownId.current = chosenId;
  return {
    chosenId,
    chosen,
    choose,
    close,
    /** The answer may come when the next customer's order is open already. */
    goneOf: (id: string | null) => () => {
      if (shownId.current === id) close();
    },
    /** The blue button of its paper. */
    pressMain,
    search: {
      value: query,
      onChange: (text: string) => {
        onQuery(text);
        // It is the last customer's. What was just paid stays open: nobody has typed anything else.
        if (chosen && !isFoundBy(chosen, text)) choose(null);
      },
      onSubmit: () => {
        // What was opened from today's list beside a search isn't meant.
        if (chosen && isFoundBy(chosen, query)) pressMain.current?.();
      },
    },
  };
}
