import { randomUUID } from 'node:crypto';
import { afterAll, beforeEach, expect, test } from 'vitest';
import { auditEvents } from './audit.ts';
import { openTill } from './testing/bills.ts';
import { startTestServer, type TestBusiness } from './testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

let shop: TestBusiness;
beforeEach(async () => {
  shop = await server.business();
});

test('money that a manager let out of the drawer without a connection is marked for the owner', async () => {
  const till = await openTill(shop);
  const { user: manager } = await shop.staff('manager');
  const payOut = async () => {
    const { status, body } = await till.post(`/v1/shifts/${till.shiftId}/till-movements`, {
      client_event_id: randomUUID(),
      type: 'pay_out',
      amount: 5_000,
      reason: 'Es batu',
      actor_user_id: till.user.id,
      manager_override_user_id: manager.id,
      actor_authenticated_offline: true,
    });
    return body.error ?? status;
  };
  expect(await payOut()).toBe(200);
  expect(shop.db.list(auditEvents)).toMatchObject([
    { event_type: 'pay_out', approver_user_id: manager.id, is_unproven: true, payload_summary: '5000' },
  ]);
  await shop.owner.post(`/v1/users/${manager.id}/archive`, {});
  expect(await payOut()).toBe('approver_not_allowed');
});
