/** Something that the server has to tell a person outside the application: a code, an invitation, a link. */
export interface Message {
  channel: 'whatsapp' | 'email';
  /** A phone number in E.164 form, or an e-mail address. */
  to: string;
  text: string;
}

/** Brings messages to people; rejects when one can't be delivered. */
export interface Sender {
  send(message: Message): Promise<void>;
}
