import { expect, test } from 'vitest';
import { creditOf, type KnownBy } from './samePerson.ts';

const person = (contact_name: string, more: Partial<KnownBy> = {}): KnownBy => ({
  customer_id: null,
  contact_phone_e164: null,
  contact_name,
  ...more,
});
const phone = (contact_phone_e164: string) => ({ contact_phone_e164 });
const budi = person('Budi  Santoso');
const joko = person('Joko', phone('+6281200000001'));
const rina = person('Bu Rina', { customer_id: 'rina', ...phone('+6281200000002') });
const ani = person('Ani', phone('+6281200000003'));
const otherAni = person('Ani', phone('+6281200000004'));
const credits = [budi, joko, rina, ani, otherAni];

test.each([
  ['a name without a number', person(' budi santoso'), budi],
  ['that name with a number', person('Budi Santoso', phone('+6281299999999')), budi],
  ['a name that stands there with a number', person('joko'), joko],
  ['nobody by a name with another number', person('Joko', phone('+6281299999999')), undefined],
  ['nobody by a name of another member', person('Joko', { customer_id: 'joko-2' }), undefined],
  ['the number, whatever the name', person('Mas J', phone('+6281200000001')), joko],
  ['the number before the name', person('Ani', phone('+6281200000004')), otherAni],
  ['the member, whatever the name and number', person('Rina', { customer_id: 'rina' }), rina],
  ['nobody by half a name', person('Budi'), undefined],
  ['nobody by an empty form', person(''), undefined],
])('a deposit that was put by is found by %s', (_, typed, found) => {
  expect(creditOf(typed, credits)).toBe(found);
});
