/*
 * Checks that the receipt and the stamp card name the same last day for a customer's stamps. The
 * receipt works it out ahead from the clock, while the card gets its stamps from a test server, so
 * both paths run against one database and one moment.
 */
import { USUAL_CARD } from '@meradin/domain/shift/stampCard';
import { screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { aCustomer } from '../../server/src/membership/gym.fixture';
import { stampMoves, stampPrograms } from '../../server/src/packs/stamps';
import { saveCachedOutlets } from '../api/outlet/outlets';
import { refreshStampCard } from '../api/packs/stampCards';
import { aCartLine } from '../order/cartLine.fixture';
import { openShop } from '../session/shop.fixture';
import { renderInTill } from '../testing/renderInTill';
import { startTillServer } from '../testing/startTillServer';
import { stampRows } from './receiptRows';
import { StampRow } from './StampRow';

const server = await startTillServer();

// Three months after 20 April is 20 July, and the last full day is the one before. At dawn the
// months are added to 28 February in UTC; the end falls on 29 May for the outlet, so 28 May is the
// last day.
test.each([
  ['a visit at noon', '2027-04-20T05:00:00Z', '19 Jul 2027'],
  // Still the day before by the server's time.
  ['one at dawn', '2027-02-28T23:00:00Z', '28 Mei 2027'],
])('stamps of %s are good until the day that receipt and card name', async (_when, at, day) => {
  // Only Date stands still; real timers keep running for the requests to the server.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(at) });
  const { shop } = await openShop(server, { vertical: 'service', modules: ['kartu_stempel'] });
  await saveCachedOutlets([shop.outlet]);
  shop.db.insert(stampPrograms, { ...USUAL_CARD, stamps_required: 4, expiry_months: 3 });
  const customer_id = aCustomer(shop.db);
  const order = [aCartLine({ cls: 'service' })];
  const card = async () => (await refreshStampCard(customer_id))!;
  const said = async (stampReward: object | null) =>
    stampRows({ order, stampReward } as Parameters<typeof stampRows>[0], await card())?.rows;

  // No stamp is stored yet, so this visit makes it 0 + 1.
  expect(await said(null)).toEqual([{ text: `Stempel 1 dari 4, s/d ${day}` }]);
  const move = { customer_id, kind: 'visit', order_id: null, payment_id: null } as const;
  shop.db.insert(stampMoves, { ...move, stamps: 5, at });
  // The reward takes 4 of the 5 stamps, and a visit that earns none names no day.
  expect(await said({})).toEqual([{ text: 'Stempel 1 dari 4' }]);
  renderInTill(<StampRow card={await card()} />);
  screen.getByText(new RegExp(`Berlaku sampai ${day}`));
});
