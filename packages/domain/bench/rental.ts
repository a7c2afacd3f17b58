import { rentalPrice } from '../src/rental/price/rentalPrice.ts';
import { aSession, aSnapshot, aWindow, wib } from '../src/rental/session.fixture.ts';
import type { RentalSessionEvent } from '../src/rental/types.ts';

const startedAt = wib('2026-03-07 10:00');
const HOUR = 3600;

/** Two days of play with a pause, an extension or a move every hour and a half. */
const events = Array.from({ length: 30 }, (_, index): RentalSessionEvent => {
  const at = startedAt + index * 1.5 * HOUR;
  switch (index % 5) {
    case 0:
      return { type: 'extended', at, alarmAt: at + HOUR, add: 'block', minutes: 30, id: `${index}` };
    case 1:
      return { type: 'paused', at };
    case 2:
      return { type: 'resumed', at };
    case 3:
      return { type: 'moved', at, snapshotIndex: 1 + (index % 2) };
    default:
      return { type: 'asked', at };
  }
});

const windows = [
  aWindow('Pagi', 25_000, 4, 12),
  aWindow('Sore', 35_000, 12, 18),
  aWindow('Malam', 50_000, 18, 0, { memberPricePerHour: 45_000 }),
  aWindow('Larut', 30_000, 0, 4),
];
const rules = { ...aSnapshot().rules, midnightMode: 'calendar_day', roundingMinutes: 15, graceMinutes: 5 };

const longSession = aSession({
  startedAt,
  until: startedAt + 48 * HOUR,
  live: true,
  snapshots: ['table-1', 'table-2', 'table-3'].map((unitId) => aSnapshot({ unitId, windows, rules })),
  events,
});

export const benches: { name: string; run: () => void; limitMs?: number }[] = [
  {
    name: 'price of a rental session with 30 events over two days',
    run: () => rentalPrice(longSession),
    limitMs: 1,
  },
];
