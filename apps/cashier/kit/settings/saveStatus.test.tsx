/*
 * Checks the save status that overlapping writes share, then the chip and the save bar that people
 * see. The status lives in its module and outlasts a test, so it is reset after each one. Most
 * cases start writes with aWrite and end them by hand, which fixes the order of events.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { renderInTill } from '../../testing/renderInTill';
import { DraftSaveBar, type DraftSaveBarProps } from './DraftSaveBar';
import { SaveStatusChip } from './SaveStatusChip';
import {
  forgetReadStatus,
  getSaveStatus,
  resetSaveStatus,
  SAVED_LINGER_MS,
  type SaveOutcome,
  trackSave,
} from './saveStatus';

beforeEach(() => void vi.useFakeTimers());
// The reset goes first, so that a timer of the fake clock is cleared while that clock still runs.
afterEach(() => {
  resetSaveStatus();
  vi.useRealTimers();
});

/** A write that ends when told to. */
function aWrite(outcome: SaveOutcome) {
  let end = () => {};
  const write = new Promise<void>((resolve, reject) => {
    end = outcome === 'failed' ? () => reject(new Error('refused')) : resolve;
  });
  // trackSave gives back the write itself, refusal included; without this catch it would count as
  // unhandled.
  trackSave(write, () => outcome).catch(() => {});
  return async () => {
    end();
    // Moves no time, but lets the promise steps run as far as settle.
    await vi.advanceTimersByTimeAsync(0);
  };
}

// The highest rank wins in any order: "saved" (0), "queued" (1), "none" (-1) ends as "queued".
test.each<[SaveOutcome[], string]>([
  [['saved', 'failed'], 'failed'],
  [['failed', 'saved'], 'failed'],
  [['saved', 'queued', 'none'], 'queued'],
  [['none'], 'idle'],
])('writes that end %j show "%s" once all have ended', async (outcomes, expected) => {
  const ends = outcomes.map(aWrite);
  for (const end of ends) {
    expect(getSaveStatus()).toBe('saving');
    await end();
  }
  expect(getSaveStatus()).toBe(expected);
});

test('"saved" leaves by itself, unless something new is saved meanwhile', async () => {
  await aWrite('saved')();
  vi.advanceTimersByTime(SAVED_LINGER_MS - 1);
  expect(getSaveStatus()).toBe('saved');
  // Starts 1 ms before the 2000 are over. It stops the timer of the first write, which would
  // otherwise show "idle" during this one.
  const end = aWrite('saved');
  vi.advanceTimersByTime(SAVED_LINGER_MS);
  expect(getSaveStatus()).toBe('saving');
  await end();
  vi.advanceTimersByTime(SAVED_LINGER_MS);
  expect(getSaveStatus()).toBe('idle');
});

test('a screen that closes forgets its writes, but their callers still hear of a failure', async () => {
  const end = aWrite('failed');
  const failing = trackSave(Promise.reject(new Error('refused')));
  resetSaveStatus();
  await expect(failing).rejects.toThrow('refused');
  // One write is pending now. The forgotten one ends first and must not take that count to 0.
  const next = aWrite('saved');
  await end();
  expect(getSaveStatus()).toBe('saving');
  await next();
  expect(getSaveStatus()).toBe('saved');
});

test('another page forgets a failure that was read, and none of a text that was saved by leaving its page', async () => {
  const end = aWrite('failed');
  vi.advanceTimersByTime(SAVED_LINGER_MS);
  forgetReadStatus();
  expect(getSaveStatus()).toBe('saving');
  await end();
  // The failure has been shown for 0 ms, so it stays; after 2000 it counts as read. The fake clock
  // moves Date.now too.
  forgetReadStatus();
  expect(getSaveStatus()).toBe('failed');
  vi.advanceTimersByTime(SAVED_LINGER_MS);
  forgetReadStatus();
  expect(getSaveStatus()).toBe('idle');
});

test('what fails while no page shows it is told, also when it was saved by leaving the page', async () => {
  const tell = vi.fn();
  const ends = [aWrite('failed')];
  resetSaveStatus(tell);
  ends.push(aWrite('saved'), aWrite('failed'));
  for (const end of ends) await end();
  // One failure began before the reset and one after it, while no page shows; the saved write
  // tells nothing.
  expect(tell).toHaveBeenCalledTimes(2);
  expect(tell).toHaveBeenCalledWith(new Error('refused'));
  // Somebody is back before the answer is.
  const late = aWrite('failed');
  // Without a function the page shows again, but the former one is kept for late, which belongs to
  // an older generation.
  resetSaveStatus();
  await late();
  expect(tell).toHaveBeenCalledTimes(3);
  await aWrite('failed')();
  expect(tell).toHaveBeenCalledTimes(3);
});

test('the chip tells a failure until the next write', async () => {
  const labels = { saving: 'Menyimpan', saved: 'Tersimpan', queued: 'Menunggu', failed: 'Belum tersimpan' };
  renderInTill(<SaveStatusChip labels={labels} />);
  expect(screen.queryByText(/./)).toBeNull();
  // Inside act, so the chip is drawn anew before its text is looked up.
  await act(aWrite('failed'));
  screen.getByText('Belum tersimpan');
});

test.each<[Partial<DraftSaveBarProps>, string, string[]]>([
  [{ dirty: false }, 'Semua sudah tersimpan', []],
  [{}, 'Belum disimpan', ['reset', 'save']],
  [{ offline: true }, 'Tidak ada koneksi. Simpan setelah tersambung lagi.', ['reset']],
  [{ canSave: false }, 'Belum disimpan', ['reset']],
  [{ busy: true }, 'Menyimpan', []],
])('an editor that is %j says "%s" and answers %j', (state, text, expected) => {
  const done: string[] = [];
  renderInTill(
    <DraftSaveBar
      dirty
      busy={false}
      canSave
      onReset={() => done.push('reset')}
      onSave={() => done.push('save')}
      {...state}
    />,
  );
  screen.getByText(text);
  // Taps all buttons there are, so done lists just those that answer.
  for (const button of screen.queryAllByRole('button')) fireEvent.click(button);
  expect(done).toEqual(expected);
});
