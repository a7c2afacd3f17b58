import { expect, test } from 'vitest';
import { workMinutes } from './workMinutes.ts';

test.each([
  ['a wash is ready as soon as it is done', 'cuci_kendaraan', { duration_minutes: 40 }, 40],
  ['what its owner has said holds', 'cuci_kendaraan', { duration_minutes: 40, turnaround_minutes: 180 }, 180],
  ['a fitting is no dress', 'penjahit', { duration_minutes: 30 }, null],
])('%s', (_, type, item, minutes) => expect(workMinutes(item, type)).toBe(minutes));
