import { startTestServer, type TestServer } from '@meradin/server/testing';
import { aSale, openTill } from '@meradin/server/testing/bills';
import { fireEvent, screen } from '@testing-library/react';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { openShop } from '../../session/shop.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { ReceiptReprintModal } from './ReceiptReprintModal';

let server: TestServer;
beforeAll(async () => {
  server = await startTestServer();
  vi.stubEnv('EXPO_PUBLIC_API_URL', server.url);
});
afterAll(() => server.close());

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
  await screen.findByText(/Cash +28\.000/);
  fireEvent.click(screen.getByRole('button', { name: 'Cetak' }));
  expect(onPrint).toHaveBeenCalledWith('EN');
});
