import { randomBytes } from 'node:crypto';
import { stat } from 'node:fs';
import { expect, test } from 'vitest';
import { Hasher } from './hashing.ts';

test('neither the disk nor a PIN waits until all the passwords of strangers are hashed', async () => {
  const hasher = new Hasher(randomBytes(32), 2 ** 12);
  const pinHash = await hasher.pin.hash('1234');
  const done: string[] = [];
  const note = (what: string) => () => void done.push(what);
  const tries = Array.from({ length: 40 }, () => hasher.password.matches('tebakan', '').then(note('try')));
  const disk = new Promise<void>((end) => stat('.', () => end())).then(note('disk'));
  const pin = hasher.pin.matches('1234', pinHash).then((isRight) => note(`PIN ${isRight}`)());
  await Promise.all([...tries, disk, pin]);
  const triesBefore = (what: string) => done.slice(0, done.indexOf(what)).length;
  expect(triesBefore('disk')).toBeLessThan(20);
  expect(triesBefore('PIN true')).toBeLessThan(20);
});
