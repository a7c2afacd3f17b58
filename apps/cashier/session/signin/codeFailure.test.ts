/*
 * Checks `codeFailureKind` against a fixed clock, so no result depends on when the tests run.
 */
import { expect, test } from 'vitest';
import { codeFailureKind } from './codeFailure';

/**
 * Expiry is inclusive: a code good until exactly this moment is dead after one wrong try.
 */
const NOW = Date.parse('2026-03-02T01:10:00Z');

test.each([
  ['invalid_otp', 4, '2026-03-02T01:10:01Z', 'retype'],
  ['invalid_otp', 5, '2026-03-02T01:10:01Z', 'dead'],
  ['invalid_otp', 1, '2026-03-02T01:10:00Z', 'dead'],
  ['invalid_otp', 1, undefined, 'retype'],
  ['otp_consumed', 1, undefined, 'dead'],
  ['network', 9, '2026-03-02T01:00:00Z', 'other'],
])('%s at try %i, good until %s: %s', (code, tries, until, kind) => {
  expect(codeFailureKind(code, tries, until, NOW)).toBe(kind);
});
