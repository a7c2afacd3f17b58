import { getCachedActiveTabs } from '../../api/bills/tabsCache';
import type { ActiveTab } from '../../api/bills/tabsView';
import { getPairing } from '../../api/device/pairing';
import { getRentalView } from '../session/rentalStore';
import { seatedBills } from '../session/seatedBills';
import { unitsOnBill } from './playing';

/** What others have ordered at the units that a bill pays for: they may be friends, and the bill doesn't say so. */
export function billsBeside(orderId: string | null): ActiveTab[] {
  const outletId = getPairing()?.outletId ?? '';
  const seated = seatedBills(getCachedActiveTabs(outletId) ?? [], getRentalView(outletId));
  return [...unitsOnBill(orderId)].flatMap((unit) => seated.get(unit) ?? []);
}
