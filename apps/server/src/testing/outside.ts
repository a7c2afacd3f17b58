/*
 * Runs a mail server and an HTTP service on free ports of one host, and keeps what reaches them.
 * `settings` leads a sender to both. What arrives is pushed to `mails` and `chats`, while `mail`
 * and `whatsApp` are read anew for each recipient or request, so a test can change them between
 * two sends.
 */
import { once } from 'node:events';
import { createServer, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { text } from 'node:stream/consumers';
import { SMTPServer } from 'smtp-server';
import type { ConnectionSettings } from '../core/connection.ts';

export interface Mailed {
  to: string[];
  /** As it came, but for the line breaks and signs that travel in code. */
  content: string;
}

/** A mail server and a WhatsApp service that keep what they get, and answer as they are told. */
export interface Outside {
  settings: Required<Pick<ConnectionSettings, 'smtpUrl' | 'whatsAppUrl' | 'whatsAppAuth' | 'whatsAppBody'>>;
  mails: Mailed[];
  chats: { headers: Record<string, unknown>; body: string }[];
  /** "silent" lets whoever sends wait. */
  mail: 'takes' | 'refuses' | 'silent';
  whatsApp: { status: number; body?: string; location?: string } | 'silent';
  /** What has waited for WhatsApp is sent after all. */
  answerLate(): void;
  /** Ends what waits for an answer. */
  hangUp(): void;
  close(): Promise<void>;
}

export async function startOutside(host = '127.0.0.1'): Promise<Outside> {
  const mailServer = new SMTPServer({
    disabledCommands: ['STARTTLS'],
    allowInsecureAuth: true,
    onAuth: ({ username, password }, _session, done) =>
      password === PASSWORD ? done(null, { user: username }) : done(new Error(`${password} is wrong`)),
    // While silent, `done` is never called, so the sender gets no reply to its recipient.
    onRcptTo({ address }, _session, done) {
      if (outside.mail !== 'silent') done(outside.mail === 'takes' ? null : new Error(`No ${address} here`));
    },
    onData(stream, { envelope }, done) {
      void text(stream).then((raw) => {
        outside.mails.push({ to: envelope.rcptTo.map(({ address }) => address), content: decoded(raw) });
        done();
      });
    },
  });
  // Without a listener, an emitted error would be thrown and end the process.
  mailServer.on('error', () => undefined);
  const waiting: ServerResponse[] = [];
  // A request is kept before its answer is chosen, so refused and unanswered ones stand in `chats`
  // too.
  const service = createServer(async (request, response) => {
    outside.chats.push({ headers: request.headers, body: await text(request) });
    if (outside.whatsApp === 'silent') return void waiting.push(response);
    const { status, body = '{"status":true}', location } = outside.whatsApp;
    response.writeHead(status, location ? { location } : {}).end(body);
  });
  // The ports are known only once both listen, and `settings` needs them.
  await Promise.all([
    once(mailServer.listen(0, host), 'listening'),
    once(service.listen(0, host), 'listening'),
  ]);
  const port = (listening: { address(): unknown }) => (listening.address() as AddressInfo).port;
  const outside: Outside = {
    settings: {
      smtpUrl: `smtp://kasir@melati.example:${encodeURIComponent(PASSWORD)}@${host}:${port(mailServer.server)}`,
      whatsAppUrl: `http://${host}:${port(service)}/send`,
      whatsAppAuth: 'Bearer kunci-rahasia',
      whatsAppBody: 'target={to}&message={text}',
    },
    mails: [],
    chats: [],
    mail: 'takes',
    whatsApp: { status: 200 },
    // Taking them out of the list ends each just once. No status was set, so they get an empty
    // 200.
    answerLate() {
      for (const response of waiting.splice(0)) response.end();
    },
    hangUp: () => service.closeAllConnections(),
    // Connections go first, because closing the service waits for requests still unanswered.
    async close() {
      service.closeAllConnections();
      await Promise.all([
        new Promise<void>((over) => mailServer.close(over)),
        new Promise((over) => service.close(over)),
      ]);
    },
  };
  return outside;
}

/**
 * Signs with a meaning in URLs show whether a sender decodes them: # travels as %23.
 */
const PASSWORD = 'p#ss/w?rd%';

/**
 * Each code becomes one byte before UTF-8 is read, so =C3=A9 gives é.
 */
const bytes = (coded: string) =>
  Buffer.from(
    coded.replace(/=([\dA-F]{2})/g, (_, hex) => String.fromCharCode(Number.parseInt(hex, 16))),
    'latin1',
  ).toString();

/**
 * Soft breaks go first, as they may stand between two codes of one letter.
 */
const decoded = (raw: string): string => bytes(raw.replace(/=\r\n/g, '')).replace(/\r\n/g, '\n');
