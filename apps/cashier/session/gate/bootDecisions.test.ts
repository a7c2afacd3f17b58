/*
 * Checks the decisions about an owner at the start of the till as plain functions, without a
 * screen or a server. Each case changes a few facts of one owner who works alone and has a PIN.
 */
import { expect, test } from 'vitest';
import { decideOwnerBoot, type OwnerBootInput, pinAskIsSkippable } from './bootDecisions';

const person = (id: string, archivedAt: string | null = null) => ({ id, archivedAt });
const alone: OwnerBootInput = { roster: [person('owner')], ownerUserId: 'owner', pinSet: true };

// `pinSet: undefined` is not the same as leaving it out: the spread overwrites the `true` of
// `alone`, and so tests the unknown PIN.
test.each<[string, Partial<OwnerBootInput>, string]>([
  ['works alone', {}, 'direct'],
  ['had a colleague once', { roster: [person('owner'), person('sari', '2026-01-01')] }, 'direct'],
  ['has a colleague', { roster: [person('owner'), person('sari')], pinSet: false }, 'picker'],
  ['has no PIN', { pinSet: false, roster: null }, 'createPin'],
  ['has no PIN and locked the till', { pinSet: false, locked: true }, 'picker'],
  ['may have a PIN', { pinSet: undefined }, 'picker'],
  ['may have colleagues', { roster: null }, 'picker'],
  ['has just signed in', { askPinOnce: true }, 'picker'],
  ['has just signed in, offline', { askPinOnce: true, offline: true }, 'direct'],
  ['was away for long', { idleExpired: true }, 'picker'],
  ['was away for long, offline', { idleExpired: true, offline: true }, 'direct'],
  ['was away, offline, PIN known', { idleExpired: true, offline: true, ownerPinCached: true }, 'picker'],
])('an owner who %s', (_, facts, decision) => {
  expect(decideOwnerBoot({ ...alone, ...facts })).toBe(decision);
});

// Being locked or long away still asks for the PIN once `askPinOnce` is taken out, so neither can
// be skipped.
test('only the question after a sign-in can be put off', () => {
  expect(pinAskIsSkippable({ ...alone, askPinOnce: true })).toBe(true);
  expect(pinAskIsSkippable({ ...alone, askPinOnce: true, locked: true })).toBe(false);
  expect(pinAskIsSkippable({ ...alone, askPinOnce: true, idleExpired: true })).toBe(false);
});
