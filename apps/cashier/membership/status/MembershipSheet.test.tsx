/*
 * Drives the membership sheet through MembershipCard against a running till server and then reads
 * the result from the shop's database. openMembership prepares a shop, a plan, a customer and one
 * membership, renders the card and opens the sheet. The tests then press what a cashier would
 * press, so the card, the sheet, the write and the server are checked together.
 */
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { expect, test, vi } from 'vitest';
import { aCustomer, aPlan } from '../../../server/src/membership/gym.fixture';
import { addMembership, memberships } from '../../../server/src/membership/rows';
import { refreshMemberships } from '../../api/membership/memberships';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { SessionContext } from '../../session/SessionContext';
import { anAccount, openShop } from '../../session/shop.fixture';
import { enterAsOwner } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { MembershipCard } from './MembershipCard';

const server = await startTillServer();

/**
 * A calendar date in UTC, counted from now: day(-10) is ten days ago, day(20) twenty days ahead.
 */
const day = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString().slice(0, 10);

/**
 * The plan stored here does not allow freezing, so the sheet opens on moving the end, and the
 * reason field is there without choosing a tab.
 */
async function openMembership(ends_on: string, visits_per_cycle = 0) {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  const { shop } = await openShop(server, { vertical: 'service', modules: ['member_bulanan'] });
  await saveCachedOutlets([shop.outlet]);
  const { id: plan_item_id } = aPlan(shop.db);
  const customer_id = aCustomer(shop.db);
  const now = new Date().toISOString();
  const { id } = addMembership(
    shop.db,
    {
      customer_id,
      plan_item_id,
      plan_name: 'Bulanan',
      member_no: 'M-1',
      kind: 'opening',
      periods: 1,
      plan: { duration_unit: 'months', duration_value: 1, visits_per_cycle },
      outlet_id: shop.outlet.id,
      starts_on: day(-10),
      ends_on,
      sold_at: now,
    },
    now,
  );
  // Two months ago.
  shop.db.update(memberships, id, { cycle_start: day(-60), visits_used: 5 });
  // The cast lets the card do with an id and a name; the id must be the customer the membership
  // was added for.
  const member = { id: customer_id, name: 'Rina Sari' } as Parameters<typeof MembershipCard>[0]['member'];
  renderInTill(
    <SessionContext value={{ session: enterAsOwner(anAccount(shop)), signOutForKitchen: vi.fn() }}>
      <MembershipCard member={member} outletId={shop.outlet.id} onChanged={() => {}} />
    </SessionContext>,
  );
  fireEvent.click(await screen.findByRole('button', { name: /Bulanan,/ }));
  return { shop, id };
}

test('a week more is given once, also when its answer is lost and the new end shows already', async () => {
  const { shop, id } = await openMembership(day(20));
  fireEvent.change(await screen.findByLabelText('Alasannya'), { target: { value: 'Sakit' } });
  const press = () => fireEvent.click(screen.getByRole('button', { name: /^Berlaku sampai/ }));
  // The first answer is dropped once, so the till sees a failure although the change may already
  // be stored.
  server.fail(`/v1/memberships/${id}/change`, { dropAnswer: true }, { times: 1 });
  press();
  await screen.findByRole('alert');
  // The very same goes out again: what somebody typed now would be lost.
  expect(screen.getByLabelText<HTMLInputElement>('Alasannya').readOnly).toBe(true);
  // Brings the moved end into the till before the second press. Counting seven days from that row
  // would give day(34); the test expects day(27).
  await refreshMemberships(shop.outlet.id);
  press();
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(shop.db.get(memberships, id).ends_on).toBe(day(27));
});

test('a membership can be ended today, and no earlier', async () => {
  const { shop, id } = await openMembership(day(3));
  fireEvent.change(await screen.findByLabelText('Alasannya'), { target: { value: 'Pindah' } });
  // The stepper starts at +7, so fourteen presses would reach -7, well before today. Its lower
  // bound has to stop them.
  for (let days = 0; days < 14; days += 1)
    fireEvent.click(screen.getByRole('button', { name: 'Kurangi satu' }));
  fireEvent.click(screen.getByRole('button', { name: /^Berlaku sampai/ }));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  // Compared with the outlet's own business day, which can differ from the UTC date that day(0)
  // gives.
  expect(shop.db.get(memberships, id).ends_on).toBe(businessToday(Date.now(), outletClock(shop.outlet)));
});

// The 5 used visits belong to a cycle that began 60 days ago. With 8 a month the card must show 8
// left, not 3; with 0 there is no number to count down from, so it shows the entries of this
// month.
test.each([
  [8, 'sisa 8 kunjungan'],
  [0, 'sudah 0 kali masuk bulan ini'],
])('a member’s page says what the door says, with %i visits a month', async (visits, said) => {
  await openMembership(day(20), visits);
  screen.getByRole('button', { name: new RegExp(said) });
});
