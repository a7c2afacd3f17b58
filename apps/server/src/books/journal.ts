import type { Db } from '../core/store/store.ts';
import type { SalesSpan } from '../reports/soldWithin.ts';
import type { Purpose, Wanted } from './accounts.ts';
import { CLEARED_WITH, cleared } from './clearings.ts';
import type { Happened } from './happened.ts';
import { MONEY_SIDES, POSTINGS, type Posting, placeOf, type Way } from './postings.ts';
import { sources } from './sources.ts';

/**
 * All that happened within the span, worked out of the records of the business themselves. Whoever asks for one account
 * only gets all of its postings, and perhaps others: after some years, reading everything takes seconds.
 */
export function postings(db: Db, span: SalesSpan, about?: Purpose): Posting[] {
  const wanted: Wanted = about && new Set([about, ...(CLEARED_WITH[about] ?? [])]);
  const found = recorded(db, span, wanted);
  return [...found, ...cleared(db, span, { found, wanted, read: recorded })];
}

const recorded = (db: Db, span: SalesSpan, wanted: Wanted): Posting[] =>
  sources.flatMap(({ type, events, read }) =>
    !wanted || events.some((group) => touches(group, wanted))
      ? read(db, span, wanted).flatMap((happened) => posted(type, happened))
      : [],
  );

const WAYS = Object.entries<Way>(POSTINGS);

const touches = (group: string, wanted: ReadonlySet<Purpose>): boolean =>
  WAYS.some(
    ([event, way]) =>
      event.startsWith(`${group}.`) &&
      way.some((side) =>
        side === 'money' ? MONEY_SIDES.some((place) => wanted.has(place)) : wanted.has(side),
      ),
  );

function posted(source: string, { event, amount, money = '', ...about }: Happened): Posting[] {
  const [debit, credit] = POSTINGS[event].map((side) => accountOf(side, money, about.isUncounted)) as [
    Purpose,
    Purpose,
  ];
  if (amount === 0 || debit === credit) return [];
  const { day, outlet_id, description, type = source, payment } = about;
  return [
    {
      day,
      outlet_id,
      event,
      payment,
      source: type,
      description: description ?? '',
      amount: Math.abs(amount),
      // What is undone goes the same way back.
      ...(amount > 0 ? { debit, credit } : { debit: credit, credit: debit }),
    },
  ];
}

/** Whatever nobody counts isn't stock: it came out of the shopping. */
function accountOf(side: Way[number], money: string, isUncounted = false): Purpose {
  if (side === 'money') return placeOf(money);
  return side === 'stock' && isUncounted ? 'purchases' : side;
}
