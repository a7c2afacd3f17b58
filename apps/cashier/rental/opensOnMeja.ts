import { isHiburanBusinessType } from '@meradin/domain/outlet/businessType';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { peekCachedRentalConfig } from '../api/rental/rentalConfig';
import { rentsAt } from './alarm/bell';

/** Where guests come to play, whoever takes up a phone looks first at who plays where. */
export const opensOnMeja = (outlet: Pick<Outlet, 'id' | 'business_type'> | null | undefined): boolean =>
  isHiburanBusinessType(outlet?.business_type) && rentsAt(peekCachedRentalConfig(), outlet?.id);
