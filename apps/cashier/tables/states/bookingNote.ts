import type { FloorTable } from '@meradin/wire/tables/tables';
import { bookingTimeLabel } from './bookingTimeLabel';

/** For when and for whom a table is kept: "19.30 · Ibu Rina". */
export const bookingNote = (
  { reserved_at, reserved_for_name }: Pick<FloorTable, 'reserved_at' | 'reserved_for_name'>,
  now: number,
  locale: string,
): string =>
  [bookingTimeLabel(reserved_at ?? '', now, locale), reserved_for_name?.trim()].filter(Boolean).join(' · ');
