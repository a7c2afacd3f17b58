import { getActivePrinter, useStationPairings } from './registry';

/** Many sell with nothing but a phone. */
export function useHasPrinter(): boolean {
  useStationPairings();
  return getActivePrinter() !== null;
}
