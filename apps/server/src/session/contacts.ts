import type { IdentifierKind } from '@meradin/wire/session/identifiers';
import type { Channel } from '@meradin/wire/session/otp';
import { CHANNELS } from '../core/reach.ts';
import { refuse } from '../core/refusal.ts';
import { phoneOf } from './phone.ts';

/** A phone number or an e-mail address, in the one form in which it is kept and compared. */
export interface Contact {
  kind: IdentifierKind;
  value: string;
}

/** A contact whose owner has shown a code or a link. */
export interface Proven {
  contact: Contact;
  /** It had gone there; else they may have read it in the inbox. */
  wasSent: boolean;
}

/** Null for what can't be a number or an address. */
export function readContact(kind: IdentifierKind, typed: string): Contact | null {
  const value = kind === 'phone' ? phoneOf(typed) : typed.trim().toLowerCase();
  return value && (kind === 'phone' || /^[^\s@<>]+@[^\s@<>]+$/.test(value)) ? { kind, value } : null;
}

export const contactOf = (kind: IdentifierKind, typed: string): Contact =>
  readContact(kind, typed) ?? refuse(422, kind === 'phone' ? 'invalid_phone' : 'email_malformed');

export const channelOf = ({ kind }: Contact): Channel => CHANNELS[kind];

/** Enough for its owner to recognise it: "+62•••••••890", "h•••@kedai.test". */
export function masked({ kind, value }: Contact): string {
  if (kind === 'phone') return `${value.slice(0, 3)}${'•'.repeat(value.length - 6)}${value.slice(-3)}`;
  return value.replace(/^(.).*@/, '$1•••@');
}
