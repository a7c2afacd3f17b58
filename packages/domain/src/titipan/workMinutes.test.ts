import { expect, test } from 'vitest';
import { promisedAt } from './readyTime.ts';
import { workTimes } from './workMinutes.ts';

const shop = { opensAt: '08:00', closesAt: '21:00', utcOffsetMin: 420 };
const at = (local: string) => new Date(`2026-01-${local.replace(' ', 'T')}:00+07:00`).toISOString();

const line = (item: object, more: object = {}) => ({ name: 'Cuci', item, quantity: 1, ...more });
const wash = line({ duration_minutes: 50 });
const [wax, engine] = [line({ duration_minutes: 60 }), line({ duration_minutes: 60 })];
const seats = line({ duration_minutes: 90, turnaround_minutes: 1_440 });
const express = { options: [{ name: 'Ekspres', minutes: 20 }] };

test.each([
  ['a wash as soon as it is done', 'cuci_kendaraan', [wash], '08 12:00'],
  ['by its size', 'cuci_kendaraan', [line({}, { size: { duration_minutes: 40 } })], '08 11:00'],
  ['what one person does, one after the other', 'cuci_kendaraan', [wash, wax, engine], '08 14:00'],
  ['two of them', 'cuci_kendaraan', [{ ...wash, quantity: 2 }], '08 12:00'],
  ['seats that dry, whatever is washed meanwhile', 'cuci_kendaraan', [wash, seats, wax], '09 11:00'],
  ['an option that makes it faster', 'cuci_kendaraan', [{ ...wax, ...express }], '08 11:00'],
  ['a bathed cat', 'pet_grooming', [wax], '08 12:00'],
  ['two loads, which lie side by side', 'laundry', [{ ...seats, quantity: 2 }, seats], '09 11:00'],
  ['no dress after its fitting', 'penjahit', [wash], '10 11:00'],
])('promises %s', (_, type, lines, ready) =>
  expect(promisedAt(workTimes(lines, type), at('08 10:12'), shop)).toBe(at(ready)),
);

test('what is named as too slow is all that one person does', () => {
  const names = ['Cuci', 'Wax', 'Wax'].map((name) => ({ ...wash, name }));
  expect(workTimes(names, 'cuci_kendaraan')).toEqual([{ name: 'Cuci + Wax', minutes: 150, options: [] }]);
});
