/*
 * Types whole rows of digits into a PIN entry and checks the step it ends in and whether it is
 * ready.
 */
import { expect, test } from 'vitest';
import { type PinEntryMode, pinEntryKey, pinEntryReady, startPinEntry } from './pinEntry';

/**
 * Spaces only set the steps apart for the reader; they are removed before each digit goes through
 * pinEntryKey.
 */
const type = (mode: PinEntryMode, digits: string) =>
  [...digits.replace(/ /g, '')].reduce((entry, key) => pinEntryKey(entry, key, mode), startPinEntry(mode));

// Only the named fields are compared. A surplus 9 leaves a finished entry ready, and "reset"
// accepts 1234 twice because it asks for no current PIN.
test.each([
  ['own', '1234 5678 567', { step: 'confirm', confirm: '567' }, false],
  ['own', '1234 5678 5678 9', { step: 'confirm', error: null }, true],
  ['own', '1234 5678 5679', { step: 'new', current: '1234', next: '', error: 'confirmMismatch' }, false],
  ['own', '1234 1234', { step: 'new', next: '', error: 'sameAsCurrent' }, false],
  ['reset', '1234 1234', { step: 'confirm' }, true],
  // The password comes first, in a field of its own.
  ['password', '1234', { step: 'current', current: '' }, false],
] as const)('%s: %s', (mode, digits, state, isReady) => {
  const entry = type(mode, digits);
  expect(entry).toMatchObject(state);
  expect(pinEntryReady(entry, mode)).toBe(isReady);
});
