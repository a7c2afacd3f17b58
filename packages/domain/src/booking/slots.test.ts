/*
 * Checks the search for booking starts against one day with a fixed staff list. `search` fills in
 * a complete input that a case overrides in part, and `found` turns the result into one line of
 * text, so a table row can state hours and staff together. Another test compares the exact
 * instants of a booking with two services. The last one books random requests in turn, feeding the
 * taken slots back in as busy time before the next search.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { type BusyRange, type SlotSearchInput, type SlotService, serviceBookingSlots } from './slots.ts';

/**
 * A Tuesday, on which the closed-day case relies: its only row of hours is for weekday 1.
 */
const DATE = '2025-06-10';
const ANI = { id: 'ani', sort: 1, working: true };
const BIMA = { id: 'bima', sort: 2, working: true };
/**
 * Off that day, so left out of the team even when a service asks for this id.
 */
const CITRA = { id: 'citra', sort: 3, working: false };

/** The instant of a clock time of the day in Jakarta. */
const at = (clock: string) => Date.parse(`${DATE}T${clock}:00+07:00`);

const aService = (service: Partial<SlotService> = {}): SlotService => ({
  duration_min: 60,
  buffer_min: 0,
  staff_id: null,
  assistant_staff_id: null,
  ...service,
});

/**
 * The id is built from person and start, so ranges that differ in either count as separate
 * bookings when the load is compared.
 */
const taken = (staff_id: string, from: string, until: string, rest: Partial<BusyRange> = {}): BusyRange => ({
  staff_id,
  booking_id: `${staff_id} ${from}`,
  from_ms: at(from),
  until_ms: at(until),
  ...rest,
});

/** Open from 9:00 to 12:00, a start every hour. */
const search = (input: Partial<SlotSearchInput>) =>
  serviceBookingSlots({
    date: DATE,
    utc_offset_min: 420,
    step_min: 60,
    hours: [],
    fallback: { open_min: 540, close_min: 720 },
    earliest_ms: null,
    roster: [ANI, BIMA, CITRA],
    services: [aService()],
    busy: [],
    ...input,
  });

/**
 * A start at minute 540 with Ani reads `9 ani`; no slots at all give an empty string.
 */
const found = (input: Partial<SlotSearchInput>) =>
  search(input)
    .map((slot) => `${slot.at_min / 60} ${slot.staff.join('+')}`)
    .join(', ');

// Load goes before list order: with one booking Ani comes after Bima, even at 11:00 when both are
// free. Closing is minute 720: a 60-minute service with a 30-minute buffer may still start at 720
// - 90 + 30 = 660, but one of 61 minutes only up to 659, which drops the 11:00 start.
test.each<[string, Partial<SlotSearchInput>, string]>([
  ['the first of the staff list when all are free', {}, '9 ani, 10 ani, 11 ani'],
  ['whoever is free', { busy: [taken('ani', '09:30', '11:00')] }, '9 bima, 10 bima, 11 bima'],
  [
    'who has fewer bookings that day, classes not counted',
    {
      busy: [
        taken('ani', '13:00', '14:00'),
        taken('bima', '13:00', '14:00', { class_session_id: 'yoga' }),
        taken('bima', '15:00', '16:00', { class_session_id: 'yoga' }),
      ],
    },
    '9 bima, 10 bima, 11 bima',
  ],
  [
    'the staff member asked for, up to the minute they are taken',
    { services: [aService({ staff_id: 'ani' })], busy: [taken('ani', '10:00', '11:00')] },
    '9 ani, 11 ani',
  ],
  ['nobody who is off', { services: [aService({ staff_id: 'citra' })] }, ''],
  ['no start before the earliest', { earliest_ms: at('10:01') }, '11 ani'],
  [
    'a service whose buffer runs past closing',
    { services: [aService({ buffer_min: 30 })] },
    '9 ani, 10 ani, 11 ani',
  ],
  [
    'no service that runs past closing itself',
    { services: [aService({ duration_min: 61 })] },
    '9 ani, 10 ani',
  ],
  [
    'someone else than the assistant',
    { services: [aService({ assistant_staff_id: 'ani' })] },
    '9 bima, 10 bima, 11 bima',
  ],
  [
    'no start while the assistant is taken',
    { services: [aService({ assistant_staff_id: 'ani' })], busy: [taken('ani', '09:00', '11:00')] },
    '11 bima',
  ],
  [
    'nobody who would assist themself',
    { services: [aService({ staff_id: 'ani', assistant_staff_id: 'ani' })] },
    '',
  ],
  ['nothing without a service', { services: [] }, ''],
  ['nothing without a step', { step_min: 0 }, ''],
  ['nothing on a closed day', { hours: [{ weekday: 1, open_min: 540, close_min: 720, closed: false }] }, ''],
])('offers %s', (_, input, slots) => {
  expect(found(input)).toBe(slots);
});

test('places the services of a booking one after the other', () => {
  // Bima serves first and assists second, which works only because the second service waits for
  // the buffer to end at 10:15.
  const services = [
    aService({ buffer_min: 15, staff_id: 'bima' }),
    aService({ duration_min: 30, buffer_min: 10, assistant_staff_id: 'bima' }),
  ];
  expect(search({ services })[0]).toEqual({
    at_min: 540,
    staff: ['bima', 'ani'],
    lines: [
      {
        staff_id: 'bima',
        assistant_staff_id: null,
        starts_ms: at('09:00'),
        ends_ms: at('10:00'),
        block_until_ms: at('10:15'),
      },
      {
        staff_id: 'ani',
        assistant_staff_id: 'bima',
        starts_ms: at('10:15'),
        ends_ms: at('10:45'),
        block_until_ms: at('10:55'),
      },
    ],
  });
});

test('however the offered slots are taken, nobody is booked twice at a time', () => {
  // Null leaves the staff member open, or means no assistant. Asking for Citra must lead to no
  // slot.
  const someone = fc.constantFrom(null, 'ani', 'bima', 'citra');
  // Three services of 110 minutes with their buffers exceed the three opening hours, so some
  // requests find no start.
  const service = fc.record({
    duration_min: fc.integer({ min: 5, max: 90 }),
    buffer_min: fc.integer({ min: 0, max: 20 }),
    staff_id: someone,
    assistant_staff_id: someone,
  });
  const booking = fc.record({
    services: fc.array(service, { minLength: 1, maxLength: 3 }),
    pick: fc.nat(),
  });

  fc.assert(
    fc.property(fc.array(booking, { maxLength: 12 }), (bookings) => {
      const busy: BusyRange[] = [];
      for (const [number, { services, pick }] of bookings.entries()) {
        const slots = search({ services, busy, step_min: 15 });
        // Without slots the remainder is NaN, the lookup gives undefined and the booking is
        // skipped.
        for (const line of slots[pick % slots.length]?.lines ?? []) {
          // Held until the buffer ends, not just the service, since the next search must keep
          // clear of both.
          const held = { booking_id: `${number}`, from_ms: line.starts_ms, until_ms: line.block_until_ms };
          busy.push({ ...held, staff_id: line.staff_id });
          if (line.assistant_staff_id !== null) busy.push({ ...held, staff_id: line.assistant_staff_id });
        }
      }
      // Once sorted by person and start, comparing neighbours is enough: if no range reaches into
      // the next, none reaches into a later one.
      busy.sort((a, b) => a.staff_id.localeCompare(b.staff_id) || a.from_ms - b.from_ms);
      for (const [index, range] of busy.entries()) {
        const next = busy[index + 1];
        // Ranges may touch, because the end itself is free again.
        if (next?.staff_id === range.staff_id) expect(next.from_ms).toBeGreaterThanOrEqual(range.until_ms);
        expect(range.staff_id).not.toBe('citra');
      }
    }),
  );
});
