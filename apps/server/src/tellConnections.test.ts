import { afterEach, expect, test } from 'vitest';
import { entriesOf } from './core/connection.ts';
import { tellConnections } from './tellConnections.ts';
import { startTestServer, type TestServer } from './testing/startTestServer.ts';

let server: TestServer;
afterEach(() => server?.close());

test('the start names the businesses that a setting may name, without the samples', async () => {
  server = await startTestServer();
  await server.business({ name: 'Kopi Contoh' });
  expect(await tellConnections(server.store, [])).toEqual([]);

  const { tenantId } = await server.business({ name: 'Warung Melati', isReal: true });
  const paper = { tell: () => ['Slips go to 192.168.1.0/24.'], tellOf: () => 'printers of the shop' };
  expect(await tellConnections(server.store, [paper])).toEqual([
    'A setting for one of your businesses begins with its id, as in ID=VALUE:',
    `  ${tenantId}  Warung Melati, printers of the shop`,
    'Slips go to 192.168.1.0/24.',
  ]);
  expect(entriesOf(`192.168.1.0/24, ${tenantId} = 10.0.0.7,`)).toEqual([
    { business: undefined, value: '192.168.1.0/24' },
    { business: tenantId, value: '10.0.0.7' },
  ]);
});
