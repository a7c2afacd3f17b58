/*
 * Follows a cart that holds services of a visit while the booking behind it changes to paid. Each
 * test fills the shared cart store first, draws a component that does nothing but run the hook,
 * and draws it again with a changed booking, which sets off the hook's effect. What is left is
 * then read from the store, not from the screen.
 */
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import type { ShownBooking } from '../../api/booking/bookingOverlay';
import { getCart, swapCart } from '../../cart/cartStore';
import { aCartLine } from '../../order/cartLine.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { useVisitPaid } from './useVisitPaid';

const line = (id: string, guest_no: number) => ({ id, guest_no, cancelled_at: null });
const visit = (more: Partial<ShownBooking>) =>
  ({
    id: 'visit',
    contact_name: 'Rina',
    status: 'arrived',
    lines: [line('cut', 1), line('shave', 2)],
    order_id: null,
    dp_paid: 0,
    ...more,
  }) as unknown as ShownBooking;

function Till({ booking }: { booking: ShownBooking }) {
  useVisitPaid({ bookings: [booking] });
  return null;
}

// A visit that is done takes both services off, and the pomade stays because it has no
// `bookingLineId`; the cart then lets go of the visit. With `paid_guests: [1]` only the cut of
// guest 1 goes, so the visit stays on the cart for the shave.
test.each([
  ['all of it', { status: 'done' as const }, ['pomade'], null],
  ['the first guest', { paid_guests: [1] }, ['shave', 'pomade'], 'visit'],
])(
  'when another till has taken the money for %s, only the rest is still to be paid here',
  async (_, more, left, id) => {
    swapCart({
      bookingId: 'visit',
      order: [
        aCartLine({ name: 'cut', bookingLineId: 'cut' }),
        aCartLine({ name: 'shave', bookingLineId: 'shave' }),
        aCartLine({ name: 'pomade' }),
      ],
    });
    const { rerender } = renderInTill(<Till booking={visit({})} />);
    expect(getCart().order).toHaveLength(3);
    rerender(<Till booking={visit(more)} />);
    await screen.findByText(/^Rina sudah bayar/);
    expect([getCart().order.map(({ name }) => name), getCart().bookingId]).toEqual([left, id]);
  },
);

// Guest 2 has the shave, which isn't in this cart, so no line comes off and only `paidToDate`
// falls from 20,000 to 0.
test('a deposit that another guest has used isn’t taken off again', async () => {
  swapCart({
    bookingId: 'visit',
    paidToDate: 20_000,
    order: [aCartLine({ name: 'cut', bookingLineId: 'cut' })],
  });
  const { rerender } = renderInTill(<Till booking={visit({ dp_paid: 20_000 })} />);
  expect(getCart().paidToDate).toBe(20_000);
  rerender(<Till booking={visit({ dp_paid: 20_000, order_id: 'bill', paid_guests: [2] })} />);
  expect([getCart().paidToDate, getCart().order.length]).toEqual([0, 1]);
});
