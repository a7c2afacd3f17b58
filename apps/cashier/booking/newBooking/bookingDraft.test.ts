import { beforeEach, expect, test } from 'vitest';
import { schedule, showDate } from '../schedule/scheduleStore';
import {
  addService,
  changeBooking,
  changeGuest,
  changeLine,
  dropBooking,
  getBookingDraft,
  startBooking,
} from './bookingDraft';

beforeEach(() => {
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
  showDate('2026-12-28');
  changeBooking({ note: 'Poni' });
  // Another tap on the same request.
  startBooking(request);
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
  changeLine(1, getBookingDraft()!.guests[1]!.lines[0]!.localId, null);
  expect(guests()).toEqual(['Kiki1']);
});
