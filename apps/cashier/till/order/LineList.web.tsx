import { type CSSProperties, memo, useLayoutEffect, useRef } from 'react';
import { useLastAdded } from '../../cart/lastAdded';
import type { CartLine } from '../../order/cartLine';
import { useArrowKeys } from '../../platform/arrowKeys';
import { LineItemRow } from './LineItemRow';
import type { LineListProps } from './lineListProps';

/**
 * Brings the line into sight that a tap on the menu went to. The browser itself leaves out what is far from the
 * window, so that a new line is there with the first picture after the tap, and no other is drawn for it.
 */
export function LineList({ lines, empty }: LineListProps) {
  const list = useRef<HTMLDivElement>(null);
  useArrowKeys(list);
  const { lineId, count } = useLastAdded();
  // biome-ignore lint/correctness/useExhaustiveDependencies: only a tap moves the list, not another change of it.
  useLayoutEffect(() => {
    const at = lines.findIndex(({ id }) => id === lineId);
    const line = list.current?.children[Math.floor(at / TOGETHER)]?.children[at % TOGETHER];
    if (list.current && line) show(list.current, line as HTMLElement);
  }, [count]);
  return (
    <div ref={list} style={LIST}>
      {lines.length === 0
        ? empty
        : partsOf(lines).map((part, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a part is a place, whatever lines it holds
            <div key={index} style={lookOf(part.length)}>
              {part.map((line, at) => (
                <Place key={line.id} line={line} first={index + at === 0} />
              ))}
            </div>
          ))}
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
  const { top, height } = line.getBoundingClientRect();
  const above = top - list.getBoundingClientRect().top;
  const room = list.clientHeight - height;
  if (above < 0 || above > room) list.scrollTop += above - room / 2;
}

/** On a layer of its own, so that a line that comes or scrolls leaves the rest of the screen as it was painted. */
const LIST: CSSProperties = {
  position: 'relative',
  flex: 1,
  minHeight: 0,
  overflow: 'hidden auto',
  willChange: 'transform',
};
const PLACE: CSSProperties = { padding: '0 16px' };

/** As many come and go at once. With each by itself, every line that scrolls in would cost a further picture. */
const TOGETHER = 8;

const partsOf = (lines: readonly CartLine[]) =>
  Array.from({ length: Math.ceil(lines.length / TOGETHER) }, (_, part) =>
    lines.slice(part * TOGETHER, (part + 1) * TOGETHER),
  );

const lookOf = (count: number): CSSProperties => ({
  contentVisibility: 'auto',
  // Of lines whose name and options don't take a second row, until they have been seen.
  containIntrinsicHeight: `auto ${count * 56}px`,
});
