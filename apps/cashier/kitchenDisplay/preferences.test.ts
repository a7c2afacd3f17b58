/*
 * Checks how toggling and renaming change the stored choice of stations. The tests share one
 * module-wide preference, so each has to leave it at null, meaning all stations, for the next.
 */
import { renamedStation } from '@meradin/domain/kitchen/station';
import { expect, test } from 'vitest';
import { printStationsPref } from './preferences';

test('a display prints for all stations or for those that were chosen, as long as there are any', () => {
  const known = ['Bar', 'Grill'];
  const tap = (station: string | null, now = known) => {
    printStationsPref.toggle(station, now);
    return printStationsPref.get();
  };
  expect(tap('Bar')).toEqual(['Bar']);
  expect(tap('')).toEqual(['Bar', '']);
  // "Bar" has got another name.
  expect(tap('Minuman', ['Minuman', 'Grill'])).toEqual(['', 'Minuman']);
  expect(tap(null)).toBeNull();
  expect(tap('Grill')).toEqual(['Grill']);
  // Removing the last station leaves an empty list, which is forgotten instead of stored, so it
  // reads as all again.
  expect(tap('Grill')).toBeNull();
});

test('a renamed station stays chosen', () => {
  const renamed = { bar: 'Minuman' };
  printStationsPref.toggle('Bar', ['Bar']);
  printStationsPref.follow((station) => renamedStation(station, { known: ['Minuman'], renamed }));
  expect(printStationsPref.get()).toEqual(['Minuman']);
  printStationsPref.forget();
});
