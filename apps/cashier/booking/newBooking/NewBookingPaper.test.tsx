import { aDay, DATE, ms } from '@meradin/domain/booking/day/day.fixture';
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import type { ShownDay } from '../../api/booking/bookingOverlay';
import { renderInTill } from '../../testing/renderInTill';
import { addService, startBooking, useBookingDraft } from './bookingDraft';
import { NewBookingPaper } from './NewBookingPaper';
import { usePlan } from './usePlan';

const day = aDay([]) as unknown as ShownDay;
const now = ms('11:40');

function Paper({ isToday }: { isToday: boolean }) {
  const draft = useBookingDraft()!;
  const plan = usePlan(day, draft, now);
  const about = { outletId: 'cikini', day, draft, plan, isToday, now, credits: [] };
  return <NewBookingPaper {...about} />;
}

test('the button says for which day a visit is saved, today as well', () => {
  startBooking({ date: DATE, name: 'Bu Sari', startMin: 16 * 60 });
  const cut = {
    itemId: 'cut',
    variantId: null,
    name: 'Potong',
    priceMinor: 50_000,
    durationMin: 30,
    bufferMin: 0,
  };
  addService(0, { ...cut, modifierIds: [] });
  const { rerender } = renderInTill(<Paper isToday />);
  const says = () => screen.getByTestId('bk-save').textContent;
  expect(says()).toBe('Simpan booking hari ini, 16.00');
  rerender(<Paper isToday={false} />);
  expect(says()).toBe('Simpan booking Rab 28, 16.00');
});
