/*
 * Sends key events with made-up times through the page and checks two things: which codes reach a
 * listener, and which keys still reach the button or pad that has them. Speed alone tells a
 * scanner from a hand, so each case is a list of keys and the gap between them. The key handlers
 * sit on window and document and keep their state between tests, which is why the time here only
 * moves forward.
 */
import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { renderInTill } from '../../testing/renderInTill';
import { AppModal } from '../modal/AppModal';
import { Numpad } from '../pad/Numpad';
import { ScanCatcher } from './ScanCatcher';
import { expectScans } from './scanListeners';

let clock = 0;
function type(target: Element, keys: string[], gapMs: number): void {
  // Longer than any gap that the handlers allow, so each call starts a new run and its first Enter
  // isn't taken for a second one.
  clock += 1_000;
  for (const key of keys) {
    clock += gapMs;
    const event = new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true });
    // An event's own `timeStamp` can't be assigned; a property defined on the object hides it.
    fireEvent(target, Object.defineProperty(event, 'timeStamp', { value: clock }));
  }
}

// At 35 ms, the Enter of AB-12 comes 175 ms after the A, within the 300 allowed for five keys and
// itself. At 90 ms, a third key comes after 180 where 150 are allowed, so the run starts over and
// no code is left. 500 is quick enough but shorter than `SHORTEST_SCAN`.
test.each<[string, string, number, string[][]]>([
  ['a scanner by cable', '89912345', 2, [['89912345', false]] as never],
  ['a slow one by radio', 'AB-12', 35, [['AB-12', false]] as never],
  ['a hand', '12345678', 90, []],
  ['a price and Enter', '500', 2, []],
])('%s', (_who, code, gapMs, heard) => {
  const onScan = vi.fn();
  renderInTill(<ScanCatcher onScan={({ code: scanned, wasTyped }) => onScan(scanned, wasTyped)} />);
  type(document.body, [...code, 'Enter'], gapMs);
  expect(onScan.mock.calls).toEqual(heard);
});

// The last number counts the Enters that reach the button. A second Enter is swallowed only right
// behind a code's own, and clears that mark, so the next stored code is heard as usual.
test.each<[string, [keys: string[], gapMs: number][], string[], number]>([
  ['a scanner that sends it twice', [[[...'89912345', 'Enter', 'Enter'], 2]], ['89912345'], 0],
  [
    'a scanner that hands over what it has stored',
    [[[...'89912345', 'Enter', 'Enter', ...'89954321', 'Enter', 'Enter'], 2]],
    ['89912345', '89954321'],
    0,
  ],
  [
    'a hand after a scan',
    [
      [[...'89912345', 'Enter'], 2],
      [['Enter', 'Enter'], 90],
    ],
    ['89912345'],
    2,
  ],
  ['a hand after a number', [[['2', '4', 'Enter', 'Enter'], 90]], [], 2],
])('Enter of %s', (_whose, typed, scans, presses) => {
  const onScan = vi.fn();
  const onEnter = vi.fn();
  renderInTill(
    <>
      <ScanCatcher onScan={({ code }) => onScan(code)} />
      <button type="button" onKeyDown={({ key }) => key === 'Enter' && onEnter()} />
    </>,
  );
  for (const [keys, gapMs] of typed) type(screen.getByRole('button'), keys, gapMs);
  expect([onScan.mock.calls.flat(), onEnter.mock.calls.length]).toEqual([scans, presses]);
});

test('a scan that no page listens for presses nothing', () => {
  const onEnter = vi.fn();
  renderInTill(<button type="button" onKeyDown={({ key }) => key === 'Enter' && onEnter()} />);
  // With no listener, the first Enter is stopped at the document and the second at the window,
  // both before the button.
  type(screen.getByRole('button'), [...'89912345', 'Enter', 'Enter'], 2);
  expect(onEnter).not.toHaveBeenCalled();
  type(screen.getByRole('button'), ['Enter'], 90);
  expect(onEnter).toHaveBeenCalledOnce();
});

test('a scan types nothing into a pad, and belongs to the field of a sheet that has the focus', async () => {
  const onScan = vi.fn();
  const onDigit = vi.fn();
  renderInTill(
    <>
      <ScanCatcher onScan={onScan} />
      <AppModal visible>
        <Numpad onDigit={onDigit} onBackspace={() => {}} leftKey={{ k: '000' }} />
        <input aria-label="Nomor seri" />
      </AppModal>
    </>,
  );
  // The sheet is open, but the body is no text field, so the page's listener still hears the code.
  type(document.body, [...'8991234567890', 'Enter'], 2);
  await new Promise((done) => setTimeout(done, 100));
  expect([onScan.mock.calls.length, onDigit.mock.calls.length]).toEqual([1, 0]);
  // Now the target is a text field under an open sheet: the handler leaves the keys to it, and the
  // count stays at 1.
  type(screen.getByLabelText('Nomor seri'), [...'8991234567890', 'Enter'], 2);
  expect(onScan).toHaveBeenCalledTimes(1);
});

test('in a shop, a scan leaves an amount alone on pages that listen for none', async () => {
  // Makes `awaitsScans` true without any listener, which is what the pad has to go by here.
  const stop = expectScans();
  const press = vi.fn();
  renderInTill(<Numpad onDigit={press} onBackspace={press} leftKey={{ k: '000' }} />);
  type(document.body, [...'8991234567890', 'Enter'], 2);
  await new Promise((done) => setTimeout(done, 100));
  expect(press).not.toHaveBeenCalled();
  type(document.body, ['7'], 90);
  // Waits, since the pad may pass on a single digit only after a moment.
  await vi.waitFor(() => expect(press).toHaveBeenCalledOnce());
  stop();
});
