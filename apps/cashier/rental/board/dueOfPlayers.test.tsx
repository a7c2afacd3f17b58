/*
 * Checks dueOfPlayers against a real bill, through the till's own screens, outbox and a test
 * server. A small component prints three sums, which are compared twice: once while the overtime
 * is only owed, and again after it has been billed and the two bills merged.
 */
import { act, screen } from '@testing-library/react';
import { afterEach, test, vi } from 'vitest';
import { rentalCategories } from '../../../server/src/rental/configRows';
import { rentOut } from '../../../server/src/rental/hall.fixture';
import { rentalPlayers } from '../../../server/src/rental/rows';
import { floorTables } from '../../../server/src/tables/tables';
import { fetchActiveTabs } from '../../api/bills/tabsCache';
import { mergeTabInto } from '../../api/bills/tabsMerge';
import { drain } from '../../api/outbox/drain';
import { reloadRentalConfig } from '../../api/rental/rentalConfig';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { billOvertime } from '../bill/overtime';
import { refreshRentalBoard, rentalNow } from '../session/rentalStore';
import { startRental } from '../session/rentalWrites';
import { useRentalView } from '../session/useRentalBoard';
import { dueOfPlayers } from './dueOfPlayers';
import { useBillDue } from './useBillDue';

const server = await startTillServer();
// Puts the real clock back even when the test fails halfway.
afterEach(() => vi.useRealTimers());

/** What one, all, and their first bill as it stands come to. */
function Due({ outletId }: { outletId: string }) {
  const due = useBillDue(outletId);
  const [session] = useRentalView(outletId).sessions;
  // Nothing is printed until the board has a session, so findByText waits for the sums.
  if (!session) return null;
  const { players } = session;
  const of = (some = players) => dueOfPlayers(session, some, rentalNow(outletId), due);
  return [of(players.slice(0, 1)), of(), due(players[0]!.order_id)].join();
}

test('players are told what their payment will ask for: with the time past their tickets, before and after they share a bill', async () => {
  const { shop, person } = await openShop(server);
  await signInWith(person, '1234');
  const { db, outlet } = shop;
  const table = db.insert(floorTables, { outlet_id: outlet.id, code: 'M1', cleaning_status: 'clean' });
  const { category, ticket } = rentOut(db, outlet.id, [table.id]);
  // Has to come before the config is reloaded, or the till would go on without overtime for
  // tickets.
  db.update(rentalCategories, category.id, { ot_ticket_overtime: true, ot_ticket_grace_minutes: 5 });
  await reloadRentalConfig();
  const read = () => Promise.all([refreshRentalBoard(outlet.id), fetchActiveTabs(outlet.id)]);
  await read();
  const players = [{ label: 'Dewi', memberCustomerId: null }];
  const of = { outletId: outlet.id, tableId: table.id, mode: 'open_table' as const, packageId: ticket.id };
  await startRental({ ...of, players, nowSec: rentalNow(outlet.id) });
  // The start waits in the outbox: it has to reach the server before the next read can bring the
  // session back.
  await drain({ sendWhileOffline: true });
  await read();
  // Seventy minutes on, past the ticket. Only Date is faked, so the timers that findByText waits
  // with keep running.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 70 * 60_000 });
  renderInTill(<Due outletId={outlet.id} />);
  // The first player owes 27500: 22000 on the bill and 5500 of overtime not yet on it. Both owe 2
  // × 27500 = 55000.
  await screen.findByText('27500,55000,22000');

  const [own, dewi] = db.list(rentalPlayers, {});
  await act(async () => {
    // Billed before the merge, so that the overtime stands on both bills when they become one.
    await Promise.all([own!, dewi!].map(({ order_id }) => billOvertime(order_id)));
    await mergeTabInto(own!.order_id, dewi!.order_id);
    await read();
  });
  // Now one bill holds it all, 2 × 22000 + 2 × 5500, so asking for one player, for both or for the
  // bill gives the same sum.
  await screen.findByText('55000,55000,55000');
});
