/*
 * Checks how a failure is judged from the error itself or from the text that a queued entry keeps
 * of it: whether it may be tried again, which status it names, and whether it means a used sale
 * number or a lost connection. The last test checks when the tax settings count as loaded.
 */
import { expect, test } from 'vitest';
import { ApiError } from './apiError';
import {
  apiErrorCodeOf,
  errorStatus,
  isDeviceSeqConflict,
  isNetworkFailure,
  isTaxBasisReady,
  isTransient,
  markNotFromApi,
} from './errors';

/**
 * A 409 with 'promo_changed' reads "api /v1/sales: 409 refused [promo_changed]", the shape that
 * `exchange` throws, and its body holds the same code.
 */
const refusal = (status: number, error?: string) =>
  new ApiError(`api /v1/sales: ${status} refused${error ? ` [${error}]` : ''}`, status, { error });

test.each([
  [refusal(409), true],
  [refusal(409, 'promo_changed'), false],
  [refusal(403, 'business_suspended'), true],
  [refusal(403, 'device_revoked'), true],
  [refusal(403, 'capability_denied'), false],
  [refusal(403), true],
  [refusal(422, 'shift_not_open'), false],
  [refusal(429), true],
  [refusal(503), true],
  [markNotFromApi(refusal(422)), true],
  // As a queued entry keeps them.
  ['api /v1/sales: 403 refused [capability_denied]', false],
  ['api /v1/sales: 422 refused', false],
  ['api /v1/vouchers/PROMO-450/redeem: timed out', true],
  ['sisa 409 gram', true],
  ['sisa 450 gram', false],
])('%s may be tried again: %s', (error, transient) => {
  expect(isTransient(error)).toBe(transient);
});

test('reads a status only from its own place', () => {
  expect(errorStatus('api /v1/tables/409: Failed to fetch')).toBeNull();
  expect(errorStatus('api /v1/tables/409: 503 refused')).toBe(503);
  // Three digits count only when a space or the end follows, so 5030 is not read as 503.
  expect(errorStatus('api /v1/tables: 5030 rows')).toBeNull();
});

test('knows a sale number that was used before', () => {
  expect(isDeviceSeqConflict(refusal(409))).toBe(true);
  expect(isDeviceSeqConflict('api /v1/sales: 409 refused')).toBe(true);
  expect(isDeviceSeqConflict(refusal(409, 'promo_changed'))).toBe(false);
  expect(isDeviceSeqConflict(markNotFromApi(refusal(409)))).toBe(false);
  expect(isDeviceSeqConflict(undefined)).toBe(false);
});

test('tells a lost connection from a refusal', () => {
  expect(isNetworkFailure('api /v1/sales: offline_fast_fail')).toBe(true);
  expect(isNetworkFailure(new Error('Network'))).toBe(true);
  // The text does contain "timed out", but a code in the body shows that something answered.
  expect(isNetworkFailure(refusal(504, 'upstream_timed out'))).toBe(false);
  expect(apiErrorCodeOf(new Error('422 {"error": "shift_not_open"}'))).toBe('shift_not_open');
});

test('waits for the taxes, not for a rate', () => {
  expect(isTaxBasisReady('ok', { ppn_rate: null })).toBe(true);
  expect(isTaxBasisReady('ok', {})).toBe(false);
  expect(isTaxBasisReady('loading', { ppn_rate: '11' })).toBe(false);
});
