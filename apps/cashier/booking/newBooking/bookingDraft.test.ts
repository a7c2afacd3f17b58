/*
 * Runs the draft store and the schedule store together through whole sequences of calls: a request
 * taken up in the middle of another booking, an answer that comes late, a pause on the phone, a
 * new day. Both stores live at module level and are shared by the tests, so the draft and the
 * looked-up date are cleared before each one. Where time matters, only Date is faked and moved by
 * hand.
 */
import { renderHook } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { outletDayBegan } from '../../api/outlet/outlets';
import { passForms } from '../../platform/createStore';
import { beginDay, openPaper, schedule, showDate } from '../schedule/scheduleStore';
import {
  addService,
  changeBooking,
  changeGuest,
  changeLine,
  dropBooking,
  getBookingDraft,
  startBooking,
  takeUpLeft,
  useLeftBooking,
} from './bookingDraft';

// Dropping a draft brings back the one set aside last, so a single call may not be enough.
beforeEach(() => {
  passForms('candra', () => outletDayBegan(undefined, Date.now()));
  while (getBookingDraft()) dropBooking();
  showDate(null);
});

const request = { date: '2026-12-28', siteRequestId: 'web-1', name: 'Wati' };
const shown = () => [getBookingDraft()?.name, schedule.get().date, schedule.get().paper.kind];

test('what was typed comes back, on its day, once a request that was taken up is saved or left', () => {
  showDate('2026-12-26');
  startBooking({ date: '2026-12-26' });
  changeBooking({ name: 'Budi' });
  startBooking(request);
  // Has to come after startBooking, which remembers the date shown at that moment. The other way
  // round, Budi would come back on the 28th.
  showDate('2026-12-28');
  changeBooking({ note: 'Poni' });
  // Another tap on the same request.
  startBooking(request);
  // The note is still there because startBooking leaves the draft alone when it already belongs to
  // the same request, and only opens the paper.
  expect([getBookingDraft()?.name, getBookingDraft()?.note]).toEqual(['Wati', 'Poni']);
  dropBooking();
  expect(shown()).toEqual(['Budi', '2026-12-26', 'new']);
  dropBooking();
  expect(shown()).toEqual([undefined, '2026-12-26', 'list']);
});

test('a visit whose answer comes after a request was taken up doesn’t come back to be booked twice', () => {
  startBooking({ date: '2026-12-26', name: 'Budi' });
  const saving = getBookingDraft()!.id;
  startBooking(request);
  // Budi is set aside by now, so his id removes him from there and leaves Wati in hand. The next
  // drop then has nobody to bring back.
  dropBooking(saving);
  expect(getBookingDraft()?.name).toBe('Wati');
  dropBooking();
  expect(shown()).toEqual([undefined, null, 'list']);
});

test('a guest who hasn’t said yet what they want stays while something is typed about others', () => {
  const service = {
    itemId: 'cut',
    variantId: null,
    name: 'Potong',
    priceMinor: 1,
    durationMin: 30,
    bufferMin: 0,
  };
  const add = (guest: number) => addService(guest, { ...service, modifierIds: [] });
  const guests = () => getBookingDraft()!.guests.map(({ name, lines }) => `${name}${lines.length}`);
  startBooking({ date: '2026-12-26' });
  add(0);
  changeBooking({ guests: [...getBookingDraft()!.guests, { name: '', lines: [] }] });
  changeGuest(0, () => ({ name: 'Kiki' }));
  add(1);
  expect(guests()).toEqual(['Kiki1', '1']);
  // This guest goes from one line to none and has no name, so they are removed. Before add(1) they
  // were just as empty but stayed, as they had no line to lose.
  changeLine(1, getBookingDraft()!.guests[1]!.lines[0]!.localId, null);
  expect(guests()).toEqual(['Kiki1']);
});

test.each([
  ['three minutes', 3, 'Pak Surya', undefined],
  ['an hour', 60, '', 'Pak Surya'],
  ['a night', 24 * 60, '', undefined],
])(
  'after %s the next tap goes on with whoever is still on the phone, and with nobody else',
  (_, minutes, name, left) => {
    vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-30T08:00:00Z') });
    startBooking({ date: '2026-12-30' });
    changeBooking({ name: 'Pak Surya' });
    // The pause counts from changeBooking, the last call that set typedAt. Three minutes is below
    // the limit of ten, so the draft goes on; after an hour it is moved to the left store.
    vi.setSystemTime(Date.now() + minutes * 60_000);
    startBooking({ date: '2026-12-30', startMin: 600, staffId: 'candra' });
    expect(getBookingDraft()?.name).toBe(name);
    expect(renderHook(useLeftBooking).result.current?.name).toBe(left);
    if (left) {
      takeUpLeft();
      // The name comes from the booking that was left, the hour and the person from the later tap.
      expect(getBookingDraft()).toMatchObject({ name: left, startMin: 600, staffId: 'candra' });
    }
    vi.useRealTimers();
  },
);

test('a day that somebody has looked up is theirs until the next one begins', () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-30T12:00:00Z') });
  showDate('2026-12-31');
  openPaper({ kind: 'booking', id: 'wati' });
  // No time has passed since the date was looked up, so this call has to keep both the date and
  // the paper.
  beginDay();
  expect(schedule.get()).toMatchObject({ date: '2026-12-31', paper: { kind: 'booking' } });
  vi.setSystemTime(new Date('2027-01-02T02:00:00Z'));
  beginDay();
  expect(schedule.get()).toMatchObject({ date: null, paper: { kind: 'list' } });
  vi.useRealTimers();
});
