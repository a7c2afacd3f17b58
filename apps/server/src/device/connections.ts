import { whoOpens } from '@meradin/domain/device/whoOpens';
import type { Channel } from '@meradin/wire/session/otp';
import type { Connection, ConnectionSettings } from '../core/connection.ts';
import { tenants } from '../core/identity.ts';
import { type Message, NOBODY, type Sender, type SenderOf } from '../core/sender.ts';
import type { Services } from '../core/services.ts';
import { Mail } from './mail.ts';
import { WhatsAppGateway } from './whatsAppGateway.ts';

/** Tills wait ten seconds for an answer. */
const TIMEOUT_MS = 8000;
const CHANNELS = ['whatsapp', 'email'] as const;

interface Way {
  host: string;
  send(message: Message, signal: AbortSignal): Promise<void>;
}

export interface Messages extends Connection {
  /** For accounts: what is connected, else the inbox. */
  sender: Sender;
  senderOf: SenderOf;
  /** Once nothing is on its way any more, and whoever sent it has noted how it went. */
  settled(): Promise<void>;
}

/** Reads what whoever runs the server has connected, and chooses who brings which message. */
export function connectMessages(
  settings: ConnectionSettings,
  { store, reportFault }: Pick<Services, 'store' | 'reportFault'>,
  { inbox, url, isInboxAll }: { inbox: Sender; url: string | undefined; isInboxAll: boolean },
): Messages {
  const mail = readMail(settings, url);
  const whatsApp = readWhatsApp(settings, mail);
  const ways: Partial<Record<Channel, Way>> = {
    ...(whatsApp instanceof WhatsAppGateway && { whatsapp: whatsApp }),
    ...(mail instanceof Mail && { email: mail }),
  };
  const onTheirWay = new Set<Promise<void>>();

  const deliver = async (message: Message): Promise<void> => {
    const { channel, timeoutMs = TIMEOUT_MS } = message;
    // A link or a code that a power cut takes away would open nothing.
    await store.onDisk();
    try {
      await (ways[channel] ?? NOBODY).send(message, AbortSignal.timeout(timeoutMs));
    } catch (error) {
      reportFault(codeOf(error), `a message by ${channel}`);
      throw new Error('The message didn’t go');
    }
  };
  const connected: Sender = {
    ways: CHANNELS.filter((channel) => ways[channel]),
    keeps: false,
    opensLinks: !isInShop(url ?? ''),
    number: '',
    get whatsApp() {
      return whatsApp instanceof WhatsAppGateway && !whatsApp.isDown ? 'send' : 'down';
    },
    send(message) {
      const sending = deliver(message);
      const over = sending.catch(() => undefined).then(() => void onTheirWay.delete(over));
      onTheirWay.add(over);
      return sending;
    },
  };
  const isConnected = connected.ways.length > 0;
  const own = isInboxAll ? inbox : isConnected ? connected : NOBODY;
  return {
    sender: isConnected ? connected : inbox,
    senderOf(tenantId) {
      const business = store.business(tenantId).find(tenants, tenantId);
      if (business?.is_sample) return inbox;
      // Nobody is expected there any more, and nobody could answer.
      return business?.suspended_at ? NOBODY : own;
    },
    async tell() {
      const byMail = mail instanceof Mail ? await tellOfMail(mail, url!) : mail;
      const byWhatsApp =
        whatsApp instanceof WhatsAppGateway ? `WhatsApp messages go out by ${whatsApp.host}.` : whatsApp;
      return [byMail, byWhatsApp].filter((line) => line !== undefined);
    },
    async settled() {
      while (onTheirWay.size > 0) {
        await Promise.all(onTheirWay);
        // Whoever sent it notes now how it went, or tries another way.
        await new Promise(setImmediate);
      }
    },
  };
}

/** What is wrong with the settings, where they are there and no e-mail can go out. */
function readMail({ smtpUrl, mailFrom }: ConnectionSettings, url?: string): Mail | string | undefined {
  if (!smtpUrl) return undefined;
  if (!url) return 'No e-mails go out: MERADIN_URL is missing, with which links in them begin.';
  try {
    const mail = new Mail(smtpUrl, mailFrom);
    if (mail.from.includes('@')) return mail;
    return 'No e-mails go out: MERADIN_MAIL_FROM has to say from whom, such as shop@example.com.';
  } catch {
    return 'No e-mails go out: MERADIN_SMTP_URL can’t be read. In its password, # / ? and % are written %23 %2F %3F and %25.';
  }
}

function readWhatsApp(
  { whatsAppUrl, whatsAppAuth, whatsAppBody }: ConnectionSettings,
  mail: unknown,
): WhatsAppGateway | string | undefined {
  if (!whatsAppUrl && !whatsAppAuth && !whatsAppBody) return undefined;
  if (!whatsAppUrl) return 'No WhatsApp messages go out: MERADIN_WHATSAPP_URL is missing.';
  if (!(mail instanceof Mail)) return 'No WhatsApp messages go out: they need e-mails beside them.';
  if (!['{to}', '{text}'].every((part) => whatsAppBody?.includes(part))) {
    return 'No WhatsApp messages go out: MERADIN_WHATSAPP_BODY needs {to} and {text} in it.';
  }
  try {
    return new WhatsAppGateway(whatsAppUrl, whatsAppAuth, whatsAppBody!);
  } catch {
    return 'No WhatsApp messages go out: MERADIN_WHATSAPP_URL, _AUTH or _BODY can’t be read.';
  }
}

async function tellOfMail(mail: Mail, url: string): Promise<string> {
  const where = `E-mails go out by ${mail.host}`;
  const links = isInShop(url) ? ' Links in them open only in the shop.' : '';
  try {
    await mail.check();
    return `${where}.${links}`;
  } catch (error) {
    return `${where}, but it doesn’t take them now: ${codeOf(error)}.${links}`;
  }
}

/** An address that only devices of the same network know. */
const isInShop = (url: string): boolean => whoOpens(url) !== 'everybody';

/** All else that an error says may hold the address, the text or the key. */
function codeOf(error: unknown): string {
  const { code, name, responseCode, cause } = error as NodeJS.ErrnoException & { responseCode?: number };
  const inner = (cause as NodeJS.ErrnoException | undefined)?.code;
  const own = [inner, code].find((each) => typeof each === 'string') ?? name;
  return [own, responseCode].filter(Boolean).join(' ');
}
