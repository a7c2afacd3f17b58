/*
 * Checks the rules around cancelling a sent line without a server or a screen: how long a payment
 * waits, which reasons are offered, and what a cashier needs for a line. Bare settings, queue
 * entries and cart lines go straight into the functions, and the two settings below switch each
 * rule between undecided and decided.
 */
import type { ModalSetting } from '@meradin/domain/access/lineCancel';
import type { ReasonPreset } from '@meradin/wire/outlet/reasonPresets';
import { expect, test } from 'vitest';
import type { EntryOf } from '../../api/outbox/queue/entry';
import { aCartLine } from '../../order/cartLine.fixture';
import { lineCancelWaitUntil } from './cancelHold';
import { cancelReasonText, lineCancelReasonOptions } from './cancelReason';
import { cancelFacts, decideCancel, isDivisible } from './cancelRules';

const undecided: ModalSetting = { configured: false, modes: {} };
const decided: ModalSetting = { configured: true, modes: { cashier: 'approval' } };

test.each([
  ['waits for the server’s word on a cancel', {}, '2026-01-01T10:00:30.000Z'],
  ['does not wait for another bill', { orderId: 'other' }, undefined],
  ['does not wait where nobody can answer', { isOnline: false }, undefined],
  [
    'does not wait where anybody may cancel',
    { settings: { cancel: undecided, prepared: undecided } },
    undefined,
  ],
])('a payment %s', (_, more, until) => {
  // Queued at 10:00:00 and held for 30 seconds, so the wait ends at 10:00:30, whatever the clock
  // says now.
  const entry: EntryOf<'splitCancel'> = {
    kind: 'splitCancel',
    clientEventId: 'c',
    enqueuedAt: '2026-01-01T10:00:00.000Z',
    orderId: 'bill',
    orderItemId: 'line',
    cancelQty: 1,
  };
  // One configured setting is enough to make a refusal possible; the row with both undecided
  // overrides this through `more`.
  const settings = { cancel: decided, prepared: undecided };
  const waits = lineCancelWaitUntil({ orderId: 'bill', queue: [entry], settings, isOnline: true, ...more });
  expect(waits ? new Date(waits).toISOString() : undefined).toBe(until);
});

const preset = (label: string): ReasonPreset => ({
  id: label,
  category: 'line_cancel',
  label,
  sort_order: 1,
});
test.each([
  ['its own reasons', [preset(' Tumpah '), preset('  ')], ['Tumpah', '']],
  [
    'the usual ones',
    [preset('  ')],
    ['wrongInput', 'stockOut', 'customerRequest', 'quality', 'foreignObject', ''],
  ],
])('a business chooses among %s, or types another', (_, presets, texts) => {
  // Stands in for the translation: the last part of the key is enough to tell the built-in reasons
  // apart.
  const name = (key: string) => key.split('.').at(-1)!;
  const options = lineCancelReasonOptions(presets);
  // The single space is what was typed, so the last option, which takes typed text, comes out
  // empty.
  expect(options.map((option) => cancelReasonText(option, name, ' '))).toEqual(texts);
  // The leading space goes before the text is cut: the other way round 79 letters would be left.
  expect(cancelReasonText(options.at(-1)!, name, ` ${'a'.repeat(99)}`)).toHaveLength(80);
});

test('a package has begun with the first of its parts, and one of two may go', () => {
  const lunch = aCartLine({ id: 'lunch', qty: 2, kitchenState: 'pending' });
  // Lunch itself is still pending; only this part, tied to it by `parentServerLineId`, makes it
  // count as started.
  const soup = aCartLine({ id: 'soup', qty: 2, kitchenState: 'preparing', parentServerLineId: 'lunch' });
  const tea = aCartLine({ id: 'tea', qty: 2, kitchenState: 'pending' });
  const settings = { cancel: undecided, prepared: undecided };
  const order = [lunch, soup, tea];
  expect(
    [lunch, tea].map((line) => [
      isDivisible(line),
      decideCancel(cancelFacts(line, order, true), 'cashier', settings).kind,
    ]),
  ).toEqual([
    [true, 'locked'],
    [true, 'reason'],
  ]);
});

test('on a phone a cooked dish goes for a reason until the business decides who may cancel it', () => {
  const cooked = { usesKds: true, started: true };
  const kindWith = (prepared: ModalSetting) =>
    decideCancel(cooked, 'cashier', { cancel: undecided, prepared }, true).kind;
  // The last argument of `decideCancel` says it is a phone. Without it the undecided case would
  // keep the kitchen's lock.
  expect([undecided, decided].map(kindWith)).toEqual(['reason', 'approval']);
});
