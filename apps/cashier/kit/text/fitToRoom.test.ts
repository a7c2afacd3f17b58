import { expect, test, vi } from 'vitest';
import { fitToRoom } from './fitToRoom.web';

test('a word that gets bolder still fits, and is as large as before when it is no longer', async () => {
  const word = document.createElement('div');
  document.body.append(word);
  word.style.fontSize = '20px';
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

test.each([
  [100.4, 'clip'],
  [170, 'clip'],
  // At its smallest there is still more than can be seen, and dots say so.
  [400, ''],
])('an amount that takes %d of 100 pixels ends with its last digit where that fits', (wanted, end) => {
  const amount = document.createElement('div');
  document.body.append(amount);
  amount.style.fontSize = '20px';
  const width = () => (wanted * Number.parseFloat(amount.style.fontSize)) / 20;
  // As browsers have it: rounded.
  Object.defineProperty(amount, 'clientWidth', { value: 100 });
  Object.defineProperty(amount, 'scrollWidth', { get: () => Math.max(100, Math.round(width())) });
  const done = fitToRoom()(amount);
  expect(amount.style.textOverflow).toBe(end);
  done?.();
});
