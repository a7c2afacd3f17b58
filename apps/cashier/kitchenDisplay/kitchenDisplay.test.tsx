import { randomUUID } from 'node:crypto';
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { orderItems, orders } from '../../server/src/bills/rows';
import { devices } from '../../server/src/core/identity';
import { outlets } from '../../server/src/outlet/outlets';
import { aLine, anOrder, aSale, openTill } from '../../server/src/testing/bills';
import { clockAt } from '../kit/format/clock';
import { currentPhase, enterPhase } from '../shell/boot/rootState';
import { renderInTill } from '../testing/renderInTill';
import { startTillServer } from '../testing/startTillServer';
import { KitchenDisplay } from './KitchenDisplay';
import { KitchenPairScreen } from './KitchenPairScreen';
import { loadKitchenPairing } from './kitchenPairing';
import { redeemKitchenCode } from './redeemKitchenCode';

const server = await startTillServer();

const type = (code: string) =>
  fireEvent.change(screen.getByRole('textbox', { name: /^Kode 6/ }), { target: { value: code } });
const press = async (name: string | RegExp) => fireEvent.click(await screen.findByRole('button', { name }));

test('a code makes a display of the device, on which the kitchen takes its work on', async () => {
  const { owner, outlet, db } = await server.business();
  const codeFor = async (device_kind: string): Promise<string> =>
    (await owner.post('/v1/devices/pairing-codes', { outlet_id: outlet.id, device_kind })).body.code;
  enterPhase('kitchenPair');
  const pairing = renderInTill(<KitchenPairScreen />);
  type('ZZZZZZ');
  await screen.findByText(/^Kodenya salah/);
  type(await codeFor('cfd'));
  await screen.findByText('Kode ini bukan untuk layar dapur.');
  type(await codeFor('kds'));
  await screen.findByText('Outlet ini tidak memakai layar dapur.');
  db.update(outlets, outlet.id, { uses_kds: true, utc_offset_min: 540 });
  const code = await codeFor('kds');
  type(` ${code.slice(0, 3).toLowerCase()}-${code.slice(3)}`);
  await waitFor(() => expect(currentPhase()).toBe('kitchen'));
  expect(await loadKitchenPairing()).toMatchObject({ outletId: outlet.id });
  pairing.unmount();

  const lines = ['Soto', 'Sate', 'Lumpia'].map((open_name) => aLine({ open_name }));
  const order = anOrder(outlet.id, { kitchen_print_client_mode: 'cashier', lines });
  const lumpia = (await owner.post('/v1/orders', order)).body.line_ids[2];
  const cancel = { client_event_id: randomUUID(), state: 'cancelled', reason: 'Salah pesan' };
  await owner.patch(`/v1/order-items/${lumpia}/kitchen-state`, cancel);
  const states = () =>
    db.list(orderItems, { cancelled_at: null }, { order: 'name' }).map((line) => line.kitchen_state);
  renderInTill(<KitchenDisplay />);
  // Its times are those of the outlet, wherever the tablet believes it is.
  await waitFor(() => expect(clockAt('2026-12-23T03:00:00Z', 'en')).toBe('12:00'));
  await press(/^Lihat /);
  await screen.findByText('BATAL');
  await press('Sate siap');
  await waitFor(() => expect(states()).toEqual(['ready', 'pending']));
  await press('Tutup');
  await press(/^Siap /);
  await waitFor(() => expect(states()).toEqual(['ready', 'ready']));
  // Whoever made the rest has seen it.
  expect(screen.queryByText(/batal/i)).toBeNull();
  await press(/ diantar$/);
  await waitFor(() => expect(states()).toEqual(['served', 'served']));
  await screen.findByText('Semua pesanan selesai');
  await press('Menu layar dapur');
  await press('Riwayat');
  await press(/^Kembalikan/);
  await waitFor(() => expect(states()).toEqual(['ready', 'ready']));
  await press('Tutup');

  const [display] = db.list(devices, { device_kind: 'kds', removed_at: null }, { order: '-paired_at' });
  await owner.delete(`/v1/devices/${display!.id}`);
  await press('Sambungkan lagi');
  await waitFor(() => expect(currentPhase()).toBe('kitchenPair'));
  expect(await loadKitchenPairing()).toBeNull();
});

test('two quick taps clear one old order, not the one that moves up', async () => {
  const shop = await server.business({ outlet: { uses_kds: true } });
  const { outlet, owner, db } = shop;
  const cashier = await openTill(shop);
  for (const open_name of ['Soto', 'Cappuccino']) {
    const lines = [aLine({ open_name })];
    await cashier.post('/v1/sales', aSale(outlet.id, { kitchen_print_client_mode: 'cashier', lines }));
  }
  const batch_sent_at = new Date(Date.now() - 2 * 3_600_000).toISOString();
  for (const { id } of db.list(orderItems)) db.update(orderItems, id, { batch_sent_at });
  const about = { outlet_id: outlet.id, device_kind: 'kds' };
  const { code } = (await owner.post('/v1/devices/pairing-codes', about)).body;
  expect(await redeemKitchenCode(code)).toBeNull();
  renderInTill(<KitchenDisplay />);
  await waitFor(() => expect(screen.getAllByRole('button', { name: /sudah diantar$/ })).toHaveLength(2));
  for (const left of [1, 1]) {
    fireEvent.click(screen.getAllByRole('button', { name: /sudah diantar$/ })[0]!);
    await waitFor(() => expect(screen.getAllByRole('button', { name: /sudah diantar$/ })).toHaveLength(left));
  }
  const states = () => db.list(orderItems).map(({ kitchen_state }) => kitchen_state);
  await waitFor(() => expect(states().sort()).toEqual(['pending', 'served']));
});

test('what is fetched later shows its hour until it is time to begin', async () => {
  const shop = await server.business({ outlet: { uses_kds: true } });
  const { outlet, owner, db } = shop;
  const cashier = await openTill(shop);
  const inMinutes = (minutes: number) => new Date(Date.now() + minutes * 60_000).toISOString();
  const [soon, later] = [inMinutes(14), inMinutes(90)];
  for (const wanted_at of [soon, later]) {
    const sale = aSale(outlet.id, { kitchen_print_client_mode: 'cashier', fulfillment_type: 'takeaway' });
    const { order_id } = (await cashier.post('/v1/sales', sale)).body;
    db.update(orders, order_id, { wanted_at });
  }
  const about = { outlet_id: outlet.id, device_kind: 'kds' };
  const { code } = (await owner.post('/v1/devices/pairing-codes', about)).body;
  expect(await redeemKitchenCode(code)).toBeNull();
  renderInTill(<KitchenDisplay />);
  await screen.findByText(clockAt(later, 'id'));
  expect(screen.getAllByText(/^(Baru|\d+ mnt)$/)).toHaveLength(1);
  expect(screen.queryByText(clockAt(soon, 'id'))).toBeNull();
});
