import { createChannel } from '../../platform/createChannel';

const dropped = createChannel<void>('customer link');

/** The server knows no such customer, so the sale or bill stands without one. */
export const onCustomerLinkDropped = dropped.subscribe;

export function noteCustomerLinkDropped(answer: unknown): void {
  if ((answer as { customer_link_dropped?: unknown } | null)?.customer_link_dropped === true) dropped.emit();
}
