/*
 * Joins the time and the name noted on a table into one line and leaves out what is empty, so a
 * name of mere blanks gives the time alone.
 */
import type { FloorTable } from '@meradin/wire/tables/tables';
import { outletUtcOffsetMin } from '../../api/outlet/outlets';
import { bookingTimeLabel } from './bookingTimeLabel';

type Noted = Pick<FloorTable, 'outlet_id' | 'reserved_at' | 'reserved_for_name'>;

/**
 * A missing time becomes an empty string, which doesn't parse as a date, so the label is empty
 * too.
 */
export const reservedTime = ({ outlet_id, reserved_at }: Noted, now: number, locale: string): string =>
  bookingTimeLabel(reserved_at ?? '', now, locale, outletUtcOffsetMin(outlet_id));

/** For whom a table is kept, and when they come. */
export const bookingNote = (table: Noted, now: number, locale: string): string =>
  [reservedTime(table, now, locale), table.reserved_for_name?.trim()].filter(Boolean).join(' · ');
