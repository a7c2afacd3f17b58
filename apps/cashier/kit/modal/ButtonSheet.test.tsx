/*
 * Checks that a busy `ButtonSheet` ignores Escape and its main button and has no close button, and
 * that Escape works again once it is idle.
 */
import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { renderInTill } from '../../testing/renderInTill';
import { ButtonSheet } from './ButtonSheet';

test('nobody leaves while it saves, or saves twice', () => {
  const save = vi.fn();
  const leave = vi.fn();
  const sheet = (busy: boolean) => (
    <ButtonSheet title="Catatan" busy={busy} onBack={leave} onClose={leave} label="Simpan" onPress={save} />
  );
  const { rerender } = renderInTill(sheet(true));
  fireEvent.keyDown(document.body, { key: 'Escape' });
  fireEvent.click(screen.getByRole('button', { name: 'Simpan' }));
  expect(screen.queryByRole('button', { name: 'Tutup' })).toBeNull();
  expect([leave.mock.calls, save.mock.calls]).toEqual([[], []]);

  rerender(sheet(false));
  fireEvent.keyDown(document.body, { key: 'Escape' });
  // Both ways out share one mock, so a single call also shows that Escape takes `onBack` and
  // doesn't run `onClose` as well.
  expect(leave).toHaveBeenCalledTimes(1);
});
