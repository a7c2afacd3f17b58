import { getActiveTenant } from '../api/storage/activeTenant';
import { lastKnownTenantName } from '../api/storage/tenantNames';

/** What people call the place; an outlet is often named after its street. */
export const businessNameOr = (outletName: string): string =>
  lastKnownTenantName(getActiveTenant()) || outletName;
