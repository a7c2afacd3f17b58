/*
 * Follows feedback from two businesses all the way from a cashier's upload to the page of whoever
 * runs the server. It checks that both show up on one page, that their text arrives escaped, that
 * the picture comes back byte for byte, and that neither opens with a wrong key.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { startTestServer, type TestServer } from '../testing/startTestServer.ts';
import { feedbackPictures } from './feedback.ts';

let server: TestServer;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());

/**
 * The signature that PNG files begin with and four more bytes: enough for the type to be
 * recognised, though it is no whole picture.
 */
const PNG = Uint8Array.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a, 0, 0, 0, 0]);
const pageAt = async (path: string) => (await fetch(new URL(path, server.url))).text();

test('whoever runs the server reads what people of each business write, with their pictures', async () => {
  const address = server.ownPage('/v1/inbox/feedback');
  for (const name of ['Kopi', 'Toko']) {
    const shop = await server.business({ name });
    const cashier = await shop.staff('cashier');
    const body = new FormData();
    body.append('image', new Blob([PNG]), 'x.png');
    const headers = { Authorization: `Bearer ${cashier.token}` };
    const uploads = `${server.url}/v1/feedback/screenshots`;
    await fetch(uploads, { method: 'POST', headers, body });
    const [{ id: screenshot_path } = { id: '' }] = shop.db.list(feedbackPictures);
    const sent = await cashier.post('/v1/feedback', {
      client_event_id: crypto.randomUUID(),
      category: 'problem',
      severity: 'blocking',
      message: `<img src=x> ${name}`,
      context: {},
      screenshot_path,
    });
    expect(sent.status).toBe(204);
  }
  // The message holds a tag on purpose: the page must show it as text. The `s` flag lets the
  // pattern run across line breaks between heading and message.
  const page = await (await fetch(address)).text();
  for (const name of ['Kopi', 'Toko'])
    expect(page).toMatch(new RegExp(`<h2>${name} · .*&lt;img src=x&gt; ${name}<`, 's'));
  // The address is read out of HTML, where `&` is written `&amp;`, so it has to be turned back
  // before it can be fetched.
  const picture = /href="([^"]*picture=[^"]*)"/.exec(page)![1]!.replaceAll('&amp;', '&');
  const shown = await fetch(new URL(picture, server.url));
  expect([shown.headers.get('content-type'), new Uint8Array(await shown.arrayBuffer())]).toEqual([
    'image/png',
    PNG,
  ]);
  expect(await pageAt(server.ownPage('/v1/inbox'))).toContain('/v1/inbox/feedback?key=');
  // The picture has a route of its own, so its key is tried separately from that of the page.
  for (const path of [address, picture]) {
    const stranger = new URL(path, server.url);
    stranger.searchParams.set('key', 'A'.repeat(43));
    expect((await fetch(stranger)).status).toBe(403);
  }
});
