/*
 * Runs the payment sheet for debts against a real test server, from the buttons a cashier presses
 * to the rows in the payments table. Each test starts from a new shop where one member owes two
 * sales of 28.000, 56.000 together. The cases cover a payment that stops halfway, money taken at
 * another till, a partial payment whose answer is lost, and the printed paper.
 */
import { cleanup, fireEvent, screen, waitFor } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { expect, test, vi } from 'vitest';
import { payments } from '../../../server/src/bills/rows';
import { customers } from '../../../server/src/customers/rows';
import { aSale, openTill } from '../../../server/src/testing/bills';
import { fetchDebts } from '../../api/customers/debts';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { linesFromBytes } from '../../printer/escposPreview';
import { DEFAULT_STATION } from '../../printer/printerDevice';
import { getPrintJobs } from '../../printer/queue';
import { setPrinterForStation } from '../../printer/registry';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { readText } from '../../testing/readText';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { PayDebts } from './PayDebts';
import { printDebtPaper } from './printDebtPaper';

/**
 * One server for all tests here; they are kept apart by the shop that `openDebts` opens for each.
 */
const server = await startTillServer();

const press = async (name: string) => fireEvent.click(await screen.findByRole('button', { name }));

/**
 * The order matters: the shop and its till come first, then the sign-in, then the member and the
 * sales, because the sheet is drawn from the debts that the server reports at the end.
 */
async function openDebts() {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  const { shop, person } = await openShop(server);
  await saveCachedOutlets([shop.outlet]);
  const till = await openTill(shop);
  await signInWith(person, '1234');
  const budi = { name: 'Budi', tier: 'reguler', loyalty_points: 0, notes: '', open_debt_amount_minor: 0 };
  // The inserted row is spread last, so its id is the one that the sales refer to.
  const member = { ...budi, ...shop.db.insert(customers, budi) };
  // Paying by `tab` leaves the sale unpaid on the member's account, which makes one debt for each
  // round.
  for (const _sale of [1, 2]) {
    const payment = { method: 'tab', amount: 28_000 };
    const sale = aSale(shop.outlet.id, { payment, bon: { customer_id: member.id } });
    expect((await till.post('/v1/sales', sale)).status).toBe(200);
  }
  const { debts } = await fetchDebts(member.id);
  const ends = { onChanged: () => {}, onClose: () => {} };
  renderInTill(<PayDebts member={member} debts={debts} outletId={shop.outlet.id} {...ends} />);
  return { shop, till, member, debts };
}

// Of 100.000 given, the first debt takes 28.000 and the second fails, so 72.000 remain in hand.
// Paying the other 28.000 from that leaves 44.000 in change, booked with the last payment only.
test('what is left of the money pays what is left of the debts, after only some went through', async () => {
  const { shop, member, debts } = await openDebts();
  await press('100.000');
  server.fail(`/v1/debts/${debts[1]!.id}/payments`, { status: 500 }, { times: 1 });
  await press('Terima pembayaran');
  await screen.findByText(/Rp 28\.000 sudah lunas, Rp 28\.000 belum/);
  // 72.000 are still in the cashier's hand.
  expect(readText(screen.getByRole('dialog'))).toContain('Rp 44.000');
  await press('Terima pembayaran');
  await screen.findByText('Lunas');
  const taken = shop.db.list(payments, { method: 'cash' });
  expect(taken.map(({ amount, change_amount = 0 }) => [amount, change_amount])).toEqual([
    [28_000, 0],
    [28_000, 44_000],
  ]);
  await waitFor(async () => expect((await fetchDebts(member.id)).open_count).toBe(0));
});

// The first debt is refused with nothing outstanding, and the sheet stops before it sends the
// second. It then asks for 28.000 instead of 56.000, so the two rows at the end are one from each
// till.
test('a debt that another till has been paid meanwhile is left out, and nobody pays it twice', async () => {
  const { shop, till, member, debts } = await openDebts();
  const elsewhere = {
    client_event_id: 'elsewhere',
    outlet_id: shop.outlet.id,
    payment: { method: 'cash', amount: 28_000 },
  };
  expect((await till.post(`/v1/debts/${debts[0]!.id}/payments`, elsewhere)).status).toBe(200);
  await press('Uang pas');
  await press('Terima pembayaran');
  await screen.findByText('Rp 28.000 sudah dibayar di kasir lain. Yang belum: Rp 28.000');
  await press('Terima pembayaran');
  await screen.findByText('Lunas');
  expect((await fetchDebts(member.id)).open_count).toBe(0);
  expect(shop.db.list(payments, { method: 'cash' }).map(({ amount }) => amount)).toEqual([28_000, 28_000]);
});

test('whoever is about to take the money hears that the debt has ended, also while they type', async () => {
  const { shop, member, debts } = await openDebts();
  // Removes the sheet drawn by `openDebts`: this test needs its own, to hand it newer debts
  // through `rerender`.
  cleanup();
  const ends = { onChanged: () => {}, onClose: () => {} };
  const sheet = (now: typeof debts) => (
    <PayDebts member={member} debts={now} outletId={shop.outlet.id} {...ends} />
  );
  const { rerender } = renderInTill(sheet(debts));
  // The attempt keeps its 56.000 while the new list adds up to 28.000, and that difference brings
  // the warning. An empty list adds up to 0 and gets the other text.
  rerender(sheet(debts.slice(1)));
  await screen.findByText(/sekarang Rp 28\.000/);
  rerender(sheet([]));
  await press('100.000');
  await screen.findByText('Utang ini sudah tidak perlu dibayar. Jangan terima uangnya.');
});

// 40.000 covers the first debt and 12.000 of the second, which leaves 16.000 of the 56.000.
test('a member pays a part, of which the oldest debt is paid first, and closing the sheet after a lost answer books it once', async () => {
  const { shop, member, debts } = await openDebts();
  await press('Bayar sebagian');
  for (const key of ['4', '0', '000']) await press(key);
  await press('Lanjut bayar Rp 40.000');
  await press('Uang pas');
  // The server books this payment but its answer never arrives, so the sheet has to count the
  // 12.000 as open.
  server.fail(`/v1/debts/${debts[1]!.id}/payments`, { dropAnswer: true }, { times: 1 });
  await press('Terima pembayaran');
  await screen.findByText(/Rp 28\.000 sudah lunas, Rp 12\.000 belum/);
  cleanup();
  // The second debt is still in this list, so the new sheet finds the remembered attempt by its id
  // and sends the same event id again. A fresh attempt would book a second payment.
  const left = (await fetchDebts(member.id)).debts;
  const ends = { onChanged: () => {}, onClose: () => {} };
  renderInTill(<PayDebts member={member} debts={left} outletId={shop.outlet.id} {...ends} />);
  await press('Terima pembayaran');
  await screen.findByText('Diterima');
  expect(shop.db.list(payments, { method: 'cash' }).map(({ amount }) => amount)).toEqual([28_000, 12_000]);
  expect((await fetchDebts(member.id)).open_total_amount_minor).toBe(16_000);
});

test('one paper names the bills that were paid, what was given for them all, and what is still owed', async () => {
  const { shop, till, member, debts } = await openDebts();
  const pay = async (at: number, payment: object) => {
    const body = { client_event_id: `paper ${at}`, outlet_id: shop.outlet.id, payment };
    const answer = await till.post(`/v1/debts/${debts[at]!.id}/payments`, body);
    return answer.body.settlement_order_id as string;
  };
  // 22.000 given for 12.000, with 10.000 back. With the exact 28.000 of the first payment the
  // paper shows 50.000 in cash for a total of 40.000.
  const cash = { method: 'cash', tendered_amount: 22_000, change_amount: 10_000 };
  const settled = [
    await pay(0, { method: 'cash', amount: 28_000 }),
    await pay(1, { ...cash, amount: 12_000 }),
  ];
  // The printer is set for this one paper and taken away again, so that it doesn't stay
  // registered.
  setPrinterForStation(DEFAULT_STATION, { id: 'log', name: 'Kasir', transport: 'log' });
  await printDebtPaper(member.id, settled);
  setPrinterForStation(DEFAULT_STATION, null);
  expect(getPrintJobs()).toHaveLength(1);
  const paper = linesFromBytes(getPrintJobs()[0]!.payload).map(({ text }) => text);
  // The lines were joined into one string, so the pattern checks their order too: both bills,
  // total, cash, change and the remaining debt.
  expect(paper.join()).toMatch(
    /utang \d+ +28.000.*utang \d+ +12.000.*Total +40.000.*Tunai +50.000.*Kembalian +10.000.*Sisa utang Rp.16.000/,
  );
});
