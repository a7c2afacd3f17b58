/*
 * Renders a card with the hook's two handles beside other children of the body. One test follows
 * `inert` and the focus from before the card is drawn until it is gone, the other the focus within
 * the card.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { useBlockBehind } from './blockBehind';

function Card() {
  const { setCard, onKeyDown } = useBlockBehind();
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: as the overlay's card
    <div ref={setCard} onKeyDown={onKeyDown}>
      <button type="button" aria-label="Coba lagi" />
      <button type="button" aria-label="Menyimpan" disabled />
      <button type="button" aria-label="Muat ulang" />
    </div>
  );
}

test('blocks the page behind the card, also what is added later, and gives everything back', async () => {
  // The aside is inert beforehand, so the block must not free it at the end.
  document.body.innerHTML = '<main><input></main><aside inert></aside>';
  const [main, aside] = document.body.children as unknown as HTMLElement[];
  const input = document.querySelector('input')!;
  input.focus();

  const { unmount } = render(<Card />);
  const toast = document.body.appendChild(document.createElement('div'));
  // A MutationObserver reports after the running code, so the toast isn't marked until then.
  await new Promise((resolve) => setTimeout(resolve));
  expect([main!.inert, toast.inert]).toEqual([true, true]);
  screen.getByLabelText('Coba lagi').focus();

  unmount();
  expect([main!.inert, toast.inert, aside!.inert]).toEqual([false, false, true]);
  expect(document.activeElement).toBe(input);
});

test('the Tab key goes round the buttons that can be pressed', () => {
  render(<Card />);
  const [retry, reload] = [screen.getByLabelText('Coba lagi'), screen.getByLabelText('Muat ulang')];
  const tab = (shiftKey = false) => {
    fireEvent.keyDown(retry, { key: 'Tab', shiftKey });
    return document.activeElement;
  };
  // The focus starts outside, at -1, so the first Tab gives index 0. Of two enabled buttons, index
  // 1 leads round to 0, and Shift+Tab from 0 to 1.
  expect([tab(), tab(), tab(), tab(true), tab(true)]).toEqual([retry, reload, retry, reload, retry]);
});
