import { useMemo } from 'react';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { type FetchRecord, type LoadState, loadState } from './loadState';

/** `hasData`: something can be shown, saved or fresh. `isEmpty`: it holds no rows. */
export function useLoadView(fetched: FetchRecord, hasData: boolean, isEmpty: boolean): LoadState {
  const online = useOnlineStatus() === 'online';
  const { status, http: httpStatus, code: errorCode } = fetched;
  return useMemo(
    () => loadState({ status, httpStatus, errorCode, hasData, isEmpty, online }),
    [status, httpStatus, errorCode, hasData, isEmpty, online],
  );
}
