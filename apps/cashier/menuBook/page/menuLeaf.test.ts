/*
 * Follows `picture` through its two fallbacks, with the loading errors dispatched by hand.
 */
import { expect, test } from 'vitest';
import { picture } from './menuLeaf';

test('a large photo that doesn’t come leaves the small one, and without that the letter', () => {
  const item = { n: { id: 'Soto', en: '', zh: '' }, price: '18.000', unit: null, img: '/small' };
  const frame = picture({ ...item, soldOut: false, pork: false, alc: false }, 'Soto', '/large');
  const shown = () => [...frame.children].map((each) => each.getAttribute('src') ?? each.textContent);
  // The last child is the picture on top, so the first call fails the large one and the second the
  // small one.
  const lose = () => frame.lastElementChild?.dispatchEvent(new Event('error'));

  expect(shown()).toEqual(['/small', '/large']);
  lose();
  expect(shown()).toEqual(['/small']);
  lose();
  expect(shown()).toEqual(['S']);
});
