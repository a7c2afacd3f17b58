import type { Db } from '../core/store/store.ts';
import { PLACES, placesOf, type SalesSpan, type selectSold } from '../reports/soldWithin.ts';
import { expenseCategories } from '../shift/expenseCategories.ts';
import type { Wanted } from './accounts.ts';
import type { BooksEvent } from './postings.ts';
import { IS_COUNTED, WAS_BOOKED } from './wasBooked.ts';

/** Something that happened, by its name in `POSTINGS`. What is below zero is undone, and goes back where it came from. */
export interface Happened {
  day: string;
  outlet_id: string;
  event: BooksEvent;
  amount: number;
  /** How money came in or left, where the event is about money. */
  money?: string | undefined;
  /** Goods of a shelf that nobody counts. */
  isUncounted?: boolean;
  /** Where it isn't that of its source. */
  type?: string;
  /** What a person noted of it. */
  description?: string | null | undefined;
  /** The same for what was paid and for whatever comes back of it. */
  payment?: string | undefined;
}

export interface Source {
  /** As the ledger names it. */
  type: string;
  /** The groups of events that it knows of. */
  events: readonly string[];
  read: (db: Db, span: SalesSpan, wanted: Wanted) => Happened[];
}

interface Row {
  day: string;
  outlet_id: string;
  description?: string | null;
  money?: string;
  event?: BooksEvent;
  payment?: string;
  [amount: string]: unknown;
}

/**
 * Rows of a SELECT after the outlets of the span. A row names its event and its `amount`; with a group, each other
 * column is the amount of an event of that name.
 */
export const rows =
  (query: string, group?: string, select: typeof selectPlaces | typeof selectSold = selectPlaces) =>
  (db: Db, span: SalesSpan): Happened[] =>
    select<Row>(db, span, query).flatMap(
      ({ day, outlet_id, description, money, event, payment, ...amounts }) =>
        Object.entries(amounts).map(([name, amount]) => ({
          day,
          outlet_id,
          description,
          money,
          payment,
          event: event ?? (`${group}.${name}` as BooksEvent),
          amount: Math.round(Number(amount)),
        })),
    );

export const selectPlaces = <Found>(db: Db, span: SalesSpan, query: string): Found[] =>
  db.select<Found>(`WITH ${PLACES} ${query}`, { places: placesOf(span) });

export const CATEGORY = `CASE category_id ${expenseCategories.map(({ id, key }) => `WHEN '${id}' THEN '${key}'`).join(' ')} ELSE 'lainnya' END`;

/** Whoever writes a payment down twice may take back either: both are one. */
export const PAYMENT = 'JSON_ARRAY(outlet_id, DATE(at), amount, description)';

/** Something that was spent, and perhaps turned out to be wrong after it had been reported or counted. */
export const spending = (spent: string): string => `
  SELECT DATE(at, places.day) AS day, outlet_id, description, event, money, ${PAYMENT} AS payment, amount
  FROM places CROSS JOIN (${spent}) ON outlet_id = places.id AND at >= places.from_at AND at < places.to_at
  WHERE ${WAS_BOOKED}
  UNION ALL
  SELECT DATE(voided_at, places.day), outlet_id, description, event, IIF(${IS_COUNTED}, 'counted', money), ${PAYMENT}, -amount
  FROM places CROSS JOIN (${spent}) ON outlet_id = places.id AND voided_at >= places.from_at AND voided_at < places.to_at
  WHERE ${WAS_BOOKED}`;
