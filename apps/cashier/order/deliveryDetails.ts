/*
 * Holds a delivery's details as typed text and turns them into form errors, a fee, the fields of a
 * bill and those of a receipt. The text is trimmed when it is checked or sent on, while the typed
 * details stay untouched. For an order that is no delivery, the fee is 0 and the bill and receipt
 * fields are empty objects, so callers can spread them without a check.
 */
import type { Delivery } from '@meradin/wire/bills/bills';
import { toE164 } from '../session/signin/loginIdentifier';

/** Where an order is brought to, as typed. */
export interface DeliveryDetails {
  recipient: string;
  phone: string;
  address: string;
  /** Rupiah as digits. */
  fee: string;
}

export const EMPTY_DELIVERY: DeliveryDetails = { recipient: '', phone: '', address: '', fee: '' };

export interface DeliveryErrors {
  recipient?: 'required';
  phone?: 'required' | 'invalid';
  address?: 'required';
}

export function deliveryDetailsErrors(
  { recipient, phone, address }: DeliveryDetails,
  { addressRequired = true } = {},
): DeliveryErrors {
  const number = phone.trim();
  // A spread false adds no key, so a valid form gives an empty object. A blank phone is reported
  // as required and isn't checked for its shape.
  return {
    ...(!recipient.trim() && { recipient: 'required' }),
    ...(!number ? { phone: 'required' } : !deliveryPhoneLooksValid(number) && { phone: 'invalid' }),
    ...(addressRequired && !address.trim() && { address: 'required' }),
  };
}

function deliveryPhoneLooksValid(typed: string): boolean {
  const number = typed.replace(/[\s.()-]/g, '');
  if (!/^\+?\d+$/.test(number)) return false;
  const international = toE164(number);
  // The first pattern limits a number to 8 to 15 digits in all. The second lets other country
  // codes through and asks for 8 to 12 digits after +62.
  return /^\+[1-9]\d{7,14}$/.test(international) && /^\+(?!62)|^\+62\d{8,12}$/.test(international);
}

/** Only a delivery is charged for; what was typed stays while the cashier tries another way to serve. */
export const deliveryFeeMinor = ({ fee }: DeliveryDetails, isDelivery: boolean): number =>
  isDelivery ? Math.max(0, Number.parseInt(fee, 10) || 0) : 0;

export function deliveryPayloadFields(details: DeliveryDetails, isDelivery: boolean): Delivery {
  if (!isDelivery) return {};
  const [recipient, phone, address] = [details.recipient, details.phone, details.address].map((text) =>
    text.trim(),
  );
  const fee = deliveryFeeMinor(details, isDelivery);
  // Blank texts and a fee of 0 are left out; storedDelivery reads them back as empty strings.
  return {
    ...(recipient && { delivery_recipient: recipient }),
    ...(phone && { delivery_phone: phone }),
    ...(address && { delivery_address: address }),
    ...(fee && { delivery_fee_minor: fee }),
  };
}

/** Whoever brings it reads it off the receipt. */
export function receiptDeliveryFields({ recipient, phone, address }: DeliveryDetails, isDelivery: boolean) {
  const delivery = { recipient: recipient.trim(), phone: phone.trim(), address: address.trim() };
  return isDelivery && Object.values(delivery).some(Boolean) ? { delivery } : {};
}

/** What an open bill knows about it. */
export const storedDelivery = (bill: Delivery): DeliveryDetails => ({
  recipient: bill.delivery_recipient ?? '',
  phone: bill.delivery_phone ?? '',
  address: bill.delivery_address ?? '',
  fee: bill.delivery_fee_minor ? `${bill.delivery_fee_minor}` : '',
});
