import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { ConnectionSettings } from '../core/connection.ts';
import { customerWriter } from '../core/customerWriter.ts';
import { tenants } from '../core/identity.ts';
import { createServer } from '../createServer.ts';
import { tellConnections } from '../tellConnections.ts';
import { type Outside, startOutside } from '../testing/outside.ts';
import { startTestServer, type TestServer } from '../testing/startTestServer.ts';
import { Mail } from './mail.ts';
import { WhatsAppGateway } from './whatsAppGateway.ts';

let outside: Outside;
let log: string;
const open: TestServer[] = [];
beforeEach(async () => {
  outside = await startOutside();
  log = '';
  // Each call becomes one line, which lets a test count the failures that were logged.
  vi.spyOn(console, 'error').mockImplementation((...said) => {
    log += `${said.map(String).join(' ')}\n`;
  });
});
// Runs after a failed test too, so servers are closed here and not in the tests. They go before
// the outside that they talk to.
afterEach(async () => {
  vi.useRealTimers();
  for (const server of open.splice(0)) await server.close();
  await outside.close();
});

const SHOP = { url: 'https://melati.example' };
async function start(settings: Partial<ConnectionSettings> = outside.settings) {
  const server = await startTestServer({ settings: SHOP, connections: settings });
  open.push(server);
  return server;
}
const ask = (server: TestServer, about: object) =>
  server.nobody.post('/v1/auth/otp/request', { purpose: 'login', locale: 'id', ...about });

test('codes go out by e-mail and WhatsApp', async () => {
  const server = await start();
  const { body } = await ask(server, { email: 'ani@gmial.example' });
  expect(body).toMatchObject({ channel: 'email' });
  expect(body).not.toHaveProperty('is_kept');
  const [mail] = outside.mails;
  expect(mail!.to).toEqual(['ani@gmial.example']);
  expect(mail!.content).toMatch(/^Subject: Kode Meradin Anda \d{6}$/m);
  expect(mail!.content).toMatch(/^From: kasir@melati.example$/m);
  expect(mail!.content).toContain('Jangan berikan kepada siapa pun.');

  await ask(server, { phone: '0812-3456-789' });
  const [chat] = outside.chats;
  expect(chat!.headers.authorization).toBe('Bearer kunci-rahasia');
  // The number goes out in international form: 0812-3456-789 loses its dashes, and its leading 0
  // becomes 62.
  const read = new URLSearchParams(chat!.body);
  expect([read.get('target'), read.get('message')]).toEqual([
    '628123456789',
    expect.stringMatching(/\d{6}\. Berlaku/),
  ]);
  // With both connections set, nothing lands in the server's own inbox.
  expect([server.inbox.list(), log]).toEqual([[], '']);
});

test('a mail server that refuses or is silent is told, and the log holds nothing that it said', async () => {
  const server = await start();
  // Gives up after 300 ms whatever time was asked for, so the silent server doesn't hold up the
  // test. The spy still records the time that the code wanted, which is checked below.
  const timeout = vi.spyOn(AbortSignal, 'timeout').mockImplementation(() => {
    const soon = new AbortController();
    setTimeout(() => soon.abort(), 300);
    return soon.signal;
  });
  for (const mail of ['refuses', 'silent'] as const) {
    outside.mail = mail;
    expect((await ask(server, { email: 'ani@gmial.example' })).body.delivery_failed).toBe(true);
  }
  // Tills wait ten seconds.
  expect(timeout.mock.calls).toEqual([[8000], [8000]]);
  outside.mail = 'takes';
  // As text it would be two.
  expect((await ask(server, { email: 'ibu,ani@gmial.example' })).body.delivery_failed).toBe(true);
  expect(outside.mails).toEqual([]);
  // One line for each of the three failures: an error code, with 550 where the mail server gave
  // that answer, but neither the address nor the server's words.
  expect(log).toMatch(/^(\S+ a message by email E[A-Z]+( 550)?\n){3}$/);
});

// The first two answers concern one number or message, so the service still counts as up. The
// other three would meet every message, so the service is marked as down.
test.each<[string, Outside['whatsApp'], isDown: boolean]>([
  ['says no in words', { status: 200, body: '{"status":false,"reason":"target invalid"}' }, false],
  ['knows no such number', { status: 400 }, false],
  ['takes the key no longer', { status: 401 }, true],
  ['has moved', { status: 307, location: '/elsewhere' }, true],
  ['is broken', { status: 500 }, true],
])('a WhatsApp service that %s', async (_what, answer, isDown) => {
  const server = await start();
  outside.whatsApp = answer;
  const code = () => ask(server, { phone: '08123456789' });
  expect((await code()).body).toMatchObject({ channel: 'whatsapp', delivery_failed: true });
  // The first failure alone settles this, and the second request shows its effect: a service that
  // is down gets no second chat, so one is recorded instead of two.
  expect((await server.nobody.get('/v1/auth/policy')).body.whatsapp_down).toBe(isDown);
  expect((await code()).body.error).toBe(isDown ? 'wa_unavailable' : undefined);
  // Nobody else gets the key, and nobody who is down is asked again.
  expect(outside.chats).toHaveLength(isDown ? 1 : 2);
  outside.whatsApp = { status: 200 };
  // Only the date is faked, since real timers have to go on for the network. 61 seconds later a
  // code can be sent again, even where the service was down.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 61_000 });
  expect((await code()).body).toMatchObject({ mode: 'send' });
  expect(log).not.toMatch(/62812|kunci|Kode/);
});

test('a service that reads JSON gets any text whole', async () => {
  const whatsAppBody = '{"phone":"+{to}","message":{"text":"{text}"}}';
  const gateway = new WhatsAppGateway(outside.settings.whatsAppUrl, undefined, whatsAppBody);
  // Each piece would break a careless filling of the template: quotes, the line break and the
  // backslash need escaping in JSON, $& means the whole match in a replacement string, and {to}
  // inside the text must stay as it is.
  const text = 'Halo "{to}" & co,\n100% $& \\o/';
  await gateway.send({ channel: 'whatsapp', to: '+62811', text }, AbortSignal.timeout(5000));
  // The template has its own plus before {to}, and the number still comes out with just one.
  expect(JSON.parse(outside.chats[0]!.body)).toEqual({ phone: '+62811', message: { text } });
  expect(outside.chats[0]!.headers).toMatchObject({ 'content-type': 'application/json' });
});

test('a password leaves this computer only in a locked letter', async () => {
  const elsewhere = await startOutside('127.0.0.2');
  await expect(new Mail(elsewhere.settings.smtpUrl, undefined).check()).rejects.toMatchObject({
    code: 'ETLS',
  });
  await elsewhere.close();
});

// The subject is the first sentence without its full stop. The stop after a short form such as Bu.
// or Jl. doesn't end the sentence.
test.each([
  ['Servis HP Bu. Sari sudah selesai. Silakan diambil.', 'Servis HP Bu. Sari sudah selesai'],
  ['Sampai besok di Jl. Melati 3. Balas pesan ini.', 'Sampai besok di Jl. Melati 3'],
])('the subject of “%s”', async (text, subject) => {
  const mail = new Mail(outside.settings.smtpUrl, undefined);
  await mail.send({ channel: 'email', to: 'ani@melati.example', text }, new AbortController().signal);
  expect(outside.mails[0]!.content).toContain(`Subject: ${subject}\n`);
});

// Each row changes the working settings and lists the lines expected at the start, in order; a row
// without a url gets the shop's. In the password taken as it is, the # ends the host part of the
// URL, which leaves “p” as a port, so it can't be parsed; the hint has to name %23. The wrong
// password loses its last character, an encoded %, and only the mail server can tell, with 535.
test.each<[string, (own: ConnectionSettings) => ConnectionSettings, told: (string | RegExp)[], url?: string]>(
  [
    ['nothing', () => ({}), []],
    ['all', (own) => own, ['E-mails go out by 127.0.0.1.', 'WhatsApp messages go out by 127.0.0.1.']],
    [
      'an address of the shop’s network',
      ({ smtpUrl }) => ({ smtpUrl }),
      ['E-mails go out by 127.0.0.1. Links in them open only in the shop.'],
      'https://192.168.1.10',
    ],
    ['no address', ({ smtpUrl }) => ({ smtpUrl }), [/MERADIN_URL is missing/], ''],
    [
      'a password as it is',
      (own) => ({ ...own, smtpUrl: 'smtps://ani@melati.example:p#ss@smtp.example.com' }),
      [/MERADIN_SMTP_URL can’t be read.*%23/, /need e-mails/],
    ],
    [
      'a password that is wrong',
      ({ smtpUrl }) => ({ smtpUrl: smtpUrl!.replace('%25@', '@') }),
      [/but .* EAUTH 535/],
    ],
    ['no sender', () => ({ smtpUrl: 'smtps://kasir:x@smtp.example.com' }), [/MERADIN_MAIL_FROM has to/]],
    ['a body without the text', (own) => ({ ...own, whatsAppBody: 'to={to}' }), [/^E-mails/, /_BODY needs/]],
    [
      'half a body',
      (own) => ({ ...own, whatsAppBody: '{"to":"{to}","m":"{text}"' }),
      [/^E-mails/, /can’t be read/],
    ],
  ],
)('the start says what becomes of %s', async (_what, change, told, url = SHOP.url) => {
  const { connections, services, close } = createServer({
    testing: true,
    settings: { url },
    connections: change(outside.settings),
  });
  const lines = await tellConnections(services.store, connections);
  expect(lines).toEqual(told.map((line) => (typeof line === 'string' ? line : expect.stringMatching(line))));
  // The lines may name the setting that is wrong, but never quote a password or key from it.
  expect(lines.join()).not.toMatch(/p#ss|kunci|p%23/);
  // What can't be read is as if it weren't there.
  expect(services.sender.keeps).toBe(!lines[0]?.startsWith('E-mails'));
  await close();
});

test('a server that stops still brings what it has begun, and notes how it went', async () => {
  const server = await start();
  const { tenantId, db } = await server.business({ isReal: true });
  outside.whatsApp = 'silent';
  // Reads the store on purpose: if the store were closed before the message is done, this would
  // throw and not count as returned.
  const noted = vi.fn(() => void db.list(tenants));
  const services = { ...server, ...server.messages, reportFault: vi.fn() };
  const write = customerWriter(services, tenantId, (job) => job());
  expect(write('+62811', 'Halo', noted)).toBe(true);
  // The message has to be under way before the server is told to stop.
  await vi.waitFor(() => expect(outside.chats).toHaveLength(1));
  // Taken off the list, so that the clean-up doesn't close this server a second time.
  open.splice(0);
  // Not awaited yet: closing waits for the silent service, which lets go only with the next line.
  const closing = server.close();
  outside.hangUp();
  await closing;
  expect(noted).toHaveReturned();
  expect(services.reportFault).not.toHaveBeenCalled();
});
