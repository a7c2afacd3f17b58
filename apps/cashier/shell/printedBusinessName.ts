import { shopName } from '@meradin/domain/contact/shopName';
import { getActiveTenant } from '../api/storage/activeTenant';
import { lastKnownTenantName } from '../api/storage/tenantNames';

/** What people call the place, on paper as on the screen; an outlet is often named after its street. */
export const printedBusinessName = (outletName: string): string =>
  lastKnownTenantName(getActiveTenant()) || outletName;

/** As messages to customers name the place. */
export const writtenShopName = (outletName: string): string =>
  shopName(printedBusinessName(outletName), outletName);
