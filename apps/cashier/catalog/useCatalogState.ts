import { type FetchRecord, failedFetch, LOADING_FETCH, type LoadState, okFetch } from '../kit/load/loadState';
import { useLoadView } from '../kit/load/useLoadView';
import { useStore } from '../platform/createStore';
import { catalogLoad } from './catalogStore';
import type { CatalogLoad } from './stableProjection';

const OK = okFetch(0);

function fetchOf(load: CatalogLoad): FetchRecord {
  if (load.status === 'loading') return LOADING_FETCH;
  return load.status === 'failed' ? failedFetch(load.error) : OK;
}

/** Whether an empty list means an empty menu, or one that is still on its way. */
export function useCatalogState(): LoadState {
  const load = useStore(catalogLoad);
  return useLoadView(fetchOf(load), load.status === 'ok', true);
}
