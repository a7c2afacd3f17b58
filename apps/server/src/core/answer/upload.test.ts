import { Id } from '@meradin/wire/fields';
import Type from 'typebox';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { startTestServer, type TestBusiness, type TestServer } from '../../testing/startTestServer.ts';
import { resource } from '../resource.ts';
import { table } from '../store/table.ts';
import { FileAnswer } from './fileAnswer.ts';
import { Bytes, Upload } from './upload.ts';

const pictures = table('pictures', Type.Object({ id: Id, type: Type.String(), content: Bytes }));

const who = { everybody: 'A test.' };
const pictureRoutes = resource('pictures', (route) => {
  const body = Type.Object({ page: Type.Integer(), file: Upload });
  route.post('/v1/pictures', { who, body }, ({ db, body: { file, page } }) => {
    const { id } = db.insert(pictures, { type: file.type, content: file.bytes });
    return { id, page };
  });
  route.get('/v1/pictures/:photo_id', { who }, ({ db, params }) => {
    const { type, content } = db.get(pictures, params.photo_id);
    return new FileAnswer(type, Buffer.from(content));
  });
});

let server: TestServer;
let shop: TestBusiness;
beforeAll(async () => {
  server = await startTestServer({ resources: [pictureRoutes] });
  shop = await server.business();
});
afterAll(() => server.close());

const send = (body: FormData | string, type?: string) =>
  fetch(`${server.url}/v1/pictures`, {
    method: 'POST',
    headers: { Authorization: `Bearer ${shop.owner.token}`, ...(type && { 'Content-Type': type }) },
    body,
  });

function aForm(size = 4): FormData {
  const form = new FormData();
  form.set('client_upload_id', 'upload-1');
  form.set('page', '2');
  form.set('file', new Blob([new Uint8Array(size).fill(200)], { type: 'image/png' }), 'a.png');
  return form;
}

test('takes a picture once and gives it back', async () => {
  const take = async () => (await send(aForm())).json() as Promise<{ id: string }>;
  const [first, again] = [await take(), await take()];
  expect(first).toEqual({ id: expect.any(String), page: 2 });
  expect(again).toEqual(first);
  const answer = await fetch(`${server.url}/v1/pictures/${first.id}`, {
    headers: { Authorization: `Bearer ${shop.owner.token}` },
  });
  expect(answer.headers.get('content-type')).toBe('image/png');
  expect(new Uint8Array(await answer.arrayBuffer())).toEqual(new Uint8Array(4).fill(200));
});

test('takes no file that is too large, or only claims to be one', async () => {
  const large = await send(aForm(11 * 1024 * 1024));
  expect([large.status, await large.json()]).toEqual([413, { error: 'too_large' }]);
  const claimed = await send('{"page":1,"file":{"type":"image/png","bytes":"x"}}', 'application/json');
  expect([claimed.status, await claimed.json()]).toEqual([
    400,
    { error: 'invalid_request', fields: ['file.bytes'] },
  ]);
});
