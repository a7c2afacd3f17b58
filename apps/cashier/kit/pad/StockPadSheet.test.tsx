/*
 * Drives the phone's pad sheet and the boxes that open it as a user would, with clicks on named
 * buttons and with keys of a keyboard, and reads the result from the callbacks and from the names
 * of the buttons. The sheet's tests share the props in `count`, the box's tests those in `input`.
 * At the end come two table-like checks of the key layout and a telephone field with a state of
 * its own.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { renderInTill } from '../../testing/renderInTill';
import { PadChips } from './PadChips';
import { PhonePadField } from './PhonePadField';
import { PhonePadInput, type PhonePadInputProps } from './PhonePadInput';
import { padKeyRowHeight, padLeftKey } from './padLeftKey';
import { StockPadSheet, type StockPadSheetProps } from './StockPadSheet';

const tap = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
/**
 * Keys go to the body, not to a text field: the pad hears them through its listener on the window.
 */
const type = (keys: string[]) =>
  keys.forEach((key) => {
    fireEvent.keyDown(document.body, { key });
  });

const count: StockPadSheetProps = {
  open: true,
  onClose: () => {},
  title: 'Hitung stok',
  fields: [
    { key: 'n', label: 'Jumlah', mode: 'count' },
    { key: 'p', label: 'Harga', mode: 'money' },
  ],
  initial: { n: '4', p: '500' },
  primaryLabel: 'Simpan',
  onSubmit: () => {},
};

// The first digit over an offered value replaces it: 4 becomes 1, and 500 becomes 2, then 2000.
// Coming back to the first field continues it, so 2 makes 12 and doesn't start anew.
test('each field is replaced by its own first digit and continued afterwards', () => {
  const onSubmit = vi.fn();
  const { rerender } = renderInTill(<StockPadSheet {...count} onSubmit={onSubmit} />);
  tap('1');
  tap('Harga, Rp 500');
  tap('2');
  tap('000');
  tap('Jumlah, 1');
  expect(screen.queryByRole('button', { name: '000' })).toBeNull();
  type(['2', 'Enter']);
  expect(onSubmit).toHaveBeenLastCalledWith({ n: '12', p: '2000' });

  // With the new `resetKey` the 7 is an offered value again, so 8 replaces it, and the old price
  // is not carried over.
  rerender(<StockPadSheet {...count} onSubmit={onSubmit} initial={{ n: '7' }} resetKey="next" />);
  type(['8', 'Enter']);
  expect(onSubmit).toHaveBeenLastCalledWith({ n: '8' });
});

test('typing after a quick value starts a new number', () => {
  renderInTill(
    <StockPadSheet
      {...count}
      chips={({ n }, setText) => (
        <PadChips
          items={[
            { key: 'book', label: 'Sesuai catatan', on: n === '30', onPress: () => setText('n', '30') },
          ]}
        />
      )}
    />,
  );
  tap('1');
  tap('Sesuai catatan');
  // `getByRole` throws when nothing matches, so this line is a check in itself; so are the similar
  // ones below.
  screen.getByRole('button', { name: 'Sesuai catatan', pressed: true });
  tap('5');
  screen.getByRole('button', { name: 'Jumlah, 5' });
});

test('while it saves, it takes neither keys nor a second confirmation', async () => {
  // Takes the promise's `resolve`, so that the test decides when the saving ends.
  let finish = () => {};
  const onSubmit = vi.fn(() => new Promise<void>((resolve) => (finish = resolve)));
  renderInTill(<StockPadSheet {...count} onSubmit={onSubmit} />);
  tap('Simpan');
  type(['9', 'Enter']);
  tap('Simpan');
  expect(onSubmit).toHaveBeenCalledOnce();
  screen.getByRole('button', { name: 'Jumlah, 4' });
  // Lets the updates that follow the promise settle before the next key. The 9 typed during the
  // saving was dropped, and the next one still replaces the 4.
  await act(async () => finish());
  type(['9']);
  screen.getByRole('button', { name: 'Jumlah, 9' });
});

/**
 * One spy serves every case, hence the checks of its last call and not of a count.
 */
const onChange = vi.fn();
const input = { mode: 'money', title: 'Harga', onChange } as const;

// A first digit replaces the number but keeps its sign: -2500, then 7, gives -7. The sign key
// turns it into 2500 and still leaves it to be replaced, so 7 follows as 7. Backspace shortens the
// old text instead.
test.each<[string, Partial<PhonePadInputProps> & { value: string }, string[], string]>([
  ['Rp12.500', { value: '12500', prefix: 'Rp' }, ['5'], '5'],
  ['−2.500', { value: '-2500', opts: { signed: true } }, ['7'], '-7'],
  ['−2.500', { value: '-2500', opts: { signed: true } }, ['-', '7'], '7'],
  ['Belum ada', { value: '', placeholder: 'Belum ada' }, ['0', '3'], '3'],
  ['01/03/2025', { value: '01032025', mode: 'date' }, ['Backspace'], '0103202'],
])('a box that shows %s, with %o, then %j, gives "%s"', (shown, box, keys, expected) => {
  renderInTill(<PhonePadInput {...input} {...box} />);
  expect(screen.getByRole('button', { name: 'Harga' }).textContent).toBe(shown);
  tap('Harga');
  type(keys);
  tap('Pakai');
  expect(onChange).toHaveBeenLastCalledWith(expected);
  expect(screen.queryByRole('dialog')).toBeNull();
});

// Escape has to close the sheet before the rerender, because the box keeps its open state through
// it.
test('a lone minus cannot be used, and a locked box does not open', () => {
  const { rerender } = renderInTill(<PhonePadInput {...input} value="" opts={{ signed: true }} />);
  tap('Harga');
  type(['-']);
  expect(screen.getByRole('button', { name: 'Pakai' })).toHaveProperty('disabled', true);
  fireEvent.keyDown(document.body, { key: 'Escape' });
  rerender(<PhonePadInput {...input} value="" editable={false} />);
  tap('Harga');
  expect(screen.queryByRole('dialog')).toBeNull();
});

// Undefined means that the corner stays empty. With `signed`, the sign key takes the place that
// "000" has for an amount.
test.each([
  ['decimal', undefined, ','],
  ['percent', { decimals: 2 }, ','],
  ['percent', undefined, undefined],
  ['money', { signed: true }, 'sign'],
  ['money', undefined, '000'],
  ['count', { thousandsKey: true }, '000'],
  ['count', undefined, undefined],
  ['date', undefined, undefined],
] as const)('%s with %o has "%s" at the lower left', (mode, opts, key) => {
  expect(padLeftKey({ mode, opts }, 'Koma', 'Tanda')?.k).toBe(key);
});

// 700 is short and 720 no longer is; a height of 0 gets the full 64 as well.
test('keys are lower in a short window', () => {
  expect([700, 720, 0].map(padKeyRowHeight)).toEqual([52, 64, 64]);
});

/**
 * Holds the value, so that the closed box shows what was really handed back.
 */
function Phone() {
  const [value, setValue] = useState('');
  return <PhonePadField title="Nomor HP" value={value} onChange={setValue} allowPlus />;
}

test('a telephone number begins with a plus at most, and ends after fifteen digits', () => {
  renderInTill(<Phone />);
  tap('Nomor HP');
  tap('+');
  // The second plus is ignored. Of the eighteen digits the first fifteen are taken, the plus not
  // counted, and Backspace then leaves fourteen.
  type([...'62+8123456789012345', 'Backspace', 'Enter']);
  expect(screen.queryByRole('dialog')).toBeNull();
  expect(screen.getByRole('button', { name: 'Nomor HP' }).textContent).toBe('+62812345678901');
});
