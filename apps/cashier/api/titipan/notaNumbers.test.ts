/*
 * Walks one till's counter through drawing, giving back, holding and deleting. The order matters:
 * each step starts from the number that the one before has stored.
 */
import { expect, test } from 'vitest';
import { setStringSync } from '../storage/fastStorage';
import { NOTA_NUMBERS_PREFIX } from '../storage/keys';
import { giveNotaBack, holdNota, nextNota } from './notaNumbers';
import { recordNota } from './notaRecords';

test('a number that is on somebody’s paper is given to nobody else', async () => {
  const scope = { tenantId: 'shop', outletId: 'here', deviceId: 'till' };
  setStringSync(`${NOTA_NUMBERS_PREFIX}shop.here.till`, '{"letter":"A","seq":7}');
  const next = async (floor = 0) => (await nextNota(scope, { extraFloor: () => floor })).seq;
  expect(await Promise.all([next(), next()])).toEqual([8, 9]);
  expect(await next(20)).toBe(21);

  giveNotaBack(scope, { letter: 'A', seq: 21 });
  expect(await next()).toBe(21);
  // This lowers the stored number to 20, and the hold raises it to 21 again.
  giveNotaBack(scope, { letter: 'A', seq: 21 });
  holdNota(scope, { letter: 'A', seq: 21 });
  expect(await next()).toBe(22);

  for (const notaNumber of ['LDY-A-0030·2', 'LDY-B-0099'])
    await recordNota(scope, { kind: 'deleted', notaNumber, at: '' });
  // The deleted 30 counts despite its suffix, 99 has another letter: max(22, 30) + 1 = 31.
  expect(await next()).toBe(31);
});
