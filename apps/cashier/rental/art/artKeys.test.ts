/*
 * Checks that `resolveArt` falls back from unit to category to kind.
 */
import { expect, test } from 'vitest';
import { resolveArt } from './artKeys';

// 'futsal' has a picture but isn't among RENTAL_CATEGORY_KINDS, so as a kind it gives 'other'.
test.each([
  [{ unitKey: 'snooker', categoryKey: 'billiard', kind: 'billiard' }, 'snooker'],
  [{ unitKey: null, categoryKey: 'mahjong_vip', kind: 'mahjong' }, 'mahjong_vip'],
  [{ unitKey: 'gone', categoryKey: undefined, kind: 'karaoke' }, 'karaoke'],
  [{ kind: 'futsal' }, 'other'],
])('the picture for %j is %s', (of, key) => {
  expect(resolveArt(of)).toBe(key);
});
