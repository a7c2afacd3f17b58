import type { ClosedOrder } from '@meradin/wire/bills/orderPayments';
import type { QrisToReturn } from '@meradin/wire/payment/qrisToReturn';
import { createChannel } from '../../platform/createChannel';
import { apiFetch, apiSend } from '../http/client';

export type { QrisToReturn } from '@meradin/wire/payment/qrisToReturn';

export const listQrisToReturn = async (outletId: string): Promise<readonly QrisToReturn[]> =>
  (
    await apiFetch<{ rows: QrisToReturn[] }>(
      `/v1/payments/qris-to-return?${new URLSearchParams({ outlet_id: outletId })}`,
    )
  ).rows;

/** Somebody has sent it back by hand; the list is told to every till. */
export const noteQrisGivenBack = ({ order_id, charged_at }: QrisToReturn, approval?: string): Promise<void> =>
  apiSend(
    'POST',
    `/v1/payments/qris-to-return/${encodeURIComponent(order_id)}/done`,
    { charged_at },
    { approval },
  );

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
