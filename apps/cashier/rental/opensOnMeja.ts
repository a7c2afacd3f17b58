import { isHiburanBusinessType } from '@meradin/domain/outlet/businessType';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { peekCachedRentalConfig } from '../api/rental/rentalConfig';
import { rentsAt } from './alarm/bell';

/**
 * Where guests come to play, whoever takes up a phone looks first at who plays where; and on any device where there is
 * nothing else to sell.
 */
export function opensOnMeja(
  outlet: Pick<Outlet, 'id' | 'business_type'> | null | undefined,
  { isPhone, hasMenu }: { isPhone: boolean; hasMenu: boolean },
): boolean {
  if (hasMenu && !(isPhone && isHiburanBusinessType(outlet?.business_type))) return false;
  const config = peekCachedRentalConfig();
  // A new device hasn't heard yet what is rented there; hardly any such place rents nothing.
  return config ? rentsAt(config, outlet?.id) : isHiburanBusinessType(outlet?.business_type);
}
