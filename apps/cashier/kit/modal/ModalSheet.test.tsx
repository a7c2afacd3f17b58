/*
 * Tests the ways out of a `ModalSheet` and the guards against presses that were meant for
 * something else. Time comes from a mocked `performance.now`, so the limits are tested without
 * waiting. The table of cases closes a sheet in different ways and then presses where its footer
 * was.
 */
import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { renderInTill } from '../../testing/renderInTill';
import { Press } from '../Press';
import { ModalSheet } from './ModalSheet';

test('closes by its button and by Escape, and not at all without a way to close', () => {
  const onClose = vi.fn();
  const { rerender } = renderInTill(<ModalSheet open title="Hapus pesanan?" onClose={onClose} />);
  expect(screen.getByRole('dialog', { name: 'Hapus pesanan?' })).toBeTruthy();
  fireEvent.click(screen.getByRole('button', { name: 'Tutup' }));
  fireEvent.keyDown(document.body, { key: 'Escape' });
  expect(onClose).toHaveBeenCalledTimes(2);

  // Without `onClose` there is neither a close button nor an answer to Escape, so the sheet must
  // still be there afterwards.
  rerender(<ModalSheet open title="Menghapus" />);
  expect(screen.queryByRole('button')).toBeNull();
  fireEvent.keyDown(document.body, { key: 'Escape' });
  expect(screen.getByRole('dialog', { name: 'Menghapus' })).toBeTruthy();
});

test('the second press on the button that opened it doesn’t close it again', () => {
  const now = vi.spyOn(performance, 'now').mockReturnValue(1000);
  const onClose = vi.fn();
  renderInTill(<ModalSheet open title="PIN manajer" onClose={onClose} />);
  // The backdrop is `aria-hidden`, which keeps it out of role queries, hence the selector.
  const beside = screen.getByRole('dialog').querySelector('[aria-hidden] button')!;
  // 200 ms after opening, below the backdrop's 350; the click at 1600 comes after 600 ms and
  // closes.
  now.mockReturnValue(1200);
  fireEvent.click(beside);
  expect(onClose).not.toHaveBeenCalled();
  now.mockReturnValue(1600);
  fireEvent.click(beside);
  expect(onClose).toHaveBeenCalledTimes(1);
  now.mockRestore();
});

/**
 * Shared by all the cases and only ever moved forward, so that what one case noted about its last
 * press is long past in the next.
 */
let now = 10_000;
/**
 * The test DOM has no layout, so each element is made to report this rectangle, the footer
 * included.
 */
const TAMBAH = { left: 100, top: 700, right: 300, bottom: 760 };

test.each([
  ['a choice in it closes the window', { by: 'Sedang', y: 400, waits: 0 }, 250, []],
  ['an answer closes it long after its button was pressed', { by: 'Tambah', y: 730, waits: 900 }, 80, []],
  ['a quick hand that goes on to the next dish', { by: 'Sedang', y: 400, waits: 0 }, 310, ['dish']],
  ['whoever has pressed the button itself goes on at once', { by: 'Tambah', y: 730, waits: 0 }, 80, ['dish']],
  ['and so does whoever has closed it on purpose', { by: 'Tutup', y: 300, waits: 0 }, 80, ['dish']],
])('a press where the window had its buttons: %s', (_, closing, later, pressed) => {
  // The columns are the press that closes the window, the wait until it closes, the time from then
  // to the next press, and what that press may reach.
  now += 2_000;
  vi.spyOn(performance, 'now').mockImplementation(() => now);
  vi.spyOn(HTMLElement.prototype, 'getBoundingClientRect').mockReturnValue(TAMBAH as DOMRect);
  const presses: string[] = [];
  const press = (label: string, x: number, y: number) =>
    fireEvent.click(screen.getByRole('button', { name: label }), { detail: 1, clientX: x, clientY: y });
  const views = (open: string) => (
    <>
      <Press label="dish" onPress={() => presses.push('dish')} />
      <ModalSheet
        open={open === 'size'}
        title="Es Kopi"
        onClose={() => {}}
        footer={<Press label="Tambah" onPress={() => {}} />}
      >
        <Press label="Sedang" onPress={() => presses.push('size')} />
      </ModalSheet>
      <ModalSheet open={open === 'next'} title="Siap" footer={<Press label="Simpan" onPress={() => {}} />}>
        <Press label="Besok" onPress={() => presses.push('next')} />
      </ModalSheet>
    </>
  );
  const { rerender } = renderInTill(views('size'));
  now += 2_000;
  press(closing.by, 120, closing.y);
  now += closing.waits;
  // Forgets the choice that closed the window, so that only the press on the dish behind it is
  // compared.
  presses.length = 0;
  rerender(views(''));
  now += later;
  // The point 250, 740 lies inside `TAMBAH`. After a choice in the sheet it is dropped at 250 ms
  // and counts at 310.
  press('dish', 250, 740);
  expect(presses).toEqual(pressed);

  // Where one window follows another, the first press on it counts.
  now += 2_000;
  rerender(views('size'));
  now += 2_000;
  press('Sedang', 120, 400);
  rerender(views('next'));
  now += 80;
  // Same place and only 80 ms later, but a new window has opened there, so the old footer no
  // longer blocks the press.
  press('Besok', 250, 740);
  expect(presses.at(-1)).toBe('next');
});
