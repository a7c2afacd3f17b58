import { expect, test } from 'vitest';
import { earlyNames } from './check-early.mjs';

const component = (...lines) =>
  ['function Share({ ways }) {', ...lines.map((line) => `  ${line}`), '}', ''].join('\n');

test.each([
  [
    'in a callback that runs at once',
    component('const sums = ways.map((way) => way + total);', 'const total = 1;'),
    ['a.ts:2 reads total before line 3'],
  ],
  [
    'two callbacks deep',
    component('const all = ways.map((way) => way.map((one) => one + total));', 'const { total } = ways;'),
    ['a.ts:2 reads total before line 3'],
  ],
  ['in a callback that runs later', component('const go = () => total;', 'const total = 1;'), []],
  [
    'by the same name elsewhere',
    component('const all = ways.map((total) => total);', 'const total = 1;'),
    [],
  ],
  ['after its line', component('const total = 1;', 'return ways.map((way) => way + total);'), []],
])('finds what is read too early %s', (_, text, found) => {
  expect(earlyNames('a.ts', text)).toEqual(found);
});
