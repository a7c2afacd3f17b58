import type { Channel } from '@meradin/wire/session/otp';

/** Something that the server has to tell a person outside the application: a code, an invitation, a link. */
export interface Message {
  channel: Channel;
  /** A phone number in E.164 form, or an e-mail address. */
  to: string;
  text: string;
  /** Shorter for whoever has another way to try while a till waits, and `UNHURRIED_MS` where nobody does. */
  timeoutMs?: number | undefined;
}

/** Many services answer only once a message has gone out. Given up before, it would go out again and again. */
export const UNHURRIED_MS = 30_000;

/**
 * How numbers are proven at the moment. 'send': a code goes to the number. 'reverse': the person writes from the
 * number to the service. 'down': neither works, now or at all.
 */
export type WhatsAppMode = 'send' | 'reverse' | 'down';

/** Brings messages to people; rejects when one can't be delivered. */
export interface Sender {
  send(message: Message): Promise<void>;
  /** What is connected, also while it is down. */
  readonly ways: readonly Channel[];
  /** Nobody gets its messages: they lie in the inbox of whoever runs the server. */
  readonly keeps: boolean;
  /** Who reads its messages may be anywhere: whether the links in them open there. */
  readonly opensLinks: boolean;
  readonly whatsApp: WhatsAppMode;
  /** The service's own number, which people write to. */
  readonly number: string;
}

/** Who writes for a business, which never pretends: a sample has the inbox, all others what is connected. */
export type SenderOf = (tenantId: string) => Sender;

export const NOBODY: Sender = {
  send: () => Promise.reject(new Error('Nothing is connected that could send it')),
  ways: [],
  keeps: false,
  opensLinks: false,
  whatsApp: 'down',
  number: '',
};
