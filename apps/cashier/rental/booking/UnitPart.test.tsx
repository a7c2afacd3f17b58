import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { reservations } from '../../../server/src/booking/rows';
import { rentalPackages } from '../../../server/src/rental/configRows';
import { rentOut } from '../../../server/src/rental/hall.fixture';
import { floorTables } from '../../../server/src/tables/tables';
import { reloadRentalConfig } from '../../api/rental/rentalConfig';
import { changeDesk, desk, editReservation, newGuest, useDesk } from '../../booking/desk';
import { GuestForm, type GuestFormProps } from '../../booking/guestForm/GuestForm';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { UnitPart } from './UnitPart';

const server = await startTillServer();

function Form({ tables }: Pick<GuestFormProps, 'tables'>) {
  const { draft } = useDesk();
  return draft && <GuestForm draft={draft} tables={tables} kindOf={() => 'biliar'} UnitPart={UnitPart} />;
}

test('the afternoon’s package isn’t booked for the evening, unless it was', async () => {
  const { person, shop } = await openShop(server);
  await signInWith(person, '1234');
  const { db, outlet } = shop;
  const table = db.insert(floorTables, { outlet_id: outlet.id, code: 'M1', cleaning_status: 'clean' });
  const { twoHours } = rentOut(db, outlet.id, [table.id]);
  const name = 'Paket siang';
  db.update(rentalPackages, twoHours.id, {
    name,
    sales_days: 127,
    sales_start_min: 600,
    sales_end_min: 1_020,
  });
  await reloadRentalConfig();
  const tomorrow = new Date(Date.now() + 86_400_000).toISOString().slice(0, 10);
  const [afternoon, evening] = ['15:00', '19:00'].map((at) => Date.parse(`${tomorrow}T${at}+07:00`));
  const chosen = () => desk.get().draft?.packageId;
  newGuest('reservation', { name: 'Andi', day: 1, at: afternoon!, tableId: table.id });
  renderInTill(<Form tables={[table]} />);
  fireEvent.click(await screen.findByText(name));
  const move = (at?: number) => changeDesk({ draft: { ...desk.get().draft!, at: at! } });
  move(evening);
  await screen.findByText(`${name}: Tidak dijual jam ini`);
  expect(chosen()).toBeNull();
  move(afternoon);
  await vi.waitFor(() => expect(chosen()).toBe(twoHours.id));

  fireEvent.click(screen.getByTestId('guest-save'));
  const saved = () => db.first(reservations, { contact_name: 'Andi' });
  await vi.waitFor(() => expect(saved()?.rental_package_id).toBe(twoHours.id));
  const reserved_for = new Date(evening!).toISOString();
  editReservation(db.update(reservations, saved()!.id, { reserved_for }), 1);
  await screen.findByText(name);
  expect(chosen()).toBe(twoHours.id);
});
