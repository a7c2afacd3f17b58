import type { QrisToReturn } from '@meradin/wire/payment/qrisToReturn';
import { apiFetch } from '../http/client';

export type { QrisToReturn } from '@meradin/wire/payment/qrisToReturn';

export const listQrisToReturn = async (outletId: string): Promise<readonly QrisToReturn[]> =>
  (
    await apiFetch<{ rows: QrisToReturn[] }>(
      `/v1/payments/qris-to-return?${new URLSearchParams({ outlet_id: outletId })}`,
    )
  ).rows;
