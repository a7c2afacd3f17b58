import { isHiburanBusinessType } from '@meradin/domain/outlet/businessType';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { applyTypeSetup } from '../api/onboarding/typeSetup';
import { fetchRentalConfigFull } from '../api/rental/rentalConfig';
import { followHall } from '../rental/setup/setupStore';

export const rentsNothing = async (): Promise<boolean> =>
  (await fetchRentalConfigFull()).categories.length === 0;

/** Another type of the same kind. A hall that rents nothing yet begins anew with what it is now. */
export async function chooseType(outlet: Outlet, business_type: string): Promise<void> {
  await applyTypeSetup(outlet.id, { business_type });
  if (isHiburanBusinessType(business_type) && (await rentsNothing())) {
    await followHall({ ...outlet, business_type });
  }
}
