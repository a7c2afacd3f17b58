/*
 * Checks which names a business may carry, towards customers and on papers, and which typed tax
 * numbers pass.
 */
import { expect, test } from 'vitest';
import { businessNameFault, isNpwp, legalNameFault } from './businessName.ts';

// 81 characters is one past the limit; an "@" between spaces doesn't make an email address.
test.each([
  ['Kopi Serambi', undefined],
  ['  ', 'tenant_name_required'],
  ['x'.repeat(81), 'tenant_name_too_long'],
  ['hendra@kopi.test', 'business_name_is_email'],
  ['Kopi @ Tebet', undefined],
])('customers know a business as "%s": %s', (name, fault) => {
  expect(businessNameFault(name)).toBe(fault);
});

test('papers need a legal name', () => {
  expect(legalNameFault('PT Serambi Rasa')).toBeUndefined();
  expect(legalNameFault('')).toBe('legal_name_required');
});

// An empty number passes, so leaving the field blank is no fault.
test.each([
  ['01.234.567.8-901.000', true],
  ['3171 0123 4567 8901', true],
  ['', true],
  ['1234', false],
  ['01.234.567.8-901.00X', false],
])('%s as a tax number: %s', (typed, isRight) => {
  expect(isNpwp(typed)).toBe(isRight);
});
