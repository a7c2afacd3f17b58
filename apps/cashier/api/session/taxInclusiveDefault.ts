import { getTillTenant } from '../outlet/useTillTenant';

/** Whether prices of this business hold their taxes, where nothing else is said. */
export const taxInclusiveDefault = (): boolean => getTillTenant()?.item_tax_inclusive_default ?? true;
