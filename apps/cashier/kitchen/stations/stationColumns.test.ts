/*
 * Checks how the station board turns into columns and how printer pairings change with the
 * stations. The first test feeds one board and one set of pairings through buildStationColumns.
 * The second calls the two functions that answer with a list of changes, printerChanges and
 * renamedPrinter. In both, names that differ only in case or trailing space stand for one station.
 */
import type { StationBoard } from '@meradin/wire/kitchen/kitchenStations';
import { expect, test } from 'vitest';
import { KITCHEN_STATION, type PrinterDevice } from '../../printer/printerDevice';
import { buildStationColumns, printerChanges, renamedPrinter } from './stationColumns';

const printer = (id: string): PrinterDevice => ({ id, name: id, transport: 'lan' });
const category = (id: string, about: Partial<StationBoard['categories'][number]>) => ({
  id,
  name_localized: { 'id-ID': id },
  own_station: '',
  effective_station: '',
  in_station_count: 0,
  item_count: 0,
  ...about,
});

test('each station lists what it makes and the printer that tells it', () => {
  const board: StationBoard = {
    stations: [{ name: 'Bar', menu_count: 8 }],
    categories: [
      category('Minuman', {
        own_station: 'Bar',
        effective_station: 'Bar',
        in_station_count: 7,
        item_count: 10,
      }),
      category('Kopi', { effective_station: 'Bar', parent_id: 'Minuman' }),
      category('Kue', { in_station_count: 4, item_count: 4 }),
    ],
    item_overrides: [
      { item_id: 'i', station: 'bar ', category_id: 'Kue', name_localized: { 'id-ID': 'Affogato' } },
    ],
    unassigned_count: 6,
  };
  // The device under '' is the shared one, which a column falls back to when its station has no
  // pairing. 'BAR ' still counts as the own printer of 'Bar', since both sides are compared by
  // stationKey.
  const pairings = { '': printer('kasir'), 'BAR ': printer('bar') };
  const [bar, others] = buildStationColumns(board, pairings, 'en-US');
  expect(bar).toMatchObject({
    printer: { own: true, device: { id: 'bar' } },
    entries: [
      { name: 'Minuman', count: 7, of: 10 },
      { name: 'Kopi', inherits: true, from: 'Minuman' },
      { name: 'Affogato', from: 'Kue' },
    ],
  });
  // Six items are unassigned and Kue accounts for four of them, so the last entry holds 6 - 4 = 2.
  expect(others).toMatchObject({
    printer: { own: false, device: { id: 'kasir' } },
    entries: [{ name: 'Kue' }, { kind: 'uncategorized', count: 2 }],
  });
});

test('a station has one printer, however it was typed, and takes it along', () => {
  const pairings = { 'bar ': printer('a'), [KITCHEN_STATION]: printer('k') };
  const b = printer('b');
  expect(printerChanges(pairings, 'Bar', b)).toEqual([
    { station: 'bar ', device: null },
    { station: 'Bar', device: b },
  ]);
  // The column of the others has no pairing of its own, so its printer is saved under
  // KITCHEN_STATION, and null changes nothing.
  expect(printerChanges(pairings, '', b)).toEqual([{ station: KITCHEN_STATION, device: b }]);
  expect(printerChanges(pairings, '', null)).toEqual([]);
  expect(renamedPrinter(pairings, 'Bar', 'Minuman')).toEqual([
    { station: 'bar ', device: null },
    { station: 'Minuman', device: printer('a') },
  ]);
  // The only pairing already bears the new name, so there is nothing to move.
  expect(renamedPrinter({ Bar: b }, 'bar', 'Bar')).toEqual([]);
});
