/*
 * Pins down which keys outboxForView blanks and which it leaves, one example or more for each kind
 * of rule.
 */
import { expect, test } from 'vitest';
import { outboxForView, REDACTED } from './outboxForView';

/**
 * The false asks for redaction whatever the build, so the result doesn't hang on where the tests
 * run.
 */
const seen = (payload: object) => outboxForView(payload as never, false);

test('nothing that names a customer or opens a door is shown', () => {
  const hidden = {
    customer_phone: '+62812',
    customerName: 'Ayu',
    alamat: 'Jl. Melati',
    new_pin: '1234',
    token_id: 'abc',
    ref_label: 'Ayu',
    code: 'HEMAT50',
    reason: 'Ayu minta batal',
    birthplace: 'Solo',
  };
  expect(seen(hidden)).toEqual(Object.fromEntries(Object.keys(hidden).map((key) => [key, REDACTED])));
  // Below a hidden key even numbers and booleans go, while null stays null.
  expect(seen({ delivery_address: { street: 'Melati', number: 4, isHome: true, floor: null } })).toEqual({
    delivery_address: { street: REDACTED, number: REDACTED, isHome: REDACTED, floor: null },
  });
});

test('what helps to find a fault stays', () => {
  const shown = {
    item_name: 'Latte',
    outlet_name: 'Tebet',
    customer_id: 'c1',
    outlet_ids: ['o1'],
    table: '4',
    hasPin: true,
    pin: null,
    body: { lines: [{ qty: 2, item_name: 'Latte' }] },
  };
  expect(seen(shown)).toEqual(shown);
});
