/*
 * Sells at a barber's on a test server, then draws the card as the owner of that shop and reads
 * its text. The sales must be in and the till paired before the card is drawn, as it asks the
 * server for its figures.
 */
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { openBarber } from '../../../server/src/service/barber.fixture';
import { pairSelfFromSession } from '../../api/device/pairing';
import { recordFetchOutcome } from '../../api/online/onlineStatus';
import { setSession } from '../../session/merchantSession';
import { SessionContext } from '../../session/SessionContext';
import { anAccount } from '../../session/shop.fixture';
import { enterAsOwner } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { ServicePeopleCard } from './ServicePeopleCard';

const server = await startTillServer();

test('whoever earned most stands first, with what they did for it', async () => {
  const { shop, line, sell } = await openBarber(server);
  await sell([line('Potong dewasa', 50_000, 'Andi')]);
  // Budi sells after Andi and still has to stand first, so the order can't come from the sales.
  // The same cut brings both 25.000, and the pomade adds 3.500 for Budi without counting as a
  // service.
  await sell([line('Potong dewasa', 50_000, 'Budi Hartono'), line('Pomade', 85_000, 'Budi Hartono')]);
  recordFetchOutcome(true);
  await setSession(anAccount(shop));
  await pairSelfFromSession(shop.outlet.id);
  const today = businessToday(Date.now(), outletClock(shop.outlet));
  const onOpen = vi.fn();
  // What is unpaid is asked for only with the permission to pay commissions, which the owner's
  // session brings.
  renderInTill(
    <SessionContext value={{ session: enterAsOwner(anAccount(shop)), signOutForKitchen: vi.fn() }}>
      <ServicePeopleCard
        source={{ params: { from: today, to: today }, follows: 0 }}
        at={undefined}
        outletId={shop.outlet.id}
        onOpen={onOpen}
      />
    </SessionContext>,
  );
  const card = await screen.findByTestId('dasbor-service-people');
  // What is owed comes with an answer of its own.
  await waitFor(() =>
    expect(card.textContent).toMatch(
      /Komisi.*Budi H.*1 layanan · belum dibayar 28\.50028\.500.*Andi.*25\.000/,
    ),
  );
  // This word is the unit in the head of the card, the part that opens the report.
  fireEvent.click(screen.getByText('Komisi'));
  expect(onOpen).toHaveBeenCalled();
});
