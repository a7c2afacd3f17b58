/*
 * Runs the translate route against a small HTTP server that stands in for the translation service.
 * That server records each question and answers with the language it was asked for, so the test
 * can check both the request sent out and the answer passed on.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterAll, expect, onTestFinished, test } from 'vitest';
import { startTestServer } from '../testing/startTestServer.ts';

const asked: unknown[] = [];
/**
 * Shared with the handler below, which reads it at each request; once set, the service answers
 * 500.
 */
let isBroken = false;
const service = createServer((request, answer) => {
  let text = '';
  request.on('data', (part) => {
    text += part;
  });
  request.on('end', () => {
    const question = JSON.parse(text);
    asked.push(question);
    answer.writeHead(isBroken ? 500 : 200, { 'Content-Type': 'application/json' });
    answer.end(JSON.stringify(isBroken ? { error: 'no' } : { translatedText: `Coffee ${question.target}` }));
  });
});
await new Promise<void>((listening) => {
  // Port 0 lets the system pick a free one, which the test reads back from `address()`.
  service.listen(0, '127.0.0.1', listening);
});
afterAll(() => service.close());

const wish = { text: 'Kopi', from: 'id-ID', to: ['en-US', 'zh-CN'] };

test('asks the chosen service for each language, and says when it fails', async () => {
  const translateUrl = `http://127.0.0.1:${(service.address() as AddressInfo).port}`;
  const server = await startTestServer({ settings: { translateUrl } });
  onTestFinished(() => server.close());
  const { owner } = await server.business();
  const { status, body } = await owner.post('/v1/translate', wish);
  expect([status, body]).toEqual([200, { translations: { 'en-US': 'Coffee en', 'zh-CN': 'Coffee zh' } }]);
  // The two languages are asked at the same time, so the test doesn't rely on which question came
  // first.
  expect(asked).toContainEqual({ q: 'Kopi', source: 'id', target: 'zh', format: 'text' });
  isBroken = true;
  expect((await owner.post('/v1/translate', wish)).status).toBe(502);
});

test('without a service the button stays hidden', async () => {
  const server = await startTestServer();
  onTestFinished(() => server.close());
  const { owner } = await server.business();
  expect((await owner.post('/v1/translate', wish)).status).toBe(503);
});
