import { expect, test } from 'vitest';
import {
  fasterInVain,
  promisedAt,
  readySoonerBy,
  readyTooEarly,
  shopTimesOf,
  type Work,
} from './readyTime.ts';

const shop = { opensAt: '07:00', closesAt: '21:00', utcOffsetMin: 420 };
const at = (local: string) => new Date(`2026-01-${local.replace(' ', 'T')}:00+07:00`).toISOString();
const work = (name: string, minutes: number | null, express?: number): Work => ({
  name,
  minutes,
  options: express ? [{ name: 'Ekspres', minutes: express }] : [],
});
const wash = work('Cuci setrika', 2_880);
const cover = work('Bed cover', 4_320);
const express = work('Cuci setrika', 2_880, 360);

test.each([
  [[wash, cover], '11 11:00'],
  [[express], '08 17:00'],
  [[express, cover], '11 11:00'],
  [[work('Permak', null)], '10 11:00'],
])('%j is promised for %s', (all, ready) => {
  expect(promisedAt(all, at('08 10:20'), shop)).toBe(at(ready));
});

test.each([
  ['never closes', { opens_at: '', closes_at: '' }, '08 23:00'],
  ['closes at night', { opens_at: '07:00', closes_at: '21:00' }, '09 07:00'],
  ['hasn’t said its hours', {}, '09 08:00'],
])('a car wash that %s promises a car that comes at 22.10', (_, hours, ready) => {
  const times = shopTimesOf({ ...hours, timezone: 'Asia/Jakarta' });
  expect(promisedAt([work('Cuci mobil', 45)], at('08 22:10'), times)).toBe(at(ready));
});

test('who promises too early hears what takes longest, and until when', () => {
  const early = (all: Work[], ready: string) => readyTooEarly(all, ready, at('08 10:20'), shop);
  expect(early([wash, cover], at('10 17:00'))).toEqual({
    name: 'Bed cover',
    minutes: 4_320,
    needAt: at('11 11:00'),
  });
  expect([early([wash], at('10 11:00')), early([wash], 'besok'), early([], at('08 11:00'))]).toEqual([
    null,
    null,
    null,
  ]);
});

test('names the option that makes it faster', () => {
  expect(readySoonerBy([express])).toEqual({ name: 'Ekspres', minutes: 360 });
  expect([readySoonerBy([express, cover]), readySoonerBy([wash])]).toEqual([null, null]);
});

test.each([
  ['beside something slower', [express, cover], [wash, cover], { name: 'Ekspres', slower: 'Bed cover' }],
  ['alone', [express], [wash], null],
  ['that still saves a day', [express, work('Jas', 1_440)], [wash, work('Jas', 1_440)], null],
  ['that is slower than usual', [work('Cuci setrika', 1_440, 2_880), cover], [wash, cover], null],
  [
    'of a car that is washed by hand',
    [work('Cuci', 45, 20), work('Wax', 60)],
    [work('Cuci + Wax', 105)],
    null,
  ],
  ['that nobody chose', [wash, cover], [wash, cover], null],
])('whoever pays for an express wash %s', (_, all, without, said) => {
  expect(fasterInVain(all, without)).toEqual(said);
});
