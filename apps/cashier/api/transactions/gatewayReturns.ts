/*
 * Fetches one outlet's unrecorded gateway returns; it keeps no copy, so a failed request reaches
 * the caller.
 */
import type { GatewayReturns } from '@meradin/wire/payment/gatewayReturns';
import { apiFetch } from '../http/client';

export type { GatewayReturn } from '@meradin/wire/payment/gatewayReturns';

export const listGatewayReturns = (outletId: string): Promise<GatewayReturns> =>
  apiFetch(`/v1/payments/returns-unrecorded?${new URLSearchParams({ outlet_id: outletId })}`);
