/*
 * Drives the pad sheet with button clicks and key events, partly through a tile and partly on its
 * own, and checks what reaches the callbacks. `Tile` keeps the amount in state and reports each
 * change to a shared `onChange` mock, so what one opening confirms is what the next one starts
 * from. No test here resets that mock, which is why assertions on it look at the last call. The
 * tests that render the sheet directly bring their own `onSubmit` and decide themselves what is
 * open.
 */
import { fireEvent, screen } from '@testing-library/react';
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { readText } from '../../testing/readText';
import { renderInTill } from '../../testing/renderInTill';
import { scanCode } from '../../testing/scanCode';
import { PadAmountTile, type PadAmountTileProps } from './PadAmountTile';
import { PadEntrySheet } from './PadEntrySheet';

const onChange = vi.fn();

/**
 * `title` stands before the spread, so a case may replace it; `value` and `onChange` stand after
 * it, so no case can bypass the state or the mock.
 */
function Tile({ value: initial, ...tile }: Partial<PadAmountTileProps>) {
  const [value, setValue] = useState(initial ?? '');
  const change = (text: string) => {
    onChange(text);
    setValue(text);
  };
  return <PadAmountTile title="Harga" {...tile} value={value} onChange={change} />;
}

/**
 * `getByRole` throws unless exactly one button has this name, so each tap also asserts that the
 * button is there.
 */
const tap = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
const type = (keys: string[]) =>
  keys.forEach((key) => {
    fireEvent.keyDown(document.body, { key });
  });

// The first digit replaces an offered amount, while Backspace edits it: 12500 becomes 1250. A
// replaced negative amount keeps its minus, so 7 gives -7, unless the minus key has turned the
// sign first. The dot of a keyboard ends up as a comma.
test.each<[string, Partial<PadAmountTileProps>, string[], string]>([
  ['Rp 12.500', { value: '12500' }, ['5'], '5'],
  ['Rp 12.500', { value: '12500' }, ['Backspace'], '1250'],
  ['Rp 0', { value: '0' }, ['7', '5'], '75'],
  ['−Rp 2.500', { value: '-2500', signed: true }, ['7'], '-7'],
  ['−Rp 2.500', { value: '-2500', signed: true }, ['-', '7'], '7'],
  ['2,5 kg', { value: '2,5', mode: 'decimal', unit: 'kg' }, ['0', '.', '5'], '0,5'],
  ['Belum diisi', { placeholder: 'Belum diisi', placeholderPlain: true }, ['9'], '9'],
])('a tile that shows %s, with %o, then %j, gives "%s"', (shown, tile, keys, expected) => {
  renderInTill(<Tile {...tile} />);
  expect(readText(screen.getByRole('button', { name: 'Harga' }))).toBe(shown);
  tap('Harga');
  type([...keys, 'Enter']);
  expect(onChange).toHaveBeenLastCalledWith(expected);
  // The sheet leaves closing to its caller, so this checks that the tile did it.
  expect(screen.queryByRole('dialog')).toBeNull();
});

test.each([2, 35])('a code scanned over an amount leaves it as it was offered: %i ms a key', (gapMs) => {
  renderInTill(<Tile value="12500" />);
  tap('Harga');
  scanCode('8991234567890', document.body, gapMs);
  expect(readText(screen.getByRole('dialog'))).toContain('Rp 12.500');
  // The result is 7 and not 125007: after the scan the amount is still an offered one, which the
  // next key replaces.
  type(['7', 'Enter']);
  expect(onChange).toHaveBeenLastCalledWith('7');
});

test('an amount that was copied elsewhere replaces the typed one', () => {
  renderInTill(<Tile value="12500" />);
  tap('Harga');
  // A finger has no Ctrl+V: it holds the figure itself.
  const figure = document.querySelector('input')!;
  // The input is found by its tag because `aria-hidden` keeps it out of queries by role.
  figure.focus();
  // The grouping dot and the two noughts after the comma are dropped, and the figure replaces
  // 12500 as a whole: 25000.
  fireEvent.paste(figure, { clipboardData: { getData: () => 'Rp 25.000,00' } });
  type(['Enter']);
  expect(onChange).toHaveBeenLastCalledWith('25000');

  tap('Harga');
  document.querySelector('input')!.focus();
  // The key now starts at the focused input instead of the body, and the pad must still hear it.
  fireEvent.keyDown(document.activeElement!, { key: '7' });
  type(['Enter']);
  expect(onChange).toHaveBeenLastCalledWith('7');
});

test('a key that would pass the limit is no part of the sum, and nothing is taken until somebody has looked', () => {
  const onSubmit = vi.fn();
  const entry = { open: true, onClose: () => {}, title: 'Terima DP', primaryLabel: 'Pakai', onSubmit };
  renderInTill(<PadEntrySheet {...entry} namesSum max={120_000} />);
  // The sixth key would make 200000, above 120000, so the text stays at 20000. The refusal also
  // blocks Enter, although 20000 by itself would be allowed.
  type([...'200000', 'Enter']);
  tap('Paling banyak Rp\u00a0120.000');
  expect(onSubmit).not.toHaveBeenCalled();
  // 20000 goes to 2000 and back to 20000, this time without a refusal, so the button names the sum
  // again.
  type(['Backspace', '0']);
  tap('Pakai Rp 20.000');
  expect(onSubmit).toHaveBeenCalledWith('20000');
});

test('only a tile with a value offers to empty it', () => {
  renderInTill(<Tile value="500" clearLabel="Kosongkan" />);
  tap('Harga');
  tap('Kosongkan');
  expect(onChange).toHaveBeenLastCalledWith('');
  tap('Harga');
  expect(screen.queryByRole('button', { name: 'Kosongkan' })).toBeNull();
});

test('opens at each new signal, and never while it is off', () => {
  // A signal that is there from the first rendering opens nothing; only a change does.
  const { rerender } = renderInTill(<Tile openSignal={3} />);
  rerender(<Tile openSignal={3} />);
  expect(screen.queryByRole('dialog')).toBeNull();
  rerender(<Tile openSignal={4} disabled />);
  expect(screen.queryByRole('dialog')).toBeNull();
  rerender(<Tile openSignal={5} />);
  // Throws if the dialog is missing, so it needs no `expect`.
  screen.getByRole('dialog', { name: 'Harga' });
});

test('confirms only what can be used, and warns of a dot that was taken as a comma', () => {
  const onSubmit = vi.fn();
  const entry = { open: true, onClose: () => {}, title: 'Berat', primaryLabel: 'Pakai', onSubmit };
  const { rerender } = renderInTill(<PadEntrySheet {...entry} mode="decimal" fieldKey="a" />);
  type(['Enter']);
  expect(onSubmit).not.toHaveBeenCalled();
  type([...'12.500']);
  screen.getByText(/Titik dibaca sebagai koma/);

  // The new `fieldKey` drops the weight typed before and starts from 4. Without `replaceOnType`
  // the 5 is appended, which gives 45.
  rerender(<PadEntrySheet {...entry} mode="count" initial="4" fieldKey="b" />);
  tap('5');
  tap('Pakai');
  expect(onSubmit).toHaveBeenLastCalledWith('45');
});
