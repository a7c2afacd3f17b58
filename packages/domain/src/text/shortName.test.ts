import { expect, test } from 'vitest';
import { shortName } from './shortName.ts';

test.each([
  ['Rani Puspita', 'Rani'],
  ['  Bu  Sari Lestari ', 'Bu Sari'],
  ['Dr. H. Ahmad Fauzi', 'Dr. H. Ahmad'],
  ['Prof Dr H Ahmad', 'Prof Dr H'],
  ['Pak Ustadz', 'Pak Ustadz'],
  ['dr.. Budi', 'dr..'],
  ['Ibu', 'Ibu'],
  [' ', ''],
])('%j is called %j', (fullName, called) => {
  expect(shortName(fullName)).toBe(called);
});
