/*
 * Checks who is preselected when the sheet for a new outlet opens, with two accountants and a
 * cashier who differ in role or in the outlets they have.
 */
import { fireEvent, screen } from '@testing-library/react';
import { test } from 'vitest';
import { outlets } from '../../../../server/src/outlet/outlets';
import { openShop } from '../../../session/shop.fixture';
import { renderInTill } from '../../../testing/renderInTill';
import { startTillServer } from '../../../testing/startTillServer';
import { NewOutletButton } from './NewOutlet';

const server = await startTillServer();

test('whoever keeps the books of all outlets gets the new one, who was to see one stall doesn’t', async () => {
  const { shop } = await openShop(server);
  const { outlet, db } = shop;
  // A copy of the first outlet under a new id, so that having all outlets means having two.
  const stall = db.insert(outlets, { ...db.get(outlets, outlet.id), id: crypto.randomUUID() });
  await shop.staff('accountant', { display_name: 'Bu Ratna', outlet_ids: [outlet.id, stall.id] });
  await shop.staff('accountant', { display_name: 'Pak Dedi', outlet_ids: [stall.id] });
  await shop.staff('cashier', { display_name: 'Rani', outlet_ids: [outlet.id, stall.id] });
  renderInTill(<NewOutletButton outlet={outlet} />);
  fireEvent.click(screen.getByRole('button', { name: 'Tambah outlet' }));
  // Waits for staff and outlets to load. The chips and the choice are set together, so the other
  // two can then be looked up without waiting.
  await screen.findByRole('button', { name: 'Bu Ratna', pressed: true });
  for (const name of ['Pak Dedi', 'Rani']) screen.getByRole('button', { name, pressed: false });
});
