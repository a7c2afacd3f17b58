import { act, fireEvent, screen, waitFor, within } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { resources } from '../../server/src/resources';
import { refreshMkInbox } from '../api/marketplace/marketplaceOrders';
import { refreshOutletsCache } from '../api/outlet/outlets';
import { emitStreamSignal } from '../api/stream/streamSignals';
import { SessionContext } from '../session/SessionContext';
import { cutConnection, openShop } from '../session/shop.fixture';
import { signInWith } from '../session/signInWith';
import { getStaffSession } from '../session/staffSession';
import { setWebChime } from '../shell/newOrderChime';
import { renderInTill } from '../testing/renderInTill';
import { startTillServer } from '../testing/startTillServer';
import { anId, anOrder, openMarketplace, UMBRELLAS } from './marketplace.fixture';
import { OnlineOrderNews } from './OnlineOrderNews';
import { OnlineOrdersView } from './OnlineOrdersView';

const { market, routes } = openMarketplace();
const server = await startTillServer({ resources: [...resources, routes] });
const untouched = structuredClone(market);
beforeEach(() => void Object.assign(market, structuredClone(untouched)));

async function open() {
  const { shop, person } = await openShop(server, { vertical: 'retail' });
  await refreshOutletsCache();
  await signInWith(person, '1234');
  const session = { session: getStaffSession()!, signOutForKitchen: async () => {} };
  renderInTill(
    <SessionContext value={session}>
      <OnlineOrderNews />
      <OnlineOrdersView />
    </SessionContext>,
  );
  return shop;
}

const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));
const more = (outcome: string) =>
  fireEvent.click(
    within(screen.getByRole('group', { name: outcome })).getByRole('button', { name: /Tambah/ }),
  );

async function openReturn() {
  const shop = await open();
  fireEvent.click(await screen.findByRole('button', { name: 'Selesai 1' }));
  press('Catat barang retur');
  return shop;
}

test('what came back is written down once, though the answer got lost and an older list arrives late', async () => {
  const shop = await openReturn();
  more('Masih bagus');
  more('Rusak');
  more('Tidak kembali');
  screen.getByText('1 Payung rusak, rugi Rp 32.000');
  screen.getByText('1 Payung tidak kembali, klaim Rp 55.000 ke Shopee');

  server.fail(/outcome$/, { dropAnswer: true }, { times: 1 });
  press('Simpan');
  await screen.findByText(/belum menjawab/);
  // Nobody may change what may have arrived.
  expect(screen.queryByRole('button', { name: /Tambah/ })).toBeNull();
  const after = market.task;
  market.task = untouched.task;
  server.fail('/v1/marketplace/orders', { delay: 500 }, { times: 1 });
  const late = refreshMkInbox(shop.outlet.id);
  await new Promise((done) => setTimeout(done, 100));
  market.task = after;
  press('Kirim lagi');
  await screen.findByText('Barang retur dicatat');
  await act(() => late);
  expect(market.outcomes).toMatchObject([
    { lines: { [UMBRELLAS]: { good: 1, damaged: 1, not_returned: 1 } }, claim_case_no: '' },
  ]);
  expect(screen.queryByRole('button', { name: 'Catat barang retur' })).toBeNull();
});

test('whoever is slower reads what the other till wrote down, and begins anew', async () => {
  await openReturn();
  const [line] = market.task.lines;
  press('Semua kembali dan masih bagus');
  market.task = {
    ...market.task,
    lines: [{ ...line!, recorded: { good: 0, damaged: 2, not_returned: 0 } }],
  };
  press('Simpan');
  await screen.findByText(/ada orang lain yang mencatat/);
  screen.getByText('2 sudah dicatat rusak');
  expect(screen.getByRole('button', { name: 'Simpan' }).getAttribute('aria-disabled')).toBe('true');
  press('Semua kembali dan masih bagus');
  press('Simpan');
  await screen.findByText('Barang retur dicatat');
  expect(market.outcomes.map(({ lines }) => lines[UMBRELLAS])).toEqual([
    { good: 1, damaged: 0, not_returned: 0 },
  ]);
});

test('the most urgent parcel comes first, says what is missing, and stays readable without a connection', async () => {
  const inHours = (hours: number) => new Date(Date.now() + hours * 3_600_000).toISOString();
  market.toPack = [
    anOrder(3, {
      ship_by_at: inHours(30),
      items: [{ name: 'Gelas', title: 'Gelas', quantity: 1, cancelled: 0 }],
    }),
    anOrder(4, { ship_by_at: inHours(-2.5), external_order_no: 'INV/1/ABC123' }),
  ];
  market.short = [{ order_ids: [anId(3)], item_variant_id: anId(30), name: 'Gelas', need: 1, recorded: 0 }];
  await open();
  fireEvent.click(await screen.findByRole('button', { name: 'Dikemas 2' }));
  const cards = () => screen.getAllByTestId(/^online-order-/).map(({ textContent }) => textContent);
  expect(cards()).toEqual([expect.stringMatching(/#ABC123/), expect.stringMatching(/perlu 1, tercatat 0/)]);
  const mend = cutConnection(server);
  await screen.findByTestId('online-orders-offline');
  expect(cards()).toHaveLength(2);
  mend();
});

test('the till rings for what is new since it looked, not for what waited before', async () => {
  const ring = vi.fn();
  setWebChime(ring);
  market.count = { count: 5, shops: 1, packer: 2, to_pack: 3 };
  const { outlet } = await open();
  await screen.findByRole('button', { name: 'Selesai 1' });
  const changed = () => emitStreamSignal(outlet.id, { kind: 'marketplace_orders_changed' });
  changed();
  await new Promise((done) => setTimeout(done, 600));
  expect(ring).not.toHaveBeenCalled();
  market.count = { count: 6, shops: 1, packer: 2, to_pack: 4 };
  changed();
  changed();
  await waitFor(() => expect(ring).toHaveBeenCalledTimes(1));
});
