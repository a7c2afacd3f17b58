import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { renderInTill } from '../../testing/renderInTill';
import { ModalSheet } from './ModalSheet';

test('closes by its button and by Escape, and not at all without a way to close', () => {
  const onClose = vi.fn();
  const { rerender } = renderInTill(<ModalSheet open title="Hapus pesanan?" onClose={onClose} />);
  expect(screen.getByRole('dialog', { name: 'Hapus pesanan?' })).toBeTruthy();
  fireEvent.click(screen.getByRole('button', { name: 'Tutup' }));
  fireEvent.keyDown(document.body, { key: 'Escape' });
  expect(onClose).toHaveBeenCalledTimes(2);

  rerender(<ModalSheet open title="Menghapus" />);
  expect(screen.queryByRole('button')).toBeNull();
  fireEvent.keyDown(document.body, { key: 'Escape' });
  expect(screen.getByRole('dialog', { name: 'Menghapus' })).toBeTruthy();
});

test('the second press on the button that opened it doesn’t close it again', () => {
  const now = vi.spyOn(performance, 'now').mockReturnValue(1000);
  const onClose = vi.fn();
  renderInTill(<ModalSheet open title="PIN manajer" onClose={onClose} />);
  const beside = screen.getByRole('dialog').querySelector('[aria-hidden] button')!;
  now.mockReturnValue(1200);
  fireEvent.click(beside);
  expect(onClose).not.toHaveBeenCalled();
  now.mockReturnValue(1600);
  fireEvent.click(beside);
  expect(onClose).toHaveBeenCalledTimes(1);
  now.mockRestore();
});
