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
