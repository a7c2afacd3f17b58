/*
 * Checks that saved changes to one class reach the classes that follow it, both in price and in
 * hours. Each test passes the class lists before and after a change, and compares name, starting
 * hour, price and member price of the windows that come out. The old list matters because a
 * follower takes new hours only if its own matched the leader's old ones.
 */
import { describe, expect, test } from 'vitest';
import { at } from '../clock/priceWindow.fixture.ts';
import { aConfig, aKelas } from '../config.fixture.ts';
import type { RentalKelas } from '../config.ts';
import { rentalSettledConfig } from './settledKelas.ts';

const day = at('10:00-17:00', { name: 'Siang', price_per_hour: 35_000 });
const evening = at('17:00-02:00', { name: 'Malam', price_per_hour: 45_000 });
const regular = aKelas({ windows: [day, evening], member_offset: 5_000 });
/**
 * Its prices already agree with the rule: 35,000 and 45,000 plus the offset of 20,000.
 */
const vip = aKelas({
  id: 'vip',
  follows_kelas_id: 'regular',
  follows_offset: 20_000,
  member_offset: 5_000,
  windows: [
    { ...day, price_per_hour: 55_000 },
    { ...evening, price_per_hour: 65_000 },
  ],
});

function settle(after: RentalKelas[], before = [regular, vip]) {
  const { config, unsettled } = rentalSettledConfig(aConfig({ kelas: before }), aConfig({ kelas: after }));
  return { kelas: Object.fromEntries(config.kelas.map((each) => [each.id, listOf(each)])), unsettled };
}

const listOf = ({ windows }: RentalKelas) =>
  windows.map((window) => [
    window.name,
    window.start_min / 60,
    window.price_per_hour,
    window.member_price_per_hour,
  ]);

describe('a class that follows another', () => {
  test('costs more as soon as the other does', () => {
    // Only the leader changes. The vip evening is still given as 65,000 and must come out as
    // 50,000 + 20,000, less 5,000 for members.
    const dearer = { ...regular, windows: [day, { ...evening, price_per_hour: 50_000 }] };
    expect(settle([dearer, vip]).kelas).toEqual({
      regular: [
        ['Siang', 10, 35_000, 30_000],
        ['Malam', 17, 50_000, 45_000],
      ],
      vip: [
        ['Siang', 10, 55_000, 50_000],
        ['Malam', 17, 70_000, 65_000],
      ],
    });
  });

  // The spread of day brings its old end of 1020 along, so the new end is set again after it.
  const later = [at('10:00-18:00', { ...day, end_min: 1080 }), { ...evening, start_min: 1080 }];

  test('begins its evening when the other does, and keeps a price typed by hand', () => {
    // The typed 60,000 stays where the offset would give 55,000, and members pay 5,000 less than
    // the typed price. The evening isn't typed, so it moves to 18:00 at 45,000 + 20,000.
    const typed = {
      ...vip,
      windows: [{ ...day, price_per_hour: 60_000, price_manual: true }, vip.windows[1]!],
    };
    expect(settle([{ ...regular, windows: later }, typed]).kelas['vip']).toEqual([
      ['Siang', 10, 60_000, 55_000],
      ['Malam', 18, 65_000, 60_000],
    ]);
  });

  test('keeps hours of its own', () => {
    // One window from 10:00 to 02:00 never matched the leader's two, so the leader's new hours
    // aren't taken over.
    const own = { ...vip, windows: [at('10:00-02:00', { name: 'VIP', price_per_hour: 80_000 })] };
    expect(settle([{ ...regular, windows: later }, own], [regular, own]).kelas['vip']).toEqual([
      ['VIP', 10, 80_000, 75_000],
    ]);
  });
});

test('a discount above the price stops the prices of its own category only', () => {
  // A discount of 5,000 on 4,000 would go below zero, so billiard is reported and keeps its member
  // price as given, while the karaoke room still gets 35,000 - 5,000.
  const cheap = { ...regular, windows: [{ ...day, price_per_hour: 4_000 }] };
  const room = aKelas({ id: 'room', category_id: 'karaoke', member_offset: 5_000, windows: [day] });
  const { kelas, unsettled } = settle([cheap, room]);
  expect(unsettled).toEqual(['billiard']);
  expect(kelas['regular']).toEqual([['Siang', 10, 4_000, day.member_price_per_hour]]);
  expect(kelas['room']).toEqual([['Siang', 10, 35_000, 30_000]]);
});
