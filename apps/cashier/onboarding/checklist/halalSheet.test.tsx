import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { tenants } from '../../../server/src/core/identity';
import { getCachedReceiptConfig, refreshReceiptConfig } from '../../api/payment/receiptConfig';
import { openShop } from '../../session/shop.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { HalalSheet } from './HalalSheet';

const server = await startTillServer();

test('a certificate that was written down before is still there after another look', async () => {
  const { shop } = await openShop(server);
  const certificate = {
    halal_certificate_body: 'MUI',
    halal_certificate_number: 'ID3111',
    halal_certificate_expires_at: '2028-12-31',
  };
  await shop.owner.patch('/v1/tenant', { default_halal_status: 'certified', ...certificate });
  await refreshReceiptConfig();
  const onClose = vi.fn();
  renderInTill(<HalalSheet onClose={onClose} />);
  fireEvent.click(await screen.findByRole('button', { name: 'Simpan' }));
  await waitFor(() => expect(onClose).toHaveBeenCalled());
  expect(shop.db.get(tenants, shop.tenantId)).toMatchObject(certificate);
});

test('the settings show no badge as printed once the certificate is gone', async () => {
  const { shop } = await openShop(server);
  const shown = async (default_halal_status: string) => {
    const receipt_config = { show_halal_badge: true };
    await shop.owner.patch('/v1/tenant', { default_halal_status, receipt_config });
    await refreshReceiptConfig();
    return getCachedReceiptConfig().showHalalBadge;
  };
  expect([await shown('certified'), await shown('contains_non_halal')]).toEqual([true, false]);
});
