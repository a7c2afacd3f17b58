/*
 * Checks the delivery form's helpers: which phone numbers pass, which blank fields are reported,
 * what fee is charged, and that the payload for a bill can be read back into the form. The cases
 * vary one filled-in sample, so just the field under test differs.
 */
import { expect, test } from 'vitest';
import {
  deliveryDetailsErrors,
  deliveryFeeMinor,
  deliveryPayloadFields,
  EMPTY_DELIVERY,
  storedDelivery,
} from './deliveryDetails';

const toSari = { recipient: 'Ibu Sari', phone: '0812-3456-7890', address: 'Jl. Melati 4', fee: '10000' };

// After 62 or a leading 0, 8 to 12 digits may follow: 0812 3456 78901 has 12 and passes, 62
// 8123456789012 has 13 and fails.
test.each([
  ['0812 3456 78901', undefined],
  ['0123456', 'invalid'],
  ['62 8123456789012', 'invalid'],
  ['+1 (202) 555-01', undefined],
  ['+1 234', 'invalid'],
  ['0812 3456 WA', 'invalid'],
  ['  ', 'required'],
])('the phone number %j is %s', (phone, error) => {
  expect(deliveryDetailsErrors({ ...toSari, phone }).phone).toBe(error);
});

test('nothing but the address may be missing, and only where that is said', () => {
  expect(deliveryDetailsErrors(EMPTY_DELIVERY, { addressRequired: false })).toEqual({
    recipient: 'required',
    phone: 'required',
  });
});

test.each([
  ['15000', true, 15_000],
  ['15000', false, 0],
  ['-5', true, 0],
  ['gratis', true, 0],
  ['', true, 0],
])('a fee of %j comes to an amount for a delivery alone', (fee, isDelivery, amount) => {
  expect(deliveryFeeMinor({ ...toSari, fee }, isDelivery)).toBe(amount);
});

test('an open bill gives back what it was told', () => {
  const told = deliveryPayloadFields({ ...toSari, recipient: ' Ibu Sari ' }, true);
  expect(storedDelivery(told)).toEqual(toSari);
  expect(deliveryPayloadFields(toSari, false)).toEqual({});
});
