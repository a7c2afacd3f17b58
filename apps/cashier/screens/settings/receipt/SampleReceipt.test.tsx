import { screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { refreshOutletsCache } from '../../../api/outlet/outlets';
import { getCachedReceiptConfig } from '../../../api/payment/receiptConfig';
import { fetchMeAccess } from '../../../api/session/me';
import { SessionContext } from '../../../session/SessionContext';
import { anAccount, openShop } from '../../../session/shop.fixture';
import { enterAsOwner } from '../../../session/staffSession';
import { renderInTill } from '../../../testing/renderInTill';
import { startTillServer } from '../../../testing/startTillServer';
import { SampleReceipt } from './SampleReceipt';

const server = await startTillServer();

test.each([
  { inPrice: false, rows: [/^PB1.*7\.600$/, /^Pembulatan.*−100$/, /^TOTAL.*83\.500$/i] },
  { inPrice: true, rows: [/PB1.*6\.909/, /^TOTAL.*76\.000$/i] },
])('the sample comes to what guests pay, with the tax in the price: $inPrice', async ({ inPrice, rows }) => {
  const { shop } = await openShop(server);
  await shop.owner.patch(`/v1/outlets/${shop.outlet.id}`, {
    pb1_rate: '10',
    rounding_strategy: 'nearest_500',
  });
  await shop.owner.patch('/v1/tenant', { item_tax_inclusive_default: inPrice });
  await Promise.all([refreshOutletsCache(), fetchMeAccess()]);
  const session = enterAsOwner(anAccount(shop));
  renderInTill(
    <SessionContext value={{ session, signOutForKitchen: vi.fn() }}>
      <SampleReceipt brand={getCachedReceiptConfig()} />
    </SessionContext>,
  );
  for (const row of rows) screen.getByText(row);
  expect(screen.queryByText(/NaN/)).toBeNull();
});
