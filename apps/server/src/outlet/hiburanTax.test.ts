/*
 * Takes one outlet's tax settings through a series of changes over HTTP, each building on the
 * version that the last one left. It covers the answer before anything is set, an accepted change,
 * two refusals, a new rate that loses its confirmation, and who may read the settings.
 */
import { expect, test } from 'vitest';
import { auditEvents } from '../core/audit.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { outlets } from './outlets.ts';

const server = await startTestServer();

test('the tax of a category is charged from the first change on, and another rate has to be confirmed anew', async () => {
  const { owner, outlet, db, ...shop } = await server.business();
  db.update(outlets, outlet.id, { vertical: 'service', modules: ['pajak_hiburan'], ppn_rate: '11' });
  const path = `/v1/outlets/${outlet.id}/hiburan-tax`;
  const { id: category_id } = (await owner.post('/v1/categories', { name_localized: { 'id-ID': 'Pijat' } }))
    .body;
  const rate = (rate_bp: number, bapenda_confirmed_at: string | null = null) => [
    { category_id, rate_bp, bapenda_confirmed_at },
  ];
  expect((await owner.get(path)).body).toMatchObject({ version: 0, rates: [], on_service_charge: true });

  const at = '2026-11-01T02:00:00.000Z';
  const set = await owner.patch(path, { expected_version: 0, rates: rate(4_000, at), npwpd: ' P.2.01 ' });
  expect(set.body).toMatchObject({ version: 1, npwpd: 'P.2.01', rates: rate(4_000, at) });

  expect(await owner.patch(path, { expected_version: 0, rates: [] })).toMatchObject({
    status: 409,
    body: { error: 'hiburan_settings_changed', settings: { version: 1 } },
  });
  // The version is right and the category exists, so it is the rate that gets this refused, and
  // the answer names the category.
  expect(await owner.patch(path, { expected_version: 1, rates: rate(8_000) })).toMatchObject({
    status: 422,
    body: { fields: [category_id] },
  });
  const changed = await owner.patch(path, { expected_version: 1, rates: rate(3_500, at) });
  // The time was sent along, but 3_500 isn't the stored 4_000, so it comes back as null.
  expect(changed.body.rates).toEqual(rate(3_500));
  expect((await (await shop.staff('cashier')).get(path)).status).toBe(403);
  // Only the two accepted changes leave an event.
  expect(db.list(auditEvents, { event_type: 'taxes_changed' })).toHaveLength(2);
});
