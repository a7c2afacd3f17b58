import { useLayoutEffect, useRef } from 'react';
import { rentalNow } from '../session/rentalStore';
import { followSeconds } from '../session/useRentalBoard';
import type { SecondsProps } from './secondsProps';

/** Written into the page directly: to draw forty clocks anew each second is too much for a slow tablet. */
export function Seconds({ outletId, read }: SecondsProps) {
  const span = useRef<HTMLSpanElement>(null);
  useLayoutEffect(() => {
    const text = document.createTextNode('');
    span.current?.replaceChildren(text);
    const write = () => {
      const next = read(rentalNow(outletId));
      if (text.data !== next) text.data = next;
    };
    write();
    return followSeconds(write);
  }, [outletId, read]);
  return <span ref={span} />;
}
