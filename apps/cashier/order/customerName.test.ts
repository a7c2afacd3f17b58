/*
 * Checks which typed searches pass as a guest's name and whose name an order carries.
 */
import { expect, test } from 'vitest';
import { customerNamePatch, effectiveCustomerName, nameCandidateFromQuery } from './customerName';

// Four digits make a phone number: 0812 is refused, while +62 1 has three and passes. The cut at
// 80 can leave a space at the end, which goes too.
test.each([
  [' Budi ', 'Budi'],
  ['0812', null],
  ['+62 (812) 345-678', null],
  ['+62 1', '+62 1'],
  ['Meja 1234', 'Meja 1234'],
  ['  ', null],
  ['😀'.repeat(81), '😀'.repeat(80)],
  [`${'a'.repeat(79)} b`, 'a'.repeat(79)],
])('a search for %j finds nobody, and the guest is called %j', (query, name) => {
  expect(nameCandidateFromQuery(query)).toBe(name);
});

test('a member goes by their own name, and a typed one stands in where they have none', () => {
  expect(effectiveCustomerName({ name: 'Sari' }, 'Budi')).toBe('Sari');
  expect(effectiveCustomerName({ name: ' ' }, 'Budi')).toBe('Budi');
  // Once a member is chosen, the typed name is dropped even if theirs is blank.
  expect(customerNamePatch({ id: 'c', name: ' ' }, 'Budi')).toEqual({
    customer_id: 'c',
    customer_name: null,
  });
});
