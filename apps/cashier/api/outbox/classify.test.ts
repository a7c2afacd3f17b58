import { expect, test } from 'vitest';
import { classifyError } from './classify';

test.each([
  ['api /v1/sales: 409 Conflict', '409'],
  ['api /v1/sales: 422 Unprocessable Entity [voucher_used]', '4xx'],
  ['api /v1/sales: 429 Too Many Requests', 'transient'],
  ['api /v1/sales: 503 Service Unavailable', 'transient'],
  ['api /v1/sales: 401 Unauthorized [session_expired]', 'transient'],
  ['api /v1/sales: 403 Forbidden', 'transient'],
  ['api /v1/sales: 403 Forbidden [business_suspended]', 'transient'],
  ['api /v1/sales: 403 Forbidden [tenant_forbidden]', 'transient'],
  ['api /v1/sales: 403 Forbidden [capability_denied]', '4xx'],
  ['api /v1/sales: 409 [not_from_api] a stranger’s page', 'transient'],
  ['api /v1/vouchers/PROMO-450/redeem: timed out', 'transient'],
  ['api /v1/items/409/temp-out: 404 Not Found [not_found]', '4xx'],
  ['api /v1/items/409/temp-out: 404 Not Found [unknown_route]', 'transient'],
  ['api /v1/sales: 422 sisa 409 gram [stock_short]', '4xx'],
])('"%s" is %s', (text, expected) => {
  expect(classifyError(text)).toBe(expected);
});

test('with a PIN in the body, signing in again would not help', () => {
  expect(classifyError('api /v1/me/cashier-pin: 401 Unauthorized', { authIsPermanent: true })).toBe('4xx');
});
