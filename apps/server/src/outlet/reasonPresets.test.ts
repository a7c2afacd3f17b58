/*
 * Drives the reason routes over a running test server as a manager and a cashier, and reads each
 * outcome back through the cashier's own list.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, expect, test } from 'vitest';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

test('a manager adds reasons, each once, and cashiers only pick them', async () => {
  const shop = await server.business();
  const [manager, cashier] = [await shop.staff('manager'), await shop.staff('cashier')];
  const add = (label: string, by = manager) =>
    by.post('/v1/reason-presets', { client_event_id: randomUUID(), category: 'line_cancel', label });
  const labels = async () =>
    (await cashier.get('/v1/reason-presets?category=line_cancel')).body.presets.map(
      (each: { label: string }) => each.label,
    );
  expect((await add('Salah meja', cashier)).status).toBe(403);
  const { body: first } = await add('Salah meja');
  await add('Tumpah');
  // Trimmed and lowercased this equals the first label, so the route answers with the stored row
  // and the list stays at two.
  await add('salah meja ');
  expect(await labels()).toEqual(['Salah meja', 'Tumpah']);
  await manager.delete(`/v1/reason-presets/${first.id}`);
  expect(await labels()).toEqual(['Tumpah']);
});
