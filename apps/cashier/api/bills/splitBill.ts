import type { LockSplit, SplitShares } from '@meradin/wire/bills/billSplits';
import { apiFetch } from '../http/client';
import { JSON_HEADERS } from '../http/request';

const path = (orderId: string, step: string) => `/v1/orders/${encodeURIComponent(orderId)}/${step}`;

/** Fixes what each line of an open bill bears of its discount, so that guests can pay separately. */
export const lockSplit = (orderId: string, body: LockSplit): Promise<SplitShares> =>
  apiFetch<SplitShares>(path(orderId, 'split-lock'), {
    method: 'POST',
    headers: JSON_HEADERS,
    body: JSON.stringify(body),
  });

export const unlockSplit = (orderId: string): Promise<unknown> =>
  apiFetch(path(orderId, 'split-unlock'), { method: 'POST' });
