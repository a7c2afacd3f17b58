import { isShopVertical } from '@meradin/domain/outlet/vertical';
import { useOutlets } from '../api/outlet/useTillOutlet';

const OF_RESTAURANTS: readonly string[] = ['waiter', 'kitchen'];

/** Without waiters and cooks where no outlet has any, unless somebody is one already. */
export function useFittingRoles<Role extends string>(roles: readonly Role[], own?: string): Role[] {
  const outlets = useOutlets();
  const isShop = outlets.length > 0 && outlets.every(({ vertical }) => isShopVertical(vertical));
  return roles.filter((role) => !isShop || role === own || !OF_RESTAURANTS.includes(role));
}
