import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { reservations } from '../../../server/src/booking/rows';
import { rentOut } from '../../../server/src/rental/hall.fixture';
import { floorTables } from '../../../server/src/tables/tables';
import { createReservation, refreshReservationsCache } from '../../api/booking/reservations';
import { newClientEventId } from '../../api/write/clientEventId';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { desk, editReservation, newGuest, useDesk } from '../desk';
import { GuestForm, type GuestFormProps } from './GuestForm';

const server = await startTillServer();

function Form(props: Omit<GuestFormProps, 'draft'>) {
  const { draft } = useDesk();
  return draft && <GuestForm draft={draft} {...props} />;
}

test('guests who take the next unit, since theirs was just promised to others, have it for as long as they wanted', async () => {
  const { person, shop } = await openShop(server);
  await signInWith(person, '1234');
  const { db, outlet } = shop;
  const tables = ['M1', 'M2'].map((code) =>
    db.insert(floorTables, { outlet_id: outlet.id, code, cleaning_status: 'clean' }),
  );
  const [first, second] = tables.map(({ id }) => id);
  rentOut(db, outlet.id, [first!, second!]);
  const at = Date.now() + 26 * 3_600_000;
  await createReservation({
    client_event_id: newClientEventId(),
    outlet_id: outlet.id,
    contact_name: 'Budi',
    party_size: 2,
    reserved_for: new Date(at).toISOString(),
    table_id: first!,
    hold_minutes: 60,
  });
  newGuest('reservation', { name: 'Andi', day: 1, at, tableId: first!, minutes: 90 });
  renderInTill(<Form tables={tables} kindOf={() => 'biliar'} UnitPart={() => null} />);
  fireEvent.click(await screen.findByTestId('guest-save'));
  fireEvent.click(await screen.findByRole('button', { name: 'Pakai meja M2' }));
  await vi.waitFor(() =>
    expect(db.first(reservations, { contact_name: 'Andi' })).toMatchObject({
      table_id: second,
      ends_at: new Date(at + 90 * 60_000).toISOString(),
    }),
  );
});

test.each([
  ['says so', true],
  ['isn’t heard of', false],
])(
  'guests whom another till has moved stay where they are when one more comes, also where that %s',
  async (_, isHeard) => {
    const { person, shop } = await openShop(server);
    await signInWith(person, '1234');
    const { db, outlet } = shop;
    const [five, six] = ['5', '6'].map((code) =>
      db.insert(floorTables, { outlet_id: outlet.id, code, cleaning_status: 'clean' }),
    );
    const at = (hours: number) =>
      new Date(Math.ceil(Date.now() / 3_600_000 + hours) * 3_600_000).toISOString();
    const row = await createReservation({
      client_event_id: newClientEventId(),
      outlet_id: outlet.id,
      contact_name: 'Dodi',
      party_size: 2,
      reserved_for: at(25),
      table_id: five!.id,
    });
    editReservation(row, 1);
    renderInTill(<Form tables={[five!, six!]} />);
    fireEvent.click(await screen.findByRole('button', { name: '4' }));
    const moved = { reserved_for: at(27), table_id: six!.id };
    expect((await shop.owner.patch(`/v1/reservations/${row.id}`, moved)).status).toBe(200);
    if (isHeard) {
      await refreshReservationsCache(outlet.id);
      await vi.waitFor(() => expect(desk.get().draft).toMatchObject({ size: 4, tableId: six!.id }));
    }
    fireEvent.click(screen.getByTestId('guest-save'));
    await vi.waitFor(() => expect(db.get(reservations, row.id)).toMatchObject({ ...moved, party_size: 4 }));
  },
);
