/*
 * Serves a small made-up browser build from a temporary folder and checks status, body and caching
 * for pages, hashed files and unknown addresses.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { createServer, type Server } from '../createServer.ts';

/**
 * Sixteen times "0a" makes the 32 hex digits between a dash and a dot that mark a file as
 * unchanging.
 */
const HASHED = `js/index-${'0a'.repeat(16)}.js`;
let folder: string;
let server: Server;
beforeAll(() => {
  folder = mkdtempSync(join(tmpdir(), 'web-'));
  mkdirSync(join(folder, 'js'));
  // The compressed file has a text of its own, so the body tells which of the two was sent.
  for (const [name, text] of [
    ['index.html', '<title>Meradin</title>'],
    [HASHED, 'plain'],
    [`${HASHED}.br`, 'small'],
  ] as const) {
    writeFileSync(join(folder, name), text);
  }
  server = createServer({ webDir: folder, testing: true });
});
afterAll(async () => {
  await server.close();
  rmSync(folder, { recursive: true });
});

test.each([
  ['/', {}, 200, '<title>Meradin</title>', 'no-cache'],
  ['/settings/team?tab=1', {}, 200, '<title>Meradin</title>', 'no-cache'],
  [`/${HASHED}`, {}, 200, 'plain', 'public, max-age=31536000, immutable'],
  [`/${HASHED}`, { 'accept-encoding': 'gzip, br' }, 200, 'small', 'public, max-age=31536000, immutable'],
  ['/js/old.js', {}, 404, '{"error":"not_found"}', undefined],
  ['/v1/nothing', {}, 404, '{"error":"unknown_route"}', undefined],
])('%s with %o', async (url, headers, status, text, caching) => {
  const answer = await server.app.inject({ url, headers });
  expect([answer.statusCode, answer.body, answer.headers['cache-control']]).toEqual([status, text, caching]);
  // Answers with an error must carry a request id as well.
  expect(answer.headers['x-request-id']).toBeDefined();
});
