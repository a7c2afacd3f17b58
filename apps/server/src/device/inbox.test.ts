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
function open(headers: Record<string, string>): Promise<{ status?: number; page: string }> {
  return new Promise((resolve, reject) => {
    const sent = request(`${server.url}/v1/inbox`, { headers }, (answer) => {
      let page = '';
      answer.on('data', (piece) => {
        page += piece;
      });
      answer.on('end', () => resolve({ status: answer.statusCode, page }));
    });
    sent.on('error', reject).end();
  });
}

test('shows messages as text', async () => {
  const { page } = await open({});
  expect(page).toContain('Kode &lt;b&gt;471100&lt;/b&gt; <a href="https://x.test/a?b=&quot;c&quot;">');
});

test.each([
  ['a name that another page pointed here', { Host: 'evil.test' }],
  ['a page of another origin', { Origin: 'https://evil.test' }],
  ['a proxy', { 'X-Forwarded-For': '10.0.0.9' }],
])('stays closed for %s', async (_who, headers) => {
  const { status, page } = await open(headers);
  expect(status).toBe(403);
  expect(page).not.toContain('471100');
});

test('only this computer stands in for people’s phones', async () => {
  const mode = { mode: 'down' };
  const foreign = await server.nobody.post('/v1/inbox/mode', mode, { Origin: 'https://evil.test' });
  expect([foreign.status, server.inbox.whatsApp]).toEqual([403, 'send']);
  expect(await submitForm(`${server.url}/v1/inbox/mode`, mode)).toContain('value="down" selected');
  const message = { from: '0812', text: 'Halo' };
  expect(await submitForm(`${server.url}/v1/inbox/received`, message)).toContain('Tidak ada yang menunggu');
});
