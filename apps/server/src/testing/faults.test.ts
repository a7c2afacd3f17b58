import { afterAll, beforeAll, expect, test } from 'vitest';
import { startTestServer, type TestServer } from './startTestServer.ts';

let server: TestServer;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());

test('breaks requests as asked, and only those', async () => {
  const { owner } = await server.business();
  server.fail('/v1/outlets', { dropAnswer: true }, { times: 1 });
  await expect(owner.get('/v1/outlets')).rejects.toThrow();

  server.fail('/v1/outlets', { status: 503 }, { times: 1 });
  const failed = await owner.get('/v1/outlets');
  expect([failed.status, failed.headers.has('x-request-id')]).toEqual([503, true]);

  const stop = server.fail(/outlets/, { portal: 200 });
  const portal = await owner.get('/v1/outlets');
  expect([portal.status, portal.headers.has('x-request-id'), portal.body]).toEqual([
    200,
    false,
    expect.stringContaining('<p>'),
  ]);
  stop();

  server.fail('/v1/outlets', { delay: 50 });
  const start = performance.now();
  expect((await owner.get('/v1/outlets')).status).toBe(200);
  expect(performance.now() - start).toBeGreaterThan(45);
});
