/*
 * Opens the promo editor in a rendered till and shrinks the visible height, as a keyboard does, to
 * see the example go and come back.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { renderInTill } from '../../testing/renderInTill';
import { PromoView } from '../manage/PromoView';

const showWindow = (height: number) =>
  act(() => {
    // The size is set before the event, so that whoever listens reads the new one.
    vi.stubGlobal('visualViewport', { width: 360, height, scale: 1 });
    window.dispatchEvent(new Event('resize'));
  });

test('the example leaves the room to the name while a phone has its keyboard open', () => {
  showWindow(640);
  renderInTill(<PromoView />);
  fireEvent.click(screen.getByTestId('promo-create'));
  fireEvent.click(screen.getByTestId('promo-kind-percent_off'));
  const example = () => screen.queryByText('Isi dulu untuk melihat contohnya') !== null;
  expect(example()).toBe(true);
  // The field keeps its focus to the end, so the last step changes the height alone.
  act(() => screen.getByRole('textbox', { name: 'Nama di struk' }).focus());
  showWindow(352);
  expect(example()).toBe(false);
  showWindow(640);
  expect(example()).toBe(true);
});
