import type { ActiveTab } from '../api/bills/tabsView';
import type { CartLine } from '../order/cartLine';

/** Played time on an open bill: it can't be given away with the shift. */
export interface RentedTime {
  /** Who still plays, by the names and clocks of their units; empty once all have stopped. */
  units: string;
  /** What has to be added to the bill for them. */
  lines: readonly CartLine[];
}

const NOTHING: readonly CartLine[] = [];

let read: (bill: ActiveTab) => RentedTime | null = () => null;

/** Rentals know who plays, and know of bills; the other way round nobody may ask. */
export const readRentedTimeWith = (reader: typeof read): void => {
  read = reader;
};
export const rentedTimeOf = (bill: ActiveTab): RentedTime | null => read(bill);
export const playedOn = (bill: ActiveTab): readonly CartLine[] => read(bill)?.lines ?? NOTHING;

/** Beside the name of a table only the clock is news: "1:12" for "Meja 1 1:12". */
export const unitsBeside = (units: string, tableCode: string | null | undefined): string =>
  tableCode && units.startsWith(`${tableCode} `) && !units.includes(', ')
    ? units.slice(tableCode.length + 1)
    : units;
