import { randomUUID } from 'node:crypto';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { expenses } from '../shift/expenses.ts';
import type { Client } from '../testing/client.ts';
import { startTestServer, type TestServer } from '../testing/startTestServer.ts';
import { receiptPhotos } from './receiptPhotos.ts';

let server: TestServer;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());

const jpeg = [0xff, 0xd8, 0xff, 0xe0];

/** Answers the status and the code of a refusal. */
async function upload(by: Client, path: string, picture: string, fields: object, bytes = jpeg) {
  const body = new FormData();
  for (const [name, value] of Object.entries(fields)) body.set(name, value);
  body.set(picture, new Blob([new Uint8Array(bytes)], { type: 'image/jpeg' }), 'a.jpg');
  const headers = { Authorization: `Bearer ${by.token}` };
  const answer = await fetch(server.url + path, { method: 'POST', headers, body });
  const { error } = (await answer.json()) as { error?: string };
  return [answer.status, error];
}

test('a photo goes to an expense of the business, and is a picture', async () => {
  const [shop, other] = [await server.business(), await server.business()];
  const { id } = shop.db.insert(expenses, {
    client_event_id: 'expense-1',
    outlet_id: shop.outlet.id,
    category: 'bahan',
    amount_minor: 5_000,
    note: '',
    payment_source: 'bank',
    actor_user_id: shop.owner.user.id,
    paid_at: new Date().toISOString(),
  });
  const send = (by: Client, target: object, bytes?: number[]) =>
    upload(
      by,
      '/v1/pengeluaran/attachments/image',
      'file',
      { client_upload_id: randomUUID(), ...target },
      bytes,
    );
  const page = [...Buffer.from('<script>')];
  expect(await send(shop.owner, { expense_id: id }, page)).toEqual([422, 'invalid_image']);
  expect(await send(other.owner, { expense_id: id })).toEqual([422, 'receipt_photo_parent_unknown']);
  expect(await send(shop.owner, { expense_client_event_id: '' })).toEqual([
    422,
    'receipt_photo_parent_unknown',
  ]);
  expect(await send(shop.owner, { expense_client_event_id: 'expense-1' })).toEqual([200, undefined]);
  expect(shop.db.list(receiptPhotos)).toMatchObject([{ expense_id: id, type: 'image/jpeg' }]);
});
