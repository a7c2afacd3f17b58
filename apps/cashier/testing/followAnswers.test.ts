import { expect, test } from 'vitest';
import { apiFetch } from '../api/http/client';
import { setSessionToken } from '../api/http/tokens';
import { setActiveTenant } from '../api/storage/activeTenant';
import { startTillServer } from './startTillServer';

const server = await startTillServer();
const answered: string[] = [];

test('a test asks, and ends before an answer is there', async () => {
  answered.length = 0;
  const { owner, tenantId } = await server.business();
  setSessionToken(owner.token);
  setActiveTenant(tenantId);
  server.fail('/v1/outlets', { delay: 100 });
  const ask = (path: string) => apiFetch(path).then(() => answered.push(path));
  void ask('/v1/outlets').then(() => ask('/v1/suppliers'));
  await ask('/v1/users');
  expect(answered).toEqual(['/v1/users']);
});

test('the next one begins when that has come, and what it has led to', () => {
  expect(answered).toEqual(['/v1/users', '/v1/outlets', '/v1/suppliers']);
});
