/*
 * Runs `fitToRoom` on a bare element whose measurements are faked, as the test page does no
 * layout. Each test makes a change that the mutation observer notices, then waits, since observers
 * call back later and not at once.
 */
import { expect, test, vi } from 'vitest';
import { fitToRoom } from './fitToRoom.web';

test('a word that gets bolder still fits, and is as large as before when it is no longer', async () => {
  const word = document.createElement('div');
  document.body.append(word);
  word.style.fontSize = '20px';
  // At 20px the plain word is 100 wide and just fits; bold it is 120, so about 16.7px is needed.
  const width = () => Number.parseFloat(word.style.fontSize) * (word.className === 'bold' ? 6 : 5);
  Object.defineProperty(word, 'clientWidth', { value: 100 });
  Object.defineProperty(word, 'scrollWidth', { get: () => Math.max(100, width()) });
  const end = fitToRoom()(word);
  expect(word.style.fontSize).toBe('20px');
  word.className = 'bold';
  await vi.waitFor(() => expect(width()).toBeLessThanOrEqual(100));
  word.className = '';
  await vi.waitFor(() => expect(word.style.fontSize).toBe('20px'));
  end?.();
});

test('only what is too long at its smallest ends in dots, until it is shorter', async () => {
  const word = document.createElement('div');
  document.body.append(word);
  word.style.fontSize = '20px';
  // 20 letters at half size, 10px, still take 200 of 100, hence the dots; 8 letters fit at 12.5px.
  word.textContent = 'x'.repeat(20);
  const width = () => Number.parseFloat(word.style.fontSize) * word.textContent!.length;
  Object.defineProperty(word, 'clientWidth', { value: 100 });
  Object.defineProperty(word, 'scrollWidth', { get: () => Math.max(100, width()) });
  const end = fitToRoom()(word);
  expect(word.style.textOverflow).toBe('ellipsis');
  word.textContent = 'x'.repeat(8);
  await vi.waitFor(() => expect(word.style.textOverflow).toBe(''));
  end?.();
});
