import { expect, test } from 'vitest';
import { shortNamesOf } from './staffNames.ts';

type Person = string | { name: string; nickname?: string; archived_at?: string };
const gone = '2026-01-01T00:00:00.000Z';

test.each<[people: Person[], called: string[]]>([
  [
    ['Budi Hartono', 'Andi'],
    ['Budi', 'Andi'],
  ],
  [
    ['Budi Hartono', 'Budi Setiawan'],
    ['Budi H.', 'Budi S.'],
  ],
  [
    ['Pak Budi Hartono', 'Budi Setiawan'],
    ['Pak Budi', 'Budi'],
  ],
  [
    ['Budi Hartono', 'Budi Harahap'],
    ['Budi Hartono', 'Budi Harahap'],
  ],
  [
    [{ name: 'Slamet Riyadi', nickname: 'Budi' }, 'Budi Setiawan'],
    ['Budi', 'Budi S.'],
  ],
  [
    [{ name: 'Budi Hartono', archived_at: gone }, 'Budi Setiawan'],
    ['Budi H.', 'Budi'],
  ],
])('%j are called %j', (people, called) => {
  const named = people.map((person, at) => ({
    id: `${at}`,
    ...(typeof person === 'string' ? { name: person } : person),
  }));
  expect([...shortNamesOf(named).values()]).toEqual(called);
});
