import type { Delivery } from '@meradin/wire/bills/bills';
import type { OrderRow } from './rows.ts';

/** A bill keeps the fee with the figures that a till declared last, since it is paid like everything else. */
export function deliveryOf(body: Delivery, declared: OrderRow['declared']) {
  const { delivery_fee_minor, delivery_recipient, delivery_phone, delivery_address } = body;
  const told = { recipient: delivery_recipient, phone: delivery_phone, address: delivery_address };
  return {
    delivery: Object.fromEntries(
      Object.entries(told).filter((field): field is [string, string] => !!field[1]),
    ),
    declared: { ...declared, delivery_fee_minor },
  };
}

export const deliveryView = ({ delivery = {}, declared = {} }: OrderRow): Delivery => ({
  delivery_recipient: delivery.recipient,
  delivery_phone: delivery.phone,
  delivery_address: delivery.address,
  delivery_fee_minor: declared.delivery_fee_minor,
});
