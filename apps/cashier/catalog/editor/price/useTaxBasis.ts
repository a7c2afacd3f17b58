/*
 * Gathers the open draft, its vertical, the till's outlet and the business default into the basis
 * that net prices are reckoned with.
 */
import type { TaxBasis } from '@meradin/domain/catalog/margin';
import { useTillOutlet } from '../../../api/outlet/useTillOutlet';
import { useTillTenant } from '../../../api/outlet/useTillTenant';
import { editorVertical } from '../editorStore';
import { useDraft } from '../useDraft';
import { taxBasisOf } from './taxBasis';

/** How the open item is taxed at this outlet. */
export function useTaxBasis(): TaxBasis {
  const tenant = useTillTenant();
  // Until a tenant says otherwise, prices hold their taxes.
  const byDefault = tenant?.item_tax_inclusive_default ?? true;
  return taxBasisOf(useDraft(), editorVertical(), useTillOutlet(), byDefault);
}
