/*
 * Checks which help text an entry gets from its kind and its stored error. Refused and waiting
 * entries are tested apart, as different functions choose for them. The same order_not_open gives
 * three texts for a payment, for added lines and for a moved table, so neither code nor kind
 * decides alone.
 */
import { expect, test } from 'vitest';
import type { OutboxEntry } from '../api/outbox/queue/entry';
import { rejectedHelpKey, waitingHelpKey } from './laneTexts';

const bill = (code: string) => `api /v1/orders/1: 409 [${code}]`;

test.each<[help: string, kind: string, lastError: string]>([
  ['paidTwice', 'closeAndPay', bill('order_already_closed')],
  ['paidTwice', 'titipanCollect', 'titipan LDY-A-0001: already collected [titipan_already_collected_paid]'],
  ['paidLate', 'partialPayment', bill('order_not_open')],
  ['linesLate', 'addLines', bill('order_not_open')],
  ['billDone', 'moveTable', bill('order_not_open')],
  ['refundLate', 'refundOrder', bill('order_already_voided')],
  ['movementLate', 'tillMovement', 'api /v1/shifts/1/till-movements: 409 [shift_already_closed]'],
  ['closeAgain', 'closeShift', 'api /v1/shifts/1/close: 422 [variance_requires_override]'],
  ['parent', 'receiptLink', 'receipt_link_sale_not_synced'],
  ['money', 'sale', 'api /v1/sales: 422 [invalid_request]'],
])('%s: what is left to do about a refused %s', (help, kind, lastError) => {
  // The empty body is needed: for a titipanCollect that was paid twice, handsBack reads a field of
  // it, and a missing amount counts as nothing handed back.
  expect(rejectedHelpKey({ kind, lastError, body: {} } as OutboxEntry)).toBe(`sync.help.${help}`);
});

// The 401 is recognised by its status, the 409 by no_open_shift in its text; a 409 by itself would
// just be waiting.
test.each([
  ['waiting', undefined],
  ['waiting', 'api /v1/sales: Failed to fetch'],
  ['afterThat', 'api /v1/sales: 401 [staff_session_expired]'],
  ['afterThat', 'api /v1/orders/1/close-and-pay: 409 [no_open_shift_to_settle]'],
])('%s: what a waiting entry needs after "%s"', (help, lastError) => {
  expect(waitingHelpKey({ lastError } as OutboxEntry, 'waiting')).toBe(`sync.help.${help}`);
});

test('money that two tills have given back is asked for, not given back once more', () => {
  const lastError = 'titipan LDY-A-0001: already collected [titipan_already_collected_paid]';
  const body = { payment: { method: 'cash', amount: 0 }, hand_back_minor: 5_000 };
  // The same error as in the paidTwice row above; the 5,000 to hand back is what changes the
  // answer.
  expect(rejectedHelpKey({ kind: 'titipanCollect', lastError, body } as OutboxEntry)).toBe(
    'titipanNeeds.backTwiceBody',
  );
});
