import { aClose, aLine, anOrder, aSale, openTill } from '@meradin/server/testing/bills';
import { fireEvent, screen, waitFor, within } from '@testing-library/react';
import { useEffect, useReducer, useState } from 'react';
import { beforeEach, expect, test } from 'vitest';
import { orderNotes, payments } from '../../../server/src/bills/rows';
import { debts } from '../../../server/src/customers/debts';
import { customers } from '../../../server/src/customers/rows';
import { drain } from '../../api/outbox/drain';
import { emitStreamSignal } from '../../api/stream/streamSignals';
import { listRecentOrders, type RecentOrder } from '../../api/transactions/recentOrders';
import { linesFromBytes } from '../../printer/escposPreview';
import { DEFAULT_STATION } from '../../printer/printerDevice';
import { getPrintJobs } from '../../printer/queue';
import { setPrinterForStation } from '../../printer/registry';
import { AskedManager } from '../../session/approval/AskedManager';
import { SessionContext } from '../../session/SessionContext';
import { cutConnection, openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import type { StaffPinSession } from '../../session/types';
import { ShiftContext } from '../../shift/ShiftContext';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { aRecentOrder, aRecentPayment } from '../recentOrder.fixture';
import { TxDetail } from './TxDetail';

const server = await startTillServer();

let opened: Awaited<ReturnType<typeof openShop>>;
let session: StaffPinSession;
beforeEach(async () => {
  opened = await openShop(server);
  session = (await signInWith(opened.person, '1234')) as StaffPinSession;
  const { shop } = opened;
  await openTill(shop);
  await shop.owner.post('/v1/sales', aSale(shop.outlet.id));
});

/** The latest sale, read again whenever the detail says that it has changed. */
function LatestSale() {
  const outletId = opened.shop.outlet.id;
  const [order, setOrder] = useState<RecentOrder>();
  const [reads, readAgain] = useReducer((count: number) => count + 1, 0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: that is what the count is for
  useEffect(() => {
    void listRecentOrders({ outletId }).then(
      ([latest]) => setOrder(latest),
      // The test may be over before the answer is there.
      () => undefined,
    );
  }, [outletId, reads]);
  return (
    <>
      <button type="button" data-testid="read-anew" onClick={readAgain} />
      {order && <TxDetail order={order} onChanged={readAgain} />}
    </>
  );
}

function openSale(shiftOpenedAt: string | null, sale = <LatestSale />) {
  const shift = shiftOpenedAt && { outlet_id: opened.shop.outlet.id, opened_at: shiftOpenedAt };
  const gate = { shift, shiftPendingSync: false, closeAndExit: () => {} };
  return renderInTill(
    <SessionContext value={{ session, signOutForKitchen: async () => {} }}>
      <ShiftContext value={gate as never}>
        {sale}
        <AskedManager />
      </ShiftContext>
    </SessionContext>,
  );
}

/** Another till has done something, and the list brings the sale as it is now. */
function SaleReadAnew({ status }: Pick<RecentOrder, 'status'>) {
  const [order, show] = useState(() => aRecentOrder({ status }));
  const readAnew = () => show({ ...structuredClone(order), status: 'closed' });
  return (
    <>
      <button type="button" data-testid="read-anew" onClick={readAnew} />
      <TxDetail order={order} onChanged={() => {}} />
    </>
  );
}

const press = async (name: string | RegExp) => fireEvent.click(await screen.findByRole('button', { name }));
const write = async (text: string) => {
  await press('Tulis catatan');
  fireEvent.change(await screen.findByRole('textbox'), { target: { value: text } });
  await press('Simpan catatan');
  await waitFor(() => expect(screen.queryByRole('textbox')).toBeNull());
};

test('notes are there for everybody, also one that was written without a connection', async () => {
  openSale(new Date(0).toISOString());
  await write('Dompet tertinggal');
  await screen.findByText('Dompet tertinggal');
  const mend = cutConnection(server);
  await write('Sudah diambil');
  await screen.findByText(/Menunggu koneksi/);
  mend();
  await drain();
  await waitFor(() => expect(screen.queryByText(/Menunggu koneksi/)).toBeNull());
  await screen.findByText('Sudah diambil');
  expect(opened.shop.db.list(orderNotes).map(({ body }) => body)).toEqual([
    'Dompet tertinggal',
    'Sudah diambil',
  ]);
});

test('a payment that was booked wrong is put right with a manager, until its shift is closed', async () => {
  await opened.shop.staff('manager', { display_name: 'Maya' });
  const detail = openSale(new Date(0).toISOString());
  await press('Ubah cara bayar Tunai');
  fireEvent.click(await screen.findByRole('button', { name: 'Kartu' }));
  await press('Pindah ke Kartu');
  const pin = within(await screen.findByRole('dialog', { name: 'Persetujuan manajer' }));
  fireEvent.click(await pin.findByText('Maya'));
  for (const digit of '1234') fireEvent.click(await pin.findByRole('button', { name: digit }));
  fireEvent.click(pin.getByRole('button', { name: 'Setujui' }));
  await screen.findByText(/^Semula Tunai, diubah Sari/);
  expect(opened.shop.db.list(payments)).toMatchObject([{ method: 'edc_card' }]);

  detail.unmount();
  const later = openSale(new Date(Date.now() + 1000).toISOString());
  const why = await screen.findByText(/^Cara bayar hanya bisa diubah/);
  expect(screen.queryByRole('button', { name: /^Ubah cara bayar/ })).toBeNull();

  // Nobody opens a shift to read something else.
  later.unmount();
  openSale(null);
  await screen.findByText(why.textContent);
});

test('a part payment with a nought too many is put right, also after it was counted', async () => {
  const { shop } = opened;
  const { user } = await shop.staff('manager', { display_name: 'Maya' });
  session = (await signInWith(
    { ...opened.person, id: user.id, userId: user.id, name: 'Maya' },
    '1234',
  )) as StaffPinSession;
  const { order_id } = (await shop.owner.post('/v1/orders', anOrder(shop.outlet.id))).body;
  const part = { client_event_id: crypto.randomUUID(), method: 'cash', amount: 20_000 };
  expect((await shop.owner.post(`/v1/orders/${order_id}/partial-pay`, part)).status).toBe(200);
  openSale(new Date(Date.now() + 1000).toISOString());
  await press(/^Ubah cara bayar/);
  await screen.findByText(/^Selisih hitungan shift itu ikut dibetulkan\. Kalau uangnya lebih/);
  for (const key of ['2', '000', 'Betulkan']) await press(key);
  await screen.findByText('Jumlahnya jadi Rp 2.000');
  expect(shop.db.list(payments, { order_id })).toMatchObject([{ amount: 2_000 }]);
});

test.each([
  ['edc_card', 'Bonnya terbuka lagi. Kembalikan Rp 28.000 lewat mesin EDC atau transfer'],
  ['cash', 'Rp 28.000 dikembalikan. Bonnya terbuka lagi'],
])(
  'a café that is paid first, by %s, opens the bill again for a forgotten discount',
  async (method, said) => {
    const { shop } = opened;
    await shop.owner.post('/v1/sales', aSale(shop.outlet.id, { payment: { method, amount: 28_000 } }));
    const { id } = (await shop.staff('manager', { display_name: 'Maya' })).user;
    const maya = { ...opened.person, id, userId: id, name: 'Maya' };
    session = (await signInWith(maya, '1234')) as StaffPinSession;
    openSale(new Date(0).toISOString());
    await press('Buka lagi bonnya');
    await screen.findByText(/^Ada diskon, member, atau ongkir yang terlupa/);
    fireEvent.click(await screen.findByTestId('take-back'));
    await screen.findByText(said);
    const { orders } = (await shop.owner.get(`/v1/orders/active?outlet_id=${shop.outlet.id}`)).body;
    expect(orders).toMatchObject([{ paid_to_date_minor: 0, lines: [{ name: 'Latte' }] }]);
  },
);

test.each([
  ['how a sale was paid', 'closed', 0, 'Pindah ke Kartu'],
  ['how much of a bill was paid, and had been counted', 'partial_paid', 1_000, 'Betulkan'],
] as const)(
  'the list is read anew while somebody says %s: the question stays',
  async (_, status, ago, done) => {
    const { user } = await opened.shop.staff('manager', { display_name: 'Maya' });
    const maya = { ...opened.person, id: user.id, userId: user.id, name: 'Maya' };
    session = (await signInWith(maya, '1234')) as StaffPinSession;
    const paidAt = Date.parse(aRecentPayment().processed_at);
    openSale(new Date(paidAt + ago).toISOString(), <SaleReadAnew status={status} />);
    await press(/^Ubah cara bayar/);
    if (status === 'closed') await press('Kartu');
    fireEvent.click(screen.getByTestId('read-anew'));
    await screen.findByRole('button', { name: done });
  },
);

test('a correction whose answer was lost is followed by another one, not taken for it', async () => {
  const { user } = await opened.shop.staff('manager', { display_name: 'Maya' });
  const maya = { ...opened.person, id: user.id, userId: user.id, name: 'Maya' };
  session = (await signInWith(maya, '1234')) as StaffPinSession;
  openSale(new Date(0).toISOString());
  await press('Ubah cara bayar Tunai');
  await press('Kartu');
  server.fail(/method$/, { dropAnswer: true }, { times: 1 });
  await press('Pindah ke Kartu');
  await screen.findByRole('alert');
  await press('QRIS');
  await press('Pindah ke QRIS');
  await screen.findByText(/^Semula Kartu, diubah Maya/);
  expect(opened.shop.db.list(payments)).toMatchObject([{ method: 'qris' }]);
});

test.each([
  ['−14.500', '−200', 14_500],
  ['−15.000', '+300', 15_000],
])('change for which there are no coins says what the guest got: %s', (got, rounded, cash) => {
  const ahead = aRecentPayment({ method: 'cash', amount: 30_200, refunded: 14_700, deposit: true });
  const rest = { dp_paid_out: { cash }, refund_cash_rounding_minor: 14_700 - cash };
  const order = aRecentOrder({ grand_total: 15_500, payments: [ahead], ...rest });
  openSale(new Date(0).toISOString(), <TxDetail order={order} onChanged={() => {}} />);
  expect(screen.getByText(got)).toBeTruthy();
  expect(screen.getByText(rounded)).toBeTruthy();
});

test.each([
  ['edc_card', 'Refund'],
  ['cash', 'Kembalian'],
])('of a deposit by card, what goes back by %s is called %s', (method, text) => {
  const ahead = aRecentPayment({ method: 'edc_card', amount: 150_000, refunded: 50_000, deposit: true });
  const rest = { dp_paid_out: { [method]: 50_000 } };
  const order = aRecentOrder({ grand_total: 100_000, payments: [ahead], ...rest });
  openSale(new Date(0).toISOString(), <TxDetail order={order} onChanged={() => {}} />);
  // Behind the button for refunds.
  expect(screen.getAllByText(/^(Refund|Kembalian)$/).at(-1)!.textContent).toBe(text);
});

test('a refund in cash says what left the drawer', () => {
  const sold = aRecentPayment({ method: 'cash', amount: 26_500, refunded: 13_200 });
  const order = aRecentOrder({ grand_total: 26_500, payments: [sold], refund_cash_rounding_minor: 200 });
  openSale(new Date(0).toISOString(), <TxDetail order={order} onChanged={() => {}} />);
  expect(screen.getByText('−13.000')).toBeTruthy();
  expect(screen.queryByText('−200')).toBeNull();
});

test('without a connection the guest still gets a receipt, made of what the till knows', async () => {
  setPrinterForStation(DEFAULT_STATION, { id: 'log', name: 'Kasir', transport: 'log' });
  openSale(new Date(0).toISOString());
  await screen.findByText(/Kasir Ibu Uji/);
  const mend = cutConnection(server);
  await press('Cetak ulang');
  await waitFor(() => expect(getPrintJobs()).toHaveLength(1));
  const paper = linesFromBytes(getPrintJobs()[0]!.payload).map(({ text }) => text);
  expect(paper.join()).toMatch(/0001.*1 Latte +28.000.*Total +28.000.*Tunai +28.000/);
  mend();
  setPrinterForStation(DEFAULT_STATION, null);
});

test.each([
  ['when a manager agrees, and the cash leaves the drawer', 'cash', false],
  ['in cash, too, where it was paid by QRIS', 'qris', false],
  ['once, whichever till was faster, and nobody is told to hand the money over again', 'cash', true],
])('a top-up of the wrong member is taken back %s', async (_how, method, isLate) => {
  const { shop } = opened;
  await shop.staff('manager', { display_name: 'Maya' });
  const { id } = shop.db.insert(customers, { name: 'Ani', tier: 'reguler', loyalty_points: 0, notes: '' });
  await shop.owner.put('/v1/stored-value/settings', { enabled: true });
  const topUp = await shop.owner.post(`/v1/customers/${id}/stored-value/topup`, {
    client_event_id: crypto.randomUUID(),
    outlet_id: shop.outlet.id,
    payment: { method, amount: 100_000 },
  });
  expect(topUp.status).toBeLessThan(300);
  openSale(new Date(0).toISOString());
  await press('Batalkan');
  await screen.findByText('Serahkan tunai');
  await press('Salah member');
  if (isLate) {
    const elsewhere = { client_event_id: crypto.randomUUID(), reason: '' };
    await shop.owner.post(`/v1/orders/${topUp.body.order_id}/void`, elsewhere);
  }
  fireEvent.click(await screen.findByTestId('take-back'));
  const asked = await screen.findByText('Siapa yang menyetujui?');
  const pin = within(asked.closest<HTMLElement>('[role=dialog]')!);
  fireEvent.click(await pin.findByText('Maya'));
  for (const digit of '1234') fireEvent.click(await pin.findByRole('button', { name: digit }));
  fireEvent.click(pin.getByRole('button', { name: 'Setujui' }));
  const balance = async () => (await shop.owner.get(`/v1/customers/${id}/stored-value`)).body.balance_minor;
  await waitFor(async () => expect(await balance()).toBe(0));
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Batalkan' })).toBeNull());
  expect(screen.queryByTestId('take-back')).toBeNull();
  if (isLate) await screen.findByText('Transaksi ini sudah dibatalkan.');
});

test.each([
  ['cash', 'Rp 28.000 dikembalikan'],
  ['edc_card', 'Kembalikan Rp 28.000 lewat mesin EDC atau transfer'],
  ['cash', 'Kelebihan bayar ini sudah dikembalikan.'],
])('two tills have booked one payment, the later by %s: %s', async (method, done) => {
  const { shop } = opened;
  const { order_id } = (await shop.owner.post('/v1/orders', anOrder(shop.outlet.id))).body;
  for (const by of ['cash', method]) {
    const paid = aClose([aLine()], { payment: { method: by, amount: 28_000 }, queued: true });
    await shop.owner.outbox.post(`/v1/orders/${order_id}/close-and-pay`, paid);
  }
  const { id } = (await shop.staff('manager', { display_name: 'Maya' })).user;
  session = (await signInWith({ ...opened.person, id, userId: id, name: 'Maya' }, '1234')) as StaffPinSession;
  openSale(new Date(0).toISOString());
  await press('Kembalikan');
  const confirm = await screen.findByTestId('take-back');
  const mayStay = screen.queryByText(/^Tercatat dua kali.* Tidak ada yang perlu diserahkan/);
  expect(mayStay !== null).toBe(method === 'cash');
  if (done.includes('sudah')) {
    const elsewhere = { client_event_id: crypto.randomUUID() };
    await shop.owner.post(`/v1/orders/${order_id}/return-overpaid`, elsewhere);
    fireEvent.click(screen.getByTestId('read-anew'));
    await waitFor(() => expect(screen.queryByText(/^Dibayar lebih/)).toBeNull());
  }
  fireEvent.click(confirm);
  await screen.findByText(done);
});

async function sellOnAccount() {
  const { shop } = opened;
  const { id } = shop.db.insert(customers, { name: 'Ani', tier: 'reguler', loyalty_points: 0, notes: '' });
  const owed = aSale(shop.outlet.id, {
    payment: { method: 'tab', amount: 28_000 },
    customer_id: id,
    bon: { customer_id: id },
  });
  expect((await shop.owner.post('/v1/sales', owed)).status).toBeLessThan(300);
  openSale(new Date(0).toISOString());
  await press(/^Bayar utang/);
  return shop;
}

test('who owes a sale can pay it where it is found', async () => {
  const shop = await sellOnAccount();
  await press('Uang pas');
  await press('Terima pembayaran');
  await screen.findByText('Lunas');
  expect(shop.db.list(debts).map(({ amount_minor, paid_minor }) => amount_minor - paid_minor)).toEqual([0]);
  // The money has a receipt of its own.
  await screen.findByText('#0003');
});

test('while they pay, the cashier hears that another till has taken a part of it', async () => {
  const { db, outlet, owner } = await sellOnAccount();
  await screen.findByRole('button', { name: 'Uang pas' });
  const payment = { method: 'cash', amount: 8_000 };
  const elsewhere = { client_event_id: 'elsewhere', outlet_id: outlet.id, payment };
  const [debt] = db.list(debts);
  expect((await owner.post(`/v1/debts/${debt!.id}/payments`, elsewhere)).status).toBe(200);
  emitStreamSignal(outlet.id, { kind: 'customers_changed' });
  await screen.findByText(/sekarang Rp 20\.000/);
});
