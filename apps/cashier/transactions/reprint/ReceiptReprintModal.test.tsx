/*
 * Makes a sale on a test server, opens the reprint sheet for it and follows a change of language
 * through to the print callback.
 */
import { aSale, openTill } from '@meradin/server/testing/bills';
import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { openShop } from '../../session/shop.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { ReceiptReprintModal } from './ReceiptReprintModal';

const server = await startTillServer();

test('shows and prints the receipt in the language of the guest', async () => {
  const { shop } = await openShop(server);
  const till = await openTill(shop);
  const { body } = await till.post('/v1/sales', aSale(shop.outlet.id));
  const onPrint = vi.fn();
  renderInTill(
    <ReceiptReprintModal
      orderId={body.order_id}
      orderNumber={body.order_number}
      busy={false}
      initialLang="ID"
      onPrint={onPrint}
      onClose={() => {}}
    />,
  );
  await screen.findByText(/Tunai +28\.000/);
  fireEvent.click(screen.getByRole('tab', { name: 'EN' }));
  // Waiting matters here: the language changes only after its texts are loaded, and an earlier
  // press would still hand over ID.
  await screen.findByText(/Cash +28\.000/);
  // Still the Indonesian name, since the tab changes the slip and not the program.
  fireEvent.click(screen.getByRole('button', { name: 'Cetak' }));
  expect(onPrint).toHaveBeenCalledWith('EN');
});
