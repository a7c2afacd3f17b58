/*
 * Runs one preset list through adding, changing and deleting against a real test server. The steps
 * build on each other: refused presets must leave no trace in the list that is read later.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { startTestServer, type TestServer } from '../testing/startTestServer.ts';

let server: TestServer;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());

test('keeps presets in the order of their making, each name once', async () => {
  const { owner } = await server.business();
  const add = (name: string, value: string, kind = 'percent') =>
    owner.post('/v1/discount-presets', { name, kind, value, max_discount_minor: null });
  const { id } = (await add('Karyawan', '10')).body;
  await add('Tetangga', '5000', 'amount');
  // Trimmed and in lower case this is the first name again.
  expect((await add(' karyawan', '20')).body.error).toBe('preset_name_conflict');
  expect((await add('Semua', '150')).body.fields).toEqual(['value']);
  expect((await add('Receh', '0.5', 'amount')).body.fields).toEqual(['value']);
  // A preset may keep its own name, since its id is left out of the comparison.
  expect((await owner.patch(`/v1/discount-presets/${id}`, { name: 'Karyawan', value: '15' })).status).toBe(
    200,
  );

  const names = async () =>
    (await owner.get('/v1/discount-presets')).body.discount_presets.map(({ name }: { name: string }) => name);
  expect(await names()).toEqual(['Karyawan', 'Tetangga']);
  await owner.delete(`/v1/discount-presets/${id}`);
  expect(await names()).toEqual(['Tetangga']);
  // Deleting archives the preset, which frees its name.
  expect((await add('Karyawan', '10')).status).toBe(200);
});
