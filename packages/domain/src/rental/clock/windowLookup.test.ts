import { expect, test } from 'vitest';
import type { RentalTermsWindow } from '../types.ts';
import { minutesOf } from './priceWindow.fixture.ts';
import { rentalWindowLookup } from './windowLookup.ts';

const jakarta = (time: string) => Date.parse(`${time}+07:00`) / 1000;

function window(name: string, range: string, fields: Partial<RentalTermsWindow> = {}): RentalTermsWindow {
  const [startMin, endMin] = minutesOf(range);
  const price = { kind: 'price', pricePerHour: 30_000, memberPricePerHour: null };
  return { name, ...price, days: 127, startMin, endMin, isHoliday: false, isHolidayEve: false, ...fields };
}

const snapshot = {
  utcOffsetMin: 420,
  dayCutoffMin: 120,
  holidays: ['2026-08-17'],
  windows: [
    window('Siang', '10:00-18:00', { days: 31 }),
    window('Malam', '18:00-02:00', { days: 31 }),
    window('Akhir pekan', '10:00-02:00', { days: 96 }),
    window('Libur', '10:00-20:00', { isHoliday: true }),
    window('Malam libur', '18:00-02:00', { isHolidayEve: true }),
  ],
};

// 6 March 2026 is a Friday, 17 August a Monday.
test.each([
  ['start_day', '2026-03-06T17:00', '2026-03-06T17:59', 'Siang'],
  ['start_day', '2026-03-06T17:00', '2026-03-06T18:00', 'Malam'],
  ['start_day', '2026-03-06T23:00', '2026-03-07T01:00', 'Malam'],
  ['calendar_day', '2026-03-06T23:00', '2026-03-07T01:00', 'Akhir pekan'],
  ['start_day', '2026-03-07T01:00', '2026-03-07T01:30', 'Malam'],
  ['start_day', '2026-08-17T11:00', '2026-08-17T12:00', 'Libur'],
  ['start_day', '2026-08-17T11:00', '2026-08-17T21:00', 'Malam'],
  ['start_day', '2026-08-16T11:00', '2026-08-16T12:00', 'Akhir pekan'],
  ['start_day', '2026-08-16T11:00', '2026-08-17T01:00', 'Malam libur'],
])('%s: a session since %s pays at %s by "%s"', (mode, start, at, windowName) => {
  const lookup = rentalWindowLookup(snapshot, mode, jakarta(start));
  expect(lookup(jakarta(at))).toMatchObject({ windowName, fallback: false });
});

test.each([
  ['before opening, the morning’s price', '2026-03-06T09:30', 'Siang'],
  ['past closing, the evening’s', '2026-03-07T02:30', 'Malam'],
])('%s', (_, at, windowName) => {
  const lookup = rentalWindowLookup(snapshot, 'start_day', jakarta('2026-03-06T09:00'));
  expect(lookup(jakarta(at))).toMatchObject({ windowName, fallback: true });
});

test('time marked as closed is charged like the time beside it', () => {
  const windows = [
    window('Tutup', '12:00-13:00', { kind: 'closed', pricePerHour: 0 }),
    window('Siang', '10:00-18:00'),
  ];
  const lookup = rentalWindowLookup({ ...snapshot, windows }, 'start_day', jakarta('2026-03-06T11:00'));
  expect(lookup(jakarta('2026-03-06T12:30'))).toMatchObject({ pricePerHour: 30_000, fallback: true });
});

test('a class without prices costs nothing', () => {
  const lookup = rentalWindowLookup({ ...snapshot, windows: [] }, 'start_day', 0);
  expect(lookup(0)).toEqual({ windowName: '', pricePerHour: 0, memberPricePerHour: null, fallback: true });
});
