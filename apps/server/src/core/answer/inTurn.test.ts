import { expect, test } from 'vitest';
import { inTurn } from './inTurn.ts';

test('whoever writes a lot lets others in between, also after a refusal', async () => {
  const order: string[] = [];
  const write = (who: string, what: string) =>
    inTurn(who, () => {
      order.push(what);
      if (what === 'refused') throw new Error(what);
    }).catch(() => {});
  await Promise.all([
    write('till', 'refused'),
    write('till', 'second'),
    write('till', 'third'),
    write('other', 'theirs'),
  ]);
  expect(order).toEqual(['refused', 'theirs', 'second', 'third']);
});
