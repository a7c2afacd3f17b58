import { useLacksOutlet } from '../api/outlet/useTillOutlet';
import { useIsCatalogRead } from '../catalog/useCatalog';

/** No sum before it is known what each line costs and how it is taxed. */
export function useKnowsPrices(): boolean {
  const lacksOutlet = useLacksOutlet();
  return useIsCatalogRead() && !lacksOutlet;
}
