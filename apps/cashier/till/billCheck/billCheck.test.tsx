/*
 * Runs the bill check through a rendered till against a test server, with simulated printers whose
 * slips are decoded back to text. openTill places an order for a latte and a cake, resumes it in
 * the cart and renders the order pane with its sheets. The first test follows printing, the report
 * to the server and reprinting once the total has changed; the second covers a line that was never
 * sent. The table at the end checks billCheckLineIds by itself.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { beforeEach, expect, test } from 'vitest';
import { aLine, anOrder } from '../../../server/src/testing/bills';
import { fetchActiveTabs, findActiveTab } from '../../api/bills/tabsCache';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { resumeTab } from '../../bills/resumeTab';
import { changeCart, swapCart } from '../../cart/cartStore';
import { aCartLine } from '../../order/cartLine.fixture';
import { decodeEscpos } from '../../printer/escposPreview';
import { SIMULATED_PRINTERS } from '../../printer/printerDevice';
import { setPrinterForStation } from '../../printer/registry';
import { simulatedSlips } from '../../printer/simulatedPrinter';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { OrderPane } from '../order/OrderPane';
import { closeSheet, getOpenSheet } from '../sheets';
import { TillSheets } from '../TillSheets';
import { billCheckLineIds } from './billCheckLineIds';

/**
 * Started once, before the tests are registered, and shared by those that open a till.
 */
const server = await startTillServer();

const latte = aLine({ open_name: 'Latte', unit_price_minor: 28_000 });
const cake = aLine({ open_name: 'Bolu', unit_price_minor: 22_000 });
const event = () => ({ client_event_id: crypto.randomUUID() });

const papers = () =>
  simulatedSlips.get().map(({ bytes }) =>
    decodeEscpos(bytes)
      .map(({ text }) => text)
      .join('\n'),
  );
const tap = async (name: RegExp) => fireEvent.click(await screen.findByRole('button', { name }));

async function openTill() {
  const { shop, person } = await openShop(server);
  await saveCachedOutlets([shop.outlet]);
  await signInWith(person, '1234');
  // printNewBillCheck prints only where a station is paired, so the printer has to be set before
  // the button is tapped.
  setPrinterForStation('', SIMULATED_PRINTERS[0]!);
  const { body } = await shop.owner.post('/v1/orders', anOrder(shop.outlet.id, { lines: [latte, cake] }));
  const orderId: string = body.order_id;
  // Fetches the tabs anew before looking in the cache, so a caller sees what the server holds now;
  // the order must still be among the active tabs.
  const read = async () => {
    await fetchActiveTabs(shop.outlet.id);
    return findActiveTab(orderId)!;
  };
  resumeTab(await read());
  renderInTill(
    <>
      <OrderPane width={480} />
      <TillSheets />
    </>,
  );
  return { shop, orderId, read };
}

// Slips, open sheet and cart live in module stores that outlast a test, so each is emptied before
// the next one counts papers.
beforeEach(() => {
  simulatedSlips.set([]);
  closeSheet();
  swapCart({});
});

test('one tap gives the guests their bill, and everybody sees when it is out of date', async () => {
  const { shop, orderId, read } = await openTill();
  await tap(/^Cetak bon/);
  await screen.findByText('Bon sementara');
  await waitFor(() => expect(papers()).toHaveLength(1));
  // 28,000 for the latte and 22,000 for the cake make 50,000. The s flag lets the pattern run
  // across line breaks.
  expect(papers()[0]).toMatch(/BON SEMENTARA\nBUKAN BUKTI PEMBAYARAN.*Latte +28\.000.*TOTAL +50\.000/s);

  // The total reaches the server only after the print job is done, so the tab is read again until
  // it shows up.
  await waitFor(async () => expect((await read()).bill_check_total_minor).toBe(50_000));
  expect((await screen.findByTestId('order-bill-check')).textContent).toMatch(/^Bon sudah dicetak/);
  closeSheet();
  // Nobody wants the same paper twice without asking for it.
  await tap(/^Cetak bon/);
  await screen.findByRole('button', { name: 'Cetak lagi' });
  expect(papers()).toHaveLength(1);
  closeSheet();

  // Adding a second cake on the server brings the bill to 72,000 while the printed total is still
  // 50,000, which is what makes the paper out of date.
  await shop.owner.post(`/v1/orders/${orderId}/lines`, { ...event(), lines: [cake] });
  await read();
  await waitFor(() => expect(screen.getByTestId('order-bill-check').textContent).toMatch(/tidak cocok/));
  await tap(/tidak cocok/);
  await waitFor(() => expect(papers()).toHaveLength(2));
  // The newest slip comes first: index 0 is now the second paper.
  expect(papers()[0]).toMatch(/TOTAL +72\.000/);
});

test('what was not sent is not on the bill, and the cashier hears of it', async () => {
  await openTill();
  const sentOnly = await screen.findByRole('button', { name: /^Cetak bon/ });
  // Tapped in the moment before the button changes.
  changeCart((cart) => ({ ...cart, order: [...cart.order, aCartLine({ name: 'Teh', price: 8_000 })] }));
  // Clicks the button found before the unsent line was added, so the handler has to cope with a
  // cart that changed after that render.
  fireEvent.click(sentOnly);
  await waitFor(() => expect(getOpenSheet()?.kind).toBe('billCheck'));
  await screen.findByText(/^1 item tidak ada di bon/);
  // With the unsent line of 8,000 it would have been 58,000.
  await waitFor(() => expect(papers()[0]).toMatch(/TOTAL +50\.000/));
  expect(papers()[0]).not.toContain('Teh');
});

/**
 * Line b counts as cancelled. A baseline of 3 takes a, b and c and leaves a and c; a baseline of 9
 * reaches past the end and simply takes all four before b is dropped.
 */
const lines = ['a', 'b', 'c', 'd'].map((id) => aCartLine({ id }));
test.each([
  ['lines that stand', 3, true, ['a', 'c']],
  ['no more than there are', 9, true, ['a', 'c', 'd']],
  ['nothing before the kitchen has it', 0, true, []],
  ['nothing of a sale at the counter', 3, false, []],
])('guests are shown %s', (_, baseline, isOnBill, ids) => {
  expect(billCheckLineIds(lines, baseline, isOnBill, ({ id }) => id === 'b')).toEqual(ids);
});
