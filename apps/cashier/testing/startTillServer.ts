import { startTestServer, type TestServer } from '@meradin/server/testing';
import { afterAll, aroundEach, vi } from 'vitest';

/** The real server for the tests of one file, to which everything that they load talks. */
export async function startTillServer(...options: Parameters<typeof startTestServer>): Promise<TestServer> {
  const server = await startTestServer(...options);
  vi.stubEnv('EXPO_PUBLIC_API_URL', server.url);
  // A test that stopped halfway must not take the connection from the next ones.
  aroundEach(async (runTest) => {
    await runTest();
    server.failNoMore();
  });
  afterAll(() => server.close());
  return server;
}
