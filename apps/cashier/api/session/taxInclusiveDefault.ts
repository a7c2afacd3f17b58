import { getPairing } from '../device/pairing';
import { getCachedMeAccess, pairedTenantOf } from './me';

/** Whether prices of this business hold their taxes, where nothing else is said. */
export const taxInclusiveDefault = (): boolean =>
  pairedTenantOf(getCachedMeAccess(), getPairing()?.tenantId)?.item_tax_inclusive_default ?? true;
