/*
 * Checks that several ways to type one Indonesian number give a short form that reads back as the
 * same E.164 number, the one a chat uses too.
 */
import { expect, test } from 'vitest';
import { localIDPhone } from './localIDPhone.ts';
import { normalizeIDPhone } from './normalizeIDPhone.ts';
import { waPhone } from './waMeLink.ts';

test.each([
  '+6281234567890',
  '+62 812-3456-7890',
  '+62 0812 3456 7890',
  '+62 (0)812 3456 7890',
  '+62-(0812) 3456 7890',
])('%s stays a number in Indonesia, in its short form and in a chat', (typed) => {
  // The short form may keep brackets and blanks from what was typed, so just its start is matched.
  expect(localIDPhone(typed)).toMatch(/^0\(?8/);
  expect([normalizeIDPhone(localIDPhone(typed)), waPhone(typed)]).toEqual([
    '+6281234567890',
    '+6281234567890',
  ]);
});

test('a number of another country keeps all of its digits', () => {
  expect([localIDPhone('+6561234567'), waPhone('+6561234567')]).toEqual(['+6561234567', '+6561234567']);
});
