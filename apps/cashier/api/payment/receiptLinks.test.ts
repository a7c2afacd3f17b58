/*
 * Checks which address a receipt's link gets and when links are sent at all, against a started
 * server that was told its public address. The first test moves through the sources of the
 * address, from the server's own to the one set for receipt pages. The second pairs kinds of
 * address with sample and real businesses.
 */
import { expect, test, vi } from 'vitest';
import { tenants } from '../../../server/src/core/identity';
import { openShop } from '../../session/shop.fixture';
import { startTillServer } from '../../testing/startTillServer';
import { setSessionToken } from '../http/tokens';
import { fetchMeAccess } from '../session/me';
import { setActiveTenant } from '../storage/activeTenant';
import { refreshReceiptConfig } from './receiptConfig';
import { receiptPageUrl, sendsReceiptLinks } from './receiptLinks';

const server = await startTillServer({ settings: { url: 'https://kopi.example.com' } });

test('the code of a receipt opens on the guest’s phone, also where till and server are one computer', async () => {
  const { owner, tenantId } = await server.business();
  setSessionToken(owner.token);
  setActiveTenant(tenantId);
  // The server's public address is read from this cached copy, so it has to be there before the
  // first link is made.
  await refreshReceiptConfig();
  expect(receiptPageUrl('ab')).toBe('https://kopi.example.com/r/ab');
  // Whoever came by another address knows that it leads here; the server may not.
  vi.stubEnv('EXPO_PUBLIC_API_URL', 'http://192.168.1.5:4100');
  expect(receiptPageUrl('ab')).toBe('http://192.168.1.5:4100/r/ab');
  vi.stubEnv('EXPO_PUBLIC_RECEIPT_URL', 'https://struk.example.com/');
  // The address for receipt pages goes before the others, and its closing slash is dropped, or the
  // link would have two.
  expect(receiptPageUrl('ab')).toBe('https://struk.example.com/r/ab');
});

// Localhost sends only for a sample, an address in the shop's network for nobody, and a public one
// also for a real shop.
test.each([
  ['http://localhost:4100', 'a sample', true, true],
  ['http://localhost:4100', 'a shop', false, false],
  ['http://192.168.1.5:4100', 'a sample', true, false],
  ['https://kopi.example.com', 'a shop', false, true],
])('a link to %s is sent by %s', async (pages, _, is_sample, isSent) => {
  vi.stubEnv('EXPO_PUBLIC_RECEIPT_URL', pages);
  const { shop } = await openShop(server);
  shop.db.update(tenants, shop.tenantId, { is_sample });
  // The till goes by its cached access, so it has to be fetched after is_sample was changed.
  await fetchMeAccess();
  expect(sendsReceiptLinks()).toBe(isSent);
});
