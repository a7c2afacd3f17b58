/*
 * Checks who may open the pages of the message inbox and that they show messages as text. One
 * server and one message serve all tests here, and the last test changes the WhatsApp mode for
 * good, so a test that counts on `send` has to come before it.
 */
import { request } from 'node:http';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { submitForm } from '../testing/people.ts';
import { startTestServer, type TestServer } from '../testing/startTestServer.ts';

let server: TestServer;
beforeAll(async () => {
  server = await startTestServer();
  await server.inbox.send({
    channel: 'whatsapp',
    to: '+62811',
    text: 'Kode <b>471100</b> https://x.test/a?b="c"',
  });
});
afterAll(() => server.close());

/** `fetch` doesn't let a caller name the host. */
function open(
  headers: Record<string, string>,
  address = server.ownPage('/v1/inbox'),
): Promise<{ status?: number; page: string }> {
  // Resolves for refusals too, so that tests can look at status and page; only a failed connection
  // rejects.
  return new Promise((resolve, reject) => {
    const sent = request(address, { headers }, (answer) => {
      let page = '';
      answer.on('data', (piece) => {
        page += piece;
      });
      answer.on('end', () => resolve({ status: answer.statusCode, page }));
    });
    sent.on('error', reject).end();
  });
}

// The quotation marks in the address must come out as `&quot;`, or they would end the `href` too
// early.
test('shows messages as text', async () => {
  const { page } = await open({});
  expect(page).toContain('Kode &lt;b&gt;471100&lt;/b&gt; <a href="https://x.test/a?b=&quot;c&quot;">');
});

// Each request carries the right key, so it is the header alone that closes the page. The code
// must not slip out with the refusal either.
test.each([
  ['a name that another page pointed here', { Host: 'evil.test' }],
  ['a page of another origin', { Origin: 'https://evil.test' }],
  ['a proxy', { 'X-Forwarded-For': '10.0.0.9' }],
])('stays closed for %s', async (_who, headers) => {
  const { status, page } = await open(headers);
  expect(status).toBe(403);
  expect(page).not.toContain('471100');
});

// These requests have no telling header, so only the key can keep them out: a missing key and a
// wrong one are both refused, while the server's own link opens the same page.
test('a proxy that names this machine and says nothing of its visitors opens none of its pages', async () => {
  for (const path of ['/v1/inbox', '/v1/inbox/phone', '/v1/gateway']) {
    const [bare, guessed] = [`${server.url}${path}`, `${server.url}${path}?key=${'A'.repeat(43)}`];
    expect([(await open({}, bare)).status, (await open({}, guessed)).status]).toEqual([403, 403]);
    expect((await open({}, server.ownPage(path))).status).toBe(200);
  }
});

test('only this computer stands in for people’s phones', async () => {
  const mode = { mode: 'down' };
  const foreign = await fetch(server.ownPage('/v1/inbox/mode'), {
    method: 'POST',
    headers: { Origin: 'https://evil.test' },
  });
  // Looked at before the permitted form is sent, to show that the refused request changed nothing.
  expect([foreign.status, server.inbox.whatsApp]).toEqual([403, 'send']);
  expect(await submitForm(server.ownPage('/v1/inbox/mode'), mode)).toContain('value="down" selected');
  const message = { from: '0812', text: 'Halo' };
  expect(await submitForm(server.ownPage('/v1/inbox/received'), message)).toContain(
    'Tidak ada yang menunggu',
  );
});
