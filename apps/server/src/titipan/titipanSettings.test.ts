/*
 * Checks over HTTP that titipan settings start empty, are changed one by one, and are refused with
 * the names of the wrong fields.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { startTestServer, type TestServer } from '../testing/startTestServer.ts';

let server: TestServer;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());

// The refused change also holds a valid reminder_days, which isn't named among the wrong fields.
// An unknown name is dropped without a refusal.
test('changes single settings and names the wrong ones', async () => {
  const { owner, outlet } = await server.business();
  const path = `/v1/outlets/${outlet.id}/titipan-settings`;
  expect((await owner.get(path)).body).toEqual({});
  await owner.patch(path, { nota_prefix: 'LDY' });
  expect(await owner.patch(path, { default_lead_days: 0, reminder_days: 2, ref_field: 'x' })).toMatchObject({
    status: 422,
    body: { error: 'titipan_settings_invalid', fields: ['default_lead_days', 'ref_field'] },
  });
  await owner.patch(path, { reminder_days: 2, something_else: 1 });
  expect((await owner.get(path)).body).toEqual({ nota_prefix: 'LDY', reminder_days: 2 });
});
