/*
 * Tests the paper together with the real draft store and the real plan, judging mostly by what the
 * save button says. Each test first fills the store, then renders, and then presses what a cashier
 * would press. The day and the present moment are fixed, so the hours on offer do not depend on
 * when the tests run.
 */
import { aDay, DATE, ms } from '@meradin/domain/booking/day/day.fixture';
import { act, fireEvent, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import type { ShownDay } from '../../api/booking/bookingOverlay';
import { renderInTill } from '../../testing/renderInTill';
import { addService, changeBooking, startBooking, useBookingDraft } from './bookingDraft';
import { NewBookingPaper } from './NewBookingPaper';
import { usePlan } from './usePlan';

/**
 * The cast goes through `unknown`, so the compiler will not tell when the fixture lacks a field of
 * `ShownDay`.
 */
const day = aDay([]) as unknown as ShownDay;
/**
 * The plan and the paper get the same moment, so both agree on which hours are over.
 */
const now = ms('11:40');

/**
 * Reads the draft from the store as the app does. `startBooking` has to come before the render, or
 * there is no draft to assert.
 */
function Paper({ isToday }: { isToday: boolean }) {
  const draft = useBookingDraft()!;
  const plan = usePlan(day, draft, now);
  const about = { outletId: 'cikini', day, draft, plan, isToday, now, credits: [] };
  return <NewBookingPaper {...about} />;
}

const cut = {
  itemId: 'cut',
  variantId: null,
  name: 'Potong',
  priceMinor: 50_000,
  durationMin: 30,
  bufferMin: 0,
  modifierIds: [],
};
const says = () => screen.getByTestId('bk-save').textContent;

test('the button says for which day a visit is saved, today as well', () => {
  startBooking({ date: DATE, name: 'Bu Sari', startMin: 16 * 60 });
  addService(0, cut);
  const { rerender } = renderInTill(<Paper isToday />);
  expect(says()).toBe('Simpan booking hari ini, 16.00');
  // The draft is untouched; only the wording for the day may change.
  rerender(<Paper isToday={false} />);
  expect(says()).toBe('Simpan booking Rab 28, 16.00');
});

test('who comes once the outlet has closed takes an hour below the usual ones, which stay in reach', () => {
  startBooking({ date: DATE, name: 'Bu Sari', startMin: 16 * 60 });
  addService(0, cut);
  renderInTill(<Paper isToday />);
  const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
  expect(screen.queryByRole('button', { name: '21.30' })).toBeNull();
  press('Di luar jam buka');
  press('21.30');
  expect(says()).toBe('Simpan booking hari ini, 21.30');
  press('Di luar jam buka');
  // Closing the switch hides the outside hours again, even though one of them is chosen.
  expect(screen.queryByRole('button', { name: '21.30' })).toBeNull();
  press('12.00');
  expect(says()).toBe('Simpan booking hari ini, 12.00');
});

test('a visit before the outlet opened is written down once it is over', () => {
  // 05.00 is already past at 11:40, and `anyHour` is false, so the paper has to ask before it
  // accepts the hour.
  startBooking({ date: DATE, name: 'Bu Sari', startMin: 5 * 60, anyHour: false });
  addService(0, cut);
  renderInTill(<Paper isToday />);
  fireEvent.click(screen.getByRole('button', { name: 'Tetap 05.00' }));
  expect(says()).toBe('Simpan booking hari ini, 05.00');
});

test('an hour outside is only lost while the one who was taken is wanted', () => {
  const taken = { staffId: 'andi', fromMs: ms('05:00'), untilMs: ms('06:30') };
  startBooking({ date: DATE, name: 'Bu Sari', startMin: 5 * 60, anyHour: true });
  addService(0, cut);
  changeBooking({ taken });
  renderInTill(<Paper isToday />);
  // The line is planned for somebody else here, so the taken time does not stand in its way.
  expect(screen.queryByTestId('bk-lost')).toBeNull();
  fireEvent.click(screen.getByRole('button', { name: 'Potong, Budi, 30 menit' }));
  fireEvent.click(screen.getByRole('button', { name: 'Andi' }));
  // Put in again once the taken person is wanted. `act` is needed because the store changes
  // outside of an event; the next hour is then the end of the taken time, 06.30.
  act(() => changeBooking({ taken }));
  expect(screen.getByTestId('bk-take-next').textContent).toBe('Ambil jam 06.30');
});
