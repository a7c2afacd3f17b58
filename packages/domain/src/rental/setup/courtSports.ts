import { lookUp } from '../../money/lookUp.ts';
import type { RentalPriceWindow } from '../types.ts';
import { weekWindows } from './templateWindow.ts';

/** What an hour on a court usually costs: by day, in the evening, at weekends. */
const COURT_PRICES = {
  badminton: [40_000, 60_000, 65_000],
  futsal: [100_000, 175_000, 200_000],
  mini_soccer: [500_000, 800_000, 900_000],
  padel: [200_000, 300_000, 350_000],
  tennis: [80_000, 120_000, 150_000],
  basketball: [150_000, 250_000, 300_000],
  volleyball: [75_000, 125_000, 150_000],
  table_tennis: [20_000, 30_000, 35_000],
} satisfies Record<string, [day: number, evening: number, weekend: number]>;

/** In the order in which they are offered. */
export const RENTAL_COURT_SPORTS: readonly string[] = Object.keys(COURT_PRICES);

/** The price windows that a court of a sport starts with; none for an unknown sport. */
export function rentalCourtWindows(sport: string): RentalPriceWindow[] {
  const prices = lookUp(COURT_PRICES, sport);
  return prices ? weekWindows(...prices) : [];
}
