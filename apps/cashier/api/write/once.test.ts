/*
 * Checks when createOnce reuses an id, by collecting the one that each press was sent with.
 */
import { expect, test } from 'vitest';
import { ApiError } from '../http/apiError';
import { markNoAnswer, markNotSent } from '../http/errors';
import { createOnce } from './once';

const lost = () => markNoAnswer(new TypeError('Failed to fetch'));
const notSent = () => markNotSent(new TypeError('Failed to fetch'));
const refused = () => new ApiError('no', 422, { error: 'not_now' });

test.each([
  ['a lost answer', [lost], true],
  ['a lost answer, then no connection', [lost, notSent], true],
  ['a refusal', [refused], false],
  ['a lost answer, then a refusal', [lost, refused], false],
  ['an answer', [null], false],
])('after %s the next press is the same one: %s', async (_case, ends, isSame) => {
  const once = createOnce();
  const ids: string[] = [];
  // The added null is a last press that succeeds; its id is compared with the first.
  for (const end of [...ends, null]) {
    const press = once('join shift', async (id) => {
      ids.push(id);
      if (end) throw end();
    });
    await press.catch(() => undefined);
  }
  expect(ids.at(-1) === ids[0]).toBe(isSame);
});

test('what is chosen again after something else is a choice of its own', async () => {
  const once = createOnce();
  const ids: string[] = [];
  for (const choice of ['rent', 'fuel', 'rent']) {
    // The push returns the new length, never 0 here, so each press notes its id and then loses its
    // answer. Choosing fuel replaces the open rent, so the second rent gets a third id.
    const press = once('pay-out', (id) => Promise.reject(ids.push(id) && lost()), choice);
    await press.catch(() => undefined);
  }
  expect(new Set(ids).size).toBe(3);
});
