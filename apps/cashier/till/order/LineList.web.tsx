import { type CSSProperties, memo, useLayoutEffect, useRef } from 'react';
import { useLastAdded } from '../../cart/lastAdded';
import type { CartLine } from '../../order/cartLine';
import { LineItemRow } from './LineItemRow';
import type { LineListProps } from './lineListProps';

/**
 * Brings the line into sight that a tap on the menu went to. The browser itself leaves out what is far from the
 * window, so that a new line is there with the first picture after the tap, and no other is drawn for it.
 */
export function LineList({ lines, empty }: LineListProps) {
  const list = useRef<HTMLDivElement>(null);
  const { lineId, count } = useLastAdded();
  // biome-ignore lint/correctness/useExhaustiveDependencies: only a tap moves the list, not another change of it.
  useLayoutEffect(() => {
    const at = lines.findIndex(({ id }) => id === lineId);
    if (list.current && at >= 0) show(list.current, list.current.children[at] as HTMLElement);
  }, [count]);
  return (
    <div ref={list} style={LIST}>
      {lines.length === 0
        ? empty
        : lines.map((line, at) => <Place key={line.id} line={line} first={at === 0} />)}
    </div>
  );
}

const Place = memo((props: { line: CartLine; first: boolean }) => (
  <div style={PLACE}>
    <LineItemRow {...props} />
  </div>
));

/** One that is in sight stays where it is. */
function show(list: HTMLElement, line: HTMLElement): void {
  const top = line.offsetTop - list.scrollTop;
  const room = list.clientHeight - line.offsetHeight;
  if (top < 0 || top > room) list.scrollTop = line.offsetTop - room / 2;
}

/** On a layer of its own, so that a line that comes or scrolls leaves the rest of the screen as it was painted. */
const LIST: CSSProperties = {
  position: 'relative',
  flex: 1,
  minHeight: 0,
  overflow: 'hidden auto',
  willChange: 'transform',
};
const PLACE: CSSProperties = {
  padding: '0 16px',
  contentVisibility: 'auto',
  // Of a line whose name and options don't take a second row, until it has been seen.
  containIntrinsicHeight: 'auto 56px',
};
