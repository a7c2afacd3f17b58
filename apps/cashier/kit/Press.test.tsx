import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { Press } from './Press';

test('gives up the focus after a tap, so that a scanner’s Enter cannot press it again', () => {
  const onPress = vi.fn();
  render(<Press label="Bayar" onPress={onPress} />);
  const button = screen.getByRole('button', { name: 'Bayar' });

  button.focus();
  fireEvent.click(button);
  expect(document.activeElement).toBe(button);

  fireEvent.pointerDown(button);
  fireEvent.click(button);
  expect(document.activeElement).not.toBe(button);
  expect(onPress).toHaveBeenCalledTimes(2);
});
