import type { NeededQuery, WhoCountsOnIt } from '@meradin/wire/outlet/openInModule';
import { apiFetch } from '../http/client';

/** Which customers count on something that is about to be taken away. */
export const fetchWhoCountsOnIt = (outletId: string, { needed, key }: NeededQuery): Promise<WhoCountsOnIt> =>
  apiFetch(
    `/v1/outlets/${encodeURIComponent(outletId)}/counts-on?needed=${needed}&key=${encodeURIComponent(key)}`,
  );
