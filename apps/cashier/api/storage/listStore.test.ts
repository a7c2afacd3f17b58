/*
 * Runs the list store on a simulated disk whose power can be cut, and compares it with a plain
 * array that serves as the model. A second list made on the same store stands for the next start:
 * it has nothing in memory and must read everything back from the disk. The later tests pin down
 * the size of a write, torn text and a store that is not open yet.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { createPowerCutStore } from '../../platform/storage/powerCutStore';
import { createListStore } from './listStore';

const start = (power: ReturnType<typeof createPowerCutStore>) =>
  createListStore(power.store, 'queue', () => {});

/**
 * The numbers of an edit are positions in the list; those past its end hit nothing. Its boolean
 * chooses removal over new text.
 */
type Step = ['append', number] | ['edit', number[], boolean] | ['setText', number];
const step: fc.Arbitrary<Step> = fc.oneof(
  fc.tuple(fc.constant('append' as const), fc.integer({ min: 1, max: 3 })),
  fc.tuple(fc.constant('edit' as const), fc.uniqueArray(fc.nat(12), { maxLength: 4 }), fc.boolean()),
  fc.tuple(fc.constant('setText' as const), fc.nat(3)),
);

test('wherever the power fails, the next start finds every call done whole or not at all', () => {
  fc.assert(
    fc.property(fc.array(fc.tuple(step, fc.boolean()), { maxLength: 40 }), (steps) => {
      const power = createPowerCutStore();
      let list = start(power);
      let expected: string[] = [];
      let made = 0;
      // A running number makes each text unique, so an old entry can't pass for a new one.
      const texts = (count: number) => Array.from({ length: count }, () => `{"id":${++made}}`);

      for (const [[kind, what, removes], fails] of steps) {
        if (fails) power.cutAfter(0);
        const items = list.items();
        let next = expected;
        const act = () => {
          if (kind === 'append') {
            const added = texts(what);
            next = [...expected, ...added];
            list.append(...added);
          } else if (kind === 'setText') {
            next = texts(what);
            list.setText(`[${next.join(',')}]`);
          } else {
            const [text] = texts(1);
            const hit = items.filter((_, index) => what.includes(index));
            next = expected.flatMap((old, index) => (!what.includes(index) ? old : removes ? [] : text!));
            list.edit(hit.map(({ slot }) => [slot, removes ? null : text!]));
          }
        };
        if (fails) {
          // Nothing to write is no failure.
          try {
            act();
          } catch {
            next = expected;
          }
          // The list in memory must not run ahead of the disk: a commit that throws leaves the
          // loaded items as they were.
          expect(list.items().map(({ text }) => text)).toEqual(next);
          power.restore();
          list = start(power);
        } else {
          act();
        }
        expected = next;
        // Asked after every step, because the joined text is cached and each write has to drop it.
        expect(list.getText()).toBe(expected.length > 0 ? `[${expected.join(',')}]` : null);
      }
      expect(start(power).getText()).toBe(list.getText());
    }),
  );
});

test('one more entry is one small write, however long the list', () => {
  const power = createPowerCutStore();
  const list = start(power);
  list.append(...Array.from({ length: 10_000 }, (_, index) => `{"id":${index}}`));
  power.cutAfter(1);
  list.append('{"id":"last"}');
  expect(power.disk.size).toBe(10_001);
  // Slots are sorted as numbers. Sorted as text, 10001 would come before 2 and the last entry
  // would be 9999.
  expect(start(power).items().at(-1)?.text).toBe('{"id":"last"}');
});

test('keeps text that is no list as one item for whoever can mend it', () => {
  const list = start(createPowerCutStore());
  list.setText('[{"id":1},{"id');
  expect(list.items().map(({ text }) => text)).toEqual(['[{"id":1},{"id']);
});

test('takes a store that is not open for no empty list', () => {
  const power = createPowerCutStore();
  start(power).append('1');
  const { readRange } = power.store;
  power.store.readRange = () => {
    throw new Error('not open');
  };
  // A new list, since the first has its items loaded already. Were the failed read taken for an
  // empty list, '2' would get slot 1 and overwrite '1'; instead nothing is remembered and the next
  // call reads again.
  const list = start(power);
  expect(() => list.append('2')).toThrow();
  expect(list.getText()).toBeNull();
  power.store.readRange = readRange;
  list.append('2');
  expect(list.getText()).toBe('[1,2]');
});
