import { outletClock } from '@meradin/domain/schedule/businessDay';
import { useOutlets } from '../../api/outlet/useTillOutlet';
import { clockHm } from '../../kit/format/clock';

/** Writes times by the clock of an outlet, which may be another than that of this till. */
export const wallClock = (offsetMin: number, locale: string) => (at: string | null) => {
  if (!at) return '?';
  const wall = new Date(Date.parse(at) + offsetMin * 60_000);
  return clockHm(wall.getUTCHours(), wall.getUTCMinutes(), locale);
};

/** The clock of each outlet: somebody may work in two time zones. */
export function useOffsets(): (outletId: string) => number {
  const outlets = useOutlets();
  return (id) => outletClock(outlets.find((one) => one.id === id)).utcOffsetMin;
}
