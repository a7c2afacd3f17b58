/*
 * Runs the resume against a test server and a clock set by hand. The business's settings are
 * changed in the database, the page is made to look visible again, and the cached values tell
 * whether they were read anew.
 */
import { expect, test, vi } from 'vitest';
import { tenants } from '../../../server/src/core/identity';
import { startTillServer } from '../../testing/startTillServer';
import { setSessionToken } from '../http/tokens';
import { getCachedReceiptConfig } from '../payment/receiptConfig';
import { getCachedMeAccess } from '../session/me';
import { setActiveTenant } from '../storage/activeTenant';
import { startTenantConfigResume, TENANT_CONFIG_RESUME_MS } from './tenantConfigResume';

const server = await startTillServer();

test('a till that comes back learns how the business rounds and what receipts say, every five minutes', async () => {
  const { db, tenantId, owner } = await server.business();
  setSessionToken(owner.token);
  setActiveTenant(tenantId);
  let time = 0;
  const stop = startTenantConfigResume({ now: () => time });
  const decide = (step: number) =>
    db.update(tenants, tenantId, { cash_rounding_step: step, receipt_config: { title_line: `${step}` } });
  const comeBack = () => document.dispatchEvent(new Event('visibilitychange'));
  const known = () => [
    getCachedMeAccess()?.tenants[0]?.cash_rounding_step,
    getCachedReceiptConfig().titleLine,
  ];

  decide(100);
  comeBack();
  await vi.waitFor(() => expect(known()).toEqual([100, '100']));
  decide(500);
  // Set up after the first read has ended, so that it counts later requests only. The clock still
  // stands at 0, within the limit, so coming back returns before it asks for anything.
  const asked = vi.spyOn(globalThis, 'fetch');
  comeBack();
  expect(asked).not.toHaveBeenCalled();
  // Exactly the limit is enough: 300000 - 0 is not less than 300000.
  time = TENANT_CONFIG_RESUME_MS;
  comeBack();
  await vi.waitFor(() => expect(known()).toEqual([500, '500']));
  stop();
});
