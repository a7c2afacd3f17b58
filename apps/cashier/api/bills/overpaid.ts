import type { ClosedOrder } from '@meradin/wire/bills/orderPayments';
import { createChannel } from '../../platform/createChannel';

const news = createChannel<{ orderNumber: string; amount: number }>('overpaid bills');
/** Two tills were paid for the same: the guests get it back from the sale of that number. */
export const onOverpaid = news.subscribe;

export function tellOverpaid({ order_number: orderNumber, overpaid_minor: amount = 0 }: ClosedOrder): void {
  if (amount > 0) news.emit({ orderNumber, amount });
}
