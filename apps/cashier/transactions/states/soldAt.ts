import type { Outlet } from '@meradin/wire/outlet/outlets';
import { peekCachedOutlets } from '../../api/outlet/outlets';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import type { RecentOrder } from '../../api/transactions/recentOrders';

/** The outlet that sold it: guests bring a receipt to whichever is near. */
export const soldAt = ({ outlet_id }: Pick<RecentOrder, 'outlet_id'>): Outlet | undefined =>
  (outlet_id && peekCachedOutlets()?.find(({ id }) => id === outlet_id)) || getTillOutlet();

/** Its name, where it isn't the outlet of this till. */
export const soldElsewhere = (order: Pick<RecentOrder, 'outlet_id'>): string | undefined => {
  const outlet = soldAt(order);
  return outlet === getTillOutlet() ? undefined : outlet?.name;
};
