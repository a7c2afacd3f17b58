import type { LockSplit, SplitShares } from '@meradin/wire/bills/billSplits';
import { apiSend } from '../http/client';

const path = (orderId: string, step: string) => `/v1/orders/${encodeURIComponent(orderId)}/${step}`;

/** Fixes what each line of an open bill bears of its discount, so that guests can pay separately. */
export const lockSplit = (orderId: string, body: LockSplit): Promise<SplitShares> =>
  apiSend<SplitShares>('POST', path(orderId, 'split-lock'), body);

export const unlockSplit = (orderId: string): Promise<unknown> =>
  apiSend('POST', path(orderId, 'split-unlock'));
