/*
 * Checks which text a stored error leads to and, through errors that carry more than one sign, the
 * order in which syncErrorCopy looks for them.
 */
import { expect, test } from 'vitest';
import type { OutboxEntryKind } from '../api/outbox/queue/entry';
import { syncErrorCopy } from './syncErrorCopy';

/** The key stands for its text, but for codes that no dictionary has. */
const t = (key: string) => key;

// A removed device has a text of its own for a sale and the general one for voidOrder. The 404 in
// the path of the promo must not be taken for the status, which is 503. Request errors without a
// status count as a network failure, while an unknown outbox text stays generic.
test.each<[error: string, kind: OutboxEntryKind, key: string]>([
  ['api /v1/sales: 403 [device_revoked]', 'sale', 'sync.err.deviceRevoked'],
  ['api /v1/orders/1/void: 403 [device_revoked]', 'voidOrder', 'sync.err.deviceRevokedOther'],
  ['api /v1/sales: 422 [discount_limit_exceeded]', 'sale', 'sync.err.discountLimitExceeded'],
  ['outbox: order not yet synced', 'closeAndPay', 'sync.err.parentNotSynced'],
  ['player local:1:0 not synced', 'rentalOvertime', 'sync.err.parentNotSynced'],
  ['api /v1/sales: 502 <html> [not_from_api] ', 'sale', 'sync.err.server'],
  ['api /v1/promos/404: 503 busy', 'sale', 'sync.err.server'],
  ['422 unprocessable', 'sale', 'sync.err.invalid'],
  ['api /v1/sales: 400 Bad Request [invalid_request]', 'sale', 'sync.err.invalid'],
  ['api /v1/orders/1: 404 ', 'addLines', 'sync.err.notFound'],
  ['api /v1/sales: Failed to fetch', 'sale', 'error.code.network'],
  ['api /v1/sales: Load failed', 'sale', 'error.code.network'],
  ['network', 'sale', 'error.code.network'],
  ['outbox: something new', 'sale', 'error.generic'],
])('%s of a %s: %s', (error, kind, key) => {
  expect(syncErrorCopy(error, t, kind)).toBe(key);
});
