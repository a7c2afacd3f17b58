import type { Db } from '../core/store/store.ts';
import type { SalesSpan } from './soldWithin.ts';

/** For what several parts of a report ask for. Each request makes a span of its own, so that nothing grows old. */
export function oncePerSpan<Found>(work: (db: Db, span: SalesSpan) => Found): typeof work {
  const known = new WeakMap<SalesSpan, Found>();
  return (db, span) => {
    if (!known.has(span)) known.set(span, work(db, span));
    return known.get(span)!;
  };
}
