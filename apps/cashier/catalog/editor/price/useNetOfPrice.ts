import type { MoneyMinor } from '@meradin/domain/money/amounts';
import { useTillOutlet } from '../../../api/outlet/useTillOutlet';
import { useCatalog } from '../../useCatalog';
import { useDraft } from '../useDraft';
import { netOfPrice } from './netOfPrice';
import { useTaxBasis } from './useTaxBasis';

/** What the open item leaves of a price after taxes. */
export function useNetOfPrice(price: MoneyMinor): MoneyMinor | null {
  return netOfPrice(price, useDraft(), useTaxBasis(), useTillOutlet(), useCatalog());
}
