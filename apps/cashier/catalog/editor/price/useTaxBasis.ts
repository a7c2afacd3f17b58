import type { TaxBasis } from '@meradin/domain/catalog/margin';
import { useTillOutlet, useTillPairing } from '../../../api/outlet/useTillOutlet';
import { pairedTenantOf, useMeAccess } from '../../../api/session/me';
import { editorVertical } from '../editorStore';
import { useDraft } from '../useDraft';
import { taxBasisOf } from './taxBasis';

/** How the open item is taxed at this outlet. */
export function useTaxBasis(): TaxBasis {
  const tenant = pairedTenantOf(useMeAccess(), useTillPairing()?.tenantId);
  const byDefault = tenant?.item_tax_inclusive_default ?? true;
  return taxBasisOf(useDraft(), editorVertical(), useTillOutlet(), byDefault);
}
