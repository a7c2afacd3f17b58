/*
 * Checks how typed and pasted digits are cleaned, which settings reach the input, when a field is
 * read-only, and when focus and leaving are reported. The pure functions run through tables of
 * examples; the fields are rendered and judged by their DOM input and the callbacks they make.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { Keyboard } from 'react-native';
import { expect, test, vi } from 'vitest';
import { newTracking, SheetKeyboardContext } from '../sheet/sheetKeyboard';
import { amountDigits, digitsAfter } from './digitsAfter';
import { PInput } from './PInput';
import { TextField, type TextFieldProps } from './TextField';

// "12." has no digit behind its point, so it counts as typed and loses the point. "12.50" over
// "1250" has the digits already held, so they stay. "1.5" over "5" counts as pasted but is no
// whole amount, so "5" is kept.
test.each([
  ['', '12a3', '123'],
  ['12', '12.', '12'],
  ['1250', '12.50', '1250'],
  ['5', '12.500,00', '12500'],
  ['5', 'Rp 1.250.000', '1250000'],
  ['5', '1.5', '5'],
])('a field of digits that held "%s" and gets "%s" holds "%s"', (before, text, after) => {
  expect(digitsAfter(before, text)).toBe(after);
});

// One digit typed behind "25.000" gives "25.0005", and one deleted gives "25.00": both must keep
// their digits, not be read as decimals.
test.each([
  ['Rp 25.000,00', '25000'],
  ['25.0005', '250005'],
  ['25.00', '2500'],
])('a field with dots takes "%s" as %s', (text, digits) => {
  expect(amountDigits(text)).toBe(digits);
});

/**
 * The props come last, so a test can take a default away, as with an undefined `onChangeText`. A
 * search input has a role of its own in the DOM.
 */
const field = (props: Partial<TextFieldProps>) => {
  render(<TextField value="" onChangeText={() => {}} accessibilityLabel="Teks" {...props} />);
  return screen.getByRole<HTMLInputElement>(props.purpose === 'search' ? 'searchbox' : 'textbox');
};

test('a purpose sets up the keyboard, and the field’s own settings go before it', () => {
  const input = field({ purpose: 'email', autoCapitalize: 'words', returnKeyType: undefined });
  expect(input.type).toBe('email');
  expect(input.getAttribute('autocomplete')).toBe('email');
  expect(input.getAttribute('autocapitalize')).toBe('words');
});

test.each([
  [{ editable: false }, true],
  [{ editable: true, onChangeText: undefined }, true],
  [{}, false],
])('a field given %j can only be read: %s', (props, readOnly) => {
  expect(field(props).readOnly).toBe(readOnly);
});

test('while the keyboard changes its kind, only the focus that follows counts', () => {
  vi.useFakeTimers();
  vi.spyOn(Keyboard, 'isVisible').mockReturnValue(true);
  const onFocus = vi.fn();
  render(
    <SheetKeyboardContext value={{ ...newTracking(), active: true, shownKind: 'text' }}>
      <PInput value="" onChange={() => {}} num onFocus={onFocus} accessibilityLabel="Harga" />
    </SheetKeyboardContext>,
  );
  // The keyboard shown is for text while `num` wants digits, so this first focus is spent on the
  // change; running the timers brings the second.
  fireEvent.focus(screen.getByLabelText('Harga'));
  expect(onFocus).not.toHaveBeenCalled();
  act(() => void vi.runAllTimers());
  expect(onFocus).toHaveBeenCalledOnce();
  vi.useRealTimers();
});

// Three separate ways lead to `onDone`: the blur handler, the cleanup on unmounting and the
// background listener.
test.each([
  ['leaves it', () => void fireEvent.blur(screen.getByRole('textbox'))],
  ['leaves the page while writing', cleanup],
  ['closes the application while writing', () => void dispatchEvent(new Event('pagehide'))],
])('what was written is done once when somebody %s', (_, leave) => {
  const onDone = vi.fn();
  render(<TextField value="Kas" onChangeText={() => {}} onDone={onDone} />);
  // Unmounting and going to the background report only a focused field, so the focus has to come
  // first.
  fireEvent.focus(screen.getByRole('textbox'));
  expect(onDone).not.toHaveBeenCalled();
  leave();
  expect(onDone).toHaveBeenCalledOnce();
});
