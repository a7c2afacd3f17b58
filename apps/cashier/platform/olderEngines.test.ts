/*
 * Runs the same expressions in two separate JavaScript worlds and demands equal answers. One world
 * keeps its own built-in methods; the other has them deleted and then gets the replacements from
 * olderEngines.ts. That source is stripped of its types and run there as plain script text, so the
 * test runner's own arrays stay as they are.
 */
import { readFileSync } from 'node:fs';
import vm from 'node:vm';
import { transformSync } from 'esbuild';
import { expect, test } from 'vitest';

const file = `${import.meta.dirname}/olderEngines.ts`;
const { code } = transformSync(readFileSync(file, 'utf8'), { loader: 'ts' });

const own = vm.createContext({});
const older = vm.createContext({});
vm.runInContext(
  `for (const owner of [Array.prototype, Object.getPrototypeOf(Uint8Array.prototype), String.prototype, Object])
    for (const name of ['at', 'findLast', 'findLastIndex', 'hasOwn', 'toReversed', 'toSorted', 'toSpliced', 'with'])
      delete owner[name];`,
  older,
);
// Has to follow the deletion, since a replacement is put in only where its name is absent.
vm.runInContext(code, older);

test.each([
  ['[30, 4, 200].toSorted()'],
  ['[30, 4, , 200].toSorted((a, b) => a - b)'],
  ['new Uint8Array([30, 4, 200]).toSorted()'],
  ['[1, 2, 3].toReversed()'],
  ['[[1, 2, 3].toSpliced(1, 1, 8, 9), [1, 2, 3].toSpliced(1), [1, 2, 3].toSpliced()]'],
  ['[[1, 2, 3].with(-1, 9), [1, 2, 3].with(0, 9)]'],
  ['[1, 2, 3].with(3, 9)'],
  ['[-1, -4, 0, 2.7, 3, NaN, undefined].map((at) => [[1, 2, 3].at(at), "abc".at(at)])'],
  ['[[1, 2, 3].findLast((n) => n < 3), [1].findLast((n) => n > 3), [].findLastIndex(() => true)]'],
  ['[3, 1, 2].findLastIndex(function (n, at, all) { return n === this.n && all[at] === n; }, { n: 3 })'],
  ['["a", "b", "toString"].map((key) => Object.hasOwn({ a: undefined }, key))'],
  ['Object.hasOwn(null, "a")'],
  [
    '{ const list = [2, 1]; list.toSorted(); list.with(0, 9); list.toSpliced(0, 1); list.toReversed(); list }',
  ],
  ['{ const keys = []; for (const key in [5]) keys.push(key); keys }'],
])('%s gives what newer engines give', (expression) => {
  // Arrays of two worlds have different prototypes, so their JSON is compared. A throw counts by
  // its name: `with(3, 9)` on three items must give RangeError in both.
  const answer = (world: vm.Context) => {
    try {
      return JSON.stringify(vm.runInContext(expression, world));
    } catch (error) {
      return (error as Error).name;
    }
  };
  expect(answer(older)).toBe(answer(own));
});
