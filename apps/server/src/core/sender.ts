/** Something that the server has to tell a person outside the application: a code, an invitation, a link. */
export interface Message {
  channel: 'whatsapp' | 'email';
  /** A phone number in E.164 form, or an e-mail address. */
  to: string;
  text: string;
}

/**
 * How numbers are proven at the moment. 'send': a code goes to the number. 'reverse': the person writes from the
 * number to the service. 'down': neither works.
 */
export type WhatsAppMode = 'send' | 'reverse' | 'down';

/** Brings messages to people; rejects when one can't be delivered. */
export interface Sender {
  send(message: Message): Promise<void>;
  readonly whatsApp: WhatsAppMode;
  /** The service's own number, which people write to. */
  readonly number: string;
}
