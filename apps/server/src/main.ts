import { writeFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { ownPage } from './core/thisMachine.ts';
import { createServer, type Server } from './createServer.ts';
import { openSampleBusinesses, type SampleSignIns } from './sample/openSampleBusiness.ts';
import { tellConnections } from './tellConnections.ts';

const ROOT = resolve(import.meta.dirname, '../../..');
const dataDir = resolve(process.env.MERADIN_DATA || join(ROOT, 'data'));
const host = process.env.MERADIN_HOST || '127.0.0.1';
const port = process.env.MERADIN_PORT || '4100';

const server = openServer();
await listen();
await openSampleBusinesses(server.services, keepSignIns);
for (const line of await tellConnections(server.services.store, server.connections)) console.log(line);
const inbox = `http://localhost:${port}${ownPage('/v1/inbox')}`;
if (server.services.sender.keeps) {
  console.log('To open a business of your own: “Daftar usaha”. Its code arrives at the first address below.');
  console.log(`Messages and codes that it sends: ${inbox}`);
} else {
  console.log('To open a business of your own: “Daftar usaha”.');
  console.log(`What the sample businesses would send, and what cashiers write to you: ${inbox}`);
}
if (process.env.EXPO_PUBLIC_MARKETPLACE === '1') {
  const trial = ownPage('/v1/trial-marketplace');
  console.log(`Online orders to try out: http://localhost:${port}${trial}`);
}
const { url } = server.services.settings;
if (/^http:(?!\/\/localhost\b)/.test(url)) {
  console.log('Other devices open an http address only while this computer is on, and lend it no camera.');
}
console.log(`Meradin: ${url}`);

function openServer(): Server {
  try {
    return createServer({
      dataDir,
      webDir: join(ROOT, 'apps/cashier/dist'),
      settings: {
        url: process.env.MERADIN_URL?.replace(/\/+$/, ''),
        proxies: Number(process.env.MERADIN_PROXIES || 0),
        codeAfterPassword: process.env.MERADIN_CODE_AFTER_PASSWORD === '1',
        minApp: process.env.MERADIN_MIN_APP,
        recommendedApp: process.env.MERADIN_RECOMMENDED_APP,
        translateUrl: process.env.MERADIN_TRANSLATE_URL?.replace(/\/+$/, ''),
        showCodes: process.env.MERADIN_SHOW_CODES === '1',
        refuseUnknown: process.env.MERADIN_STRICT === '1',
      },
      connections: {
        midtransKey: process.env.MERADIN_MIDTRANS_KEY,
        printers: process.env.MERADIN_PRINTERS,
        smtpUrl: process.env.MERADIN_SMTP_URL,
        mailFrom: process.env.MERADIN_MAIL_FROM,
        whatsAppUrl: process.env.MERADIN_WHATSAPP_URL,
        whatsAppAuth: process.env.MERADIN_WHATSAPP_AUTH,
        whatsAppBody: process.env.MERADIN_WHATSAPP_BODY,
      },
    });
  } catch (error) {
    return giveUp(`The data in ${dataDir} can't be opened: ${(error as Error).message}`);
  }
}

async function listen(): Promise<void> {
  const signals: NodeJS.Signals[] = ['SIGINT', 'SIGTERM'];
  // So Windows says that its window was closed. Elsewhere, who listens ends although "nohup" should keep it.
  if (process.platform === 'win32') signals.push('SIGHUP');
  for (const signal of signals) {
    process.once(signal, () => server.close().then(() => process.exit()));
  }
  try {
    await server.app.listen({ host, port: Number(port) });
  } catch (error) {
    const { code, message } = error as NodeJS.ErrnoException;
    giveUp(
      code === 'EADDRINUSE'
        ? `Port ${port} is in use. Stop what runs there, or choose another port with MERADIN_PORT.`
        : `The server can't listen at ${host}, port ${port}: ${message}`,
    );
  }
}

function keepSignIns(businesses: SampleSignIns[]): void {
  const file = join(dataDir, 'sign-in.txt');
  const text = businesses.map(signInText).join('\n\n');
  writeFileSync(file, `${text}\n`, { mode: 0o600 });
  console.log(`${text}\nAll this is kept in ${file}\n`);
}

function signInText({ name, email, password, people, toTry = [] }: SampleSignIns): string {
  return [
    `The sample business ${name} is ready.`,
    `Sign in with ${email} and the password ${password}`,
    'PINs at the till:',
    ...people.map(({ name, role, pin }) => `  ${pin}  ${name}, ${role}`),
    ...toTry,
  ].join('\n');
}

function giveUp(sentence: string): never {
  console.error(sentence);
  process.exit(1);
}
