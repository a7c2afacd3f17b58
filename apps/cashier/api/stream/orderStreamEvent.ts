import type { OrderEvent } from '@meradin/wire/bills/orderStream';

export interface OrderStreamEvent extends OrderEvent {
  /** Found by asking for changes, while the stream can't be had. */
  polled?: true;
  /** Found by asking for what happened while the stream was away. */
  catchup?: true;
}
