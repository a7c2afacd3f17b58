import { activeHiburanConfig } from '@meradin/domain/bill/ticketHiburan';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useCatalog } from '../../../catalog/useCatalog';

/** By how much an outlet taxes entertainment. The rate of a category that was removed taxes nothing. */
export function useRatesInUse(outlet: Outlet): number[] {
  const { categoriesById, status } = useCatalog();
  const rates = Object.entries(activeHiburanConfig(outlet)?.rates ?? {});
  return rates.filter(([id]) => status !== 'ok' || categoriesById.has(id)).map(([, bp]) => bp);
}
