import type { ClosedOrder } from '@meradin/wire/bills/orderPayments';
import type { QrisToReturn } from '@meradin/wire/payment/qrisToReturn';
import { createChannel } from '../../platform/createChannel';
import { apiFetch } from '../http/client';

export type { QrisToReturn } from '@meradin/wire/payment/qrisToReturn';

export const listQrisToReturn = async (outletId: string): Promise<readonly QrisToReturn[]> =>
  (
    await apiFetch<{ rows: QrisToReturn[] }>(
      `/v1/payments/qris-to-return?${new URLSearchParams({ outlet_id: outletId })}`,
    )
  ).rows;

type Closed = Pick<ClosedOrder, 'order_number' | 'qris_to_return_minor'>;

const news = createChannel<{ orderNumber: string; amount: number }>('qris to return');
export const onQrisToReturn = news.subscribe;

/** The guest of a bill that was just closed has paid a code as well, and may still be there. */
export function tellQrisToReturn({
  order_number: orderNumber,
  qris_to_return_minor: amount = 0,
}: Closed): void {
  if (amount > 0) news.emit({ orderNumber, amount });
}
