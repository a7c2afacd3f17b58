import { getPairing } from '../device/pairing';
import { getCachedMeAccess, type MeAccessTenant, pairedTenantOf, useMeAccess } from '../session/me';
import { useTillPairing } from './useTillOutlet';

/** The business that this device works for, with its settings; undefined until it is known. */
export const useTillTenant = (): MeAccessTenant | undefined =>
  pairedTenantOf(useMeAccess(), useTillPairing()?.tenantId);

export const getTillTenant = (): MeAccessTenant | undefined =>
  pairedTenantOf(getCachedMeAccess(), getPairing()?.tenantId);
