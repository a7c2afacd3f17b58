import { expect, test } from 'vitest';
import { rosterOn } from './roster.ts';

const person = (name: string, more: object = {}) => ({
  id: name,
  name,
  serves: true,
  regular_days_off: [7],
  days: [],
  ...more,
});
const candra = person('Candra', { regular_days_off: [5] });
const cashier = person('Rani', { serves: false });
const [friday, sunday] = ['2026-03-20', '2026-03-22'];

test.each([
  [
    'several work',
    [person('Budi'), person('Zul', { nickname: 'Andi' }), cashier],
    friday,
    ['Zul', 'Budi'],
    [],
    true,
    null,
  ],
  ['one of a team works', [person('Budi'), candra], sunday, ['Candra'], ['Budi'], true, 'Candra'],
  [
    'only one serves, and somebody else is at the till',
    [person('Budi'), cashier],
    friday,
    ['Budi'],
    [],
    false,
    'Budi',
  ],
  ['nobody works', [person('Budi')], sunday, [], ['Budi'], false, null],
])('%s', (_, people, date, working, off, isTeam, only) => {
  const roster = rosterOn(people, date);
  const ids = (some: readonly { id: string }[]) => some.map(({ id }) => id);
  expect([ids(roster.working), ids(roster.off), roster.isTeam, roster.only?.id ?? null]).toEqual([
    ...[working, off, isTeam, only],
  ]);
});
