/*
 * Runs the toasts through the rendered till: the hook shows or takes back messages, and the
 * assertions read what is on the screen. Fake timers drive both the timeouts and the clock, so
 * waiting takes no real time. Calls that change the toaster go through act, so that React has
 * rendered before the next assertion.
 */
import { act, fireEvent, renderHook, screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { TillRoot } from '../../testing/renderInTill';
import { AppModal } from '../modal/AppModal';
import { holdGuestToasts } from '../modal/guestScreenHolds';
import type { ToastOptions } from './createToaster';
import { useToast } from './useToast';

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

/**
 * Only the hook is rendered; the toasts themselves come from the wrapper, which a test can replace
 * to put a sheet on top.
 */
function openTill(wrapper = TillRoot) {
  const { result } = renderHook(useToast, { wrapper });
  return {
    show: (message: string, options?: ToastOptions) => act(() => result.current.show(message, options)),
    clear: (message: string) => act(() => result.current.clear(message)),
    goOn: () => act(() => result.current.goOn()),
  };
}

const wait = (ms: number) => act(() => vi.advanceTimersByTime(ms));
/**
 * Collects from all windows, so a toast drawn by two hosts would appear twice in the list.
 */
const shown = () => screen.queryAllByTestId('toast-message').map((message) => message.textContent);
/**
 * Holding empties the screen at once and therefore needs act, just as the release does. The empty
 * function only gives the variable a value before the callback assigns it.
 */
const holdToasts = () => {
  let release = () => {};
  act(() => {
    release = holdGuestToasts();
  });
  return () => act(release);
};

// A countdown beats `ms`, and `ms` beats the default of the tone: 5 seconds with 8000 ms stand for
// 5000.
test.each<[string, ToastOptions, number]>([
  ['an outcome', {}, 2500],
  ['a failure', { tone: 'danger' }, 4200],
  ['a time of its own', { tone: 'danger', ms: 8000 }, 8000],
  ['a countdown over its own time', { countdownSec: 5, ms: 8000 }, 5000],
])('%s stands for its time', (_case, options, ms) => {
  openTill().show('A', options);
  wait(ms - 1);
  expect(shown()).toEqual(['A']);
  wait(1);
  expect(shown()).toEqual([]);
});

test('a new toast takes the place of the old one and stands its full time; only the shown text can be taken back', () => {
  const { show, clear } = openTill();
  show('A');
  wait(2000);
  show('B');
  // A's timer would have fired 500 ms into this wait. B still stands because showing it cancelled
  // that timer.
  wait(2400);
  clear('A');
  expect(shown()).toEqual(['B']);
  clear('B');
  expect(shown()).toEqual([]);
});

test('good news makes room for the next step; what somebody has to know or can undo stays', () => {
  const { show, goOn } = openTill();
  show('Promo dipakai', { tone: 'success' });
  goOn();
  expect(shown()).toEqual([]);
  const undo = { label: 'Urungkan', onPress: vi.fn() };
  show('Diskon 20%', { tone: 'success', action: undo, endsWithPayment: true });
  goOn();
  expect(shown()).toEqual([]);
  // The first isn't a success, and the second has an undo that doesn't end with payment, so goOn
  // leaves both.
  for (const [message, options] of [
    ['Promo dilepas', { tone: 'warn' }],
    ['Teh dihapus', { tone: 'success', action: undo }],
  ] as const) {
    show(message, options);
    goOn();
    expect(shown()).toEqual([message]);
  }
});

test('what is only good to know leaves a failed print on the screen', () => {
  const { show } = openTill();
  const known: ToastOptions = { tone: 'success', kind: 'news' };
  show('Pesanan masuk ke dapur', known);
  show('Printer tidak menjawab', { tone: 'danger' });
  show('Pesanan masuk ke dapur', known);
  expect(shown()).toEqual(['Printer tidak menjawab']);
});

test('guests who order leave an undo alone and are told of afterwards, but nobody hears what is long past', () => {
  const { show } = openTill();
  const news: ToastOptions = { tone: 'warn', ms: 5000, kind: 'news' };
  show('Pesanan dikosongkan', { ms: 5000, action: { label: 'Urungkan', onPress: () => {} } });
  show('Pesanan baru: Meja 7', news);
  expect(shown()).toEqual(['Pesanan dikosongkan']);
  // The undo ends at 5000 and the kept news follows after a gap of 500, so it has stood for 100 ms
  // here.
  wait(5600);
  expect(shown()).toEqual(['Pesanan baru: Meja 7']);
  wait(5000);
  show('Uang kembali ke tamu', { tone: 'danger', ms: 30_000, kind: 'mustAct' });
  show('Pesanan baru: Meja 8', news);
  // The notice ends after 30,000 ms and the gap makes it 30,500. By then the news is older than
  // its limit of 10,000 and is dropped.
  wait(31_000);
  expect(shown()).toEqual([]);
});

test('what stays comes back after the answer to a press, and is gone once it is taken back', () => {
  const { show, clear } = openTill();
  show('Meja 6 masih punya 1 bon lain', { tone: 'warn', kind: 'mustAct' });
  wait(1000);
  show('2 item dikirim');
  expect(shown()).toEqual(['2 item dikirim']);
  // The answer stands 2500 and the gap adds 500, so the notice is back after 3000, with the 6000
  // of its 7000 ms that were left.
  wait(3100);
  expect(shown()).toEqual(['Meja 6 masih punya 1 bon lain']);
  show('1 item dikirim');
  // The notice is covered again at this moment, so this takes it out of those set aside, not off
  // the screen.
  clear('Meja 6 masih punya 1 bon lain');
  wait(3100);
  expect(shown()).toEqual([]);
});

test('an undo runs once and takes its toast away, while the seconds count down', () => {
  const onPress = vi.fn();
  openTill().show('Dihapus', { action: { label: 'Urungkan', onPress }, countdownSec: 8 });
  wait(3000);
  expect(screen.getByTestId('toast-countdown').textContent).toBe('5');
  fireEvent.click(screen.getByRole('button', { name: /Urungkan/ }));
  expect(onPress).toHaveBeenCalledOnce();
  expect(shown()).toEqual([]);
});

test('what comes while a guest holds the device follows afterwards, one by one and without its undo', () => {
  const { show } = openTill();
  show('Undo', { action: { label: 'Urungkan', onPress: () => {} }, countdownSec: 8 });
  const release = holdToasts();
  expect(shown()).toEqual([]);
  // The second A is dropped, because it equals the last one waiting.
  for (const message of ['A', 'A', 'B']) show(message);

  release();
  // The covered toast leads the queue but has lost its action and countdown, hence no button.
  expect([shown(), screen.queryByRole('button')]).toEqual([['Undo'], null]);
  show('Fresh');
  // Waiting toasts follow every 2700 ms, and "Fresh" queues behind them although nobody holds the
  // device any more. Each stands 2500, so the fourth look finds nothing.
  const followed = [1, 2, 3, 4].map(() => {
    wait(2700);
    return shown()[0];
  });
  expect(followed).toEqual(['A', 'B', 'Fresh', undefined]);
});

test('of too many the oldest are dropped', () => {
  const { show } = openTill();
  const release = holdToasts();
  // Twelve may wait; the thirteenth pushes out "1", so "2" comes first.
  for (let index = 1; index <= 13; index++) show(`${index}`);
  release();
  expect(shown()).toEqual(['2']);
});

/**
 * The sheet mounts a host of its own beside the one of the till, and the last to register draws.
 */
const TillWithSheet = ({ children }: { children: ReactNode }) => (
  <TillRoot>
    {children}
    <AppModal visible label="Pay" />
  </TillRoot>
);

test('a toast shows once, in the window on top', () => {
  openTill(TillWithSheet).show('Gagal');
  expect(shown()).toEqual(['Gagal']);
  // The single entry above rules out a second copy; this shows that it stands inside the sheet.
  expect(screen.getByRole('dialog').textContent).toBe('Gagal');
});

test('says what is missing when no provider stands above', () => {
  // Keeps React's report of the expected error out of the test output.
  vi.spyOn(console, 'error').mockImplementation(() => {});
  expect(() => renderHook(useToast)).toThrow('useToast: missing <ToastProvider> ancestor');
});
