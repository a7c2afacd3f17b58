import type { Outlet } from '@meradin/wire/outlet/outlets';
import { getOutlet } from './outlets';
import { getTillOutlet } from './useTillOutlet';

interface Sold {
  outlet_id?: string | undefined;
}

/** The outlet that sold it: guests bring a receipt, or money for a debt, to whichever is near. */
export const soldAt = ({ outlet_id }: Sold): Outlet | undefined =>
  (outlet_id && getOutlet(outlet_id)) || getTillOutlet();

/** Its name, where it isn't the outlet of this till. */
export const soldElsewhere = (sale: Sold): string | undefined => {
  const outlet = soldAt(sale);
  return outlet === getTillOutlet() ? undefined : outlet?.name;
};
