import type { ZHistoryRow } from '@meradin/wire/shift/shiftHistory';
import { outletUtcOffsetMin } from '../../api/outlet/outlets';
import { fmtWall } from '../../kit/format/clock';

/** As the clock on the wall showed it: owners read this from anywhere. */
export const shiftClock = ({ outlet_id }: ZHistoryRow, at: string, locale: string): string =>
  fmtWall(Date.parse(at), outletUtcOffsetMin(outlet_id), locale);
