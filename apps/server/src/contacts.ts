import type { IdentifierKind } from '@meradin/wire/identifiers';
import type { Channel } from '@meradin/wire/otp';
import { refuse } from './core/refusal.ts';
import { phoneOf } from './phone.ts';

/** A phone number or an e-mail address, in the one form in which it is kept and compared. */
export interface Contact {
  kind: IdentifierKind;
  value: string;
}

export function phoneContact(typed: string): Contact {
  return { kind: 'phone', value: phoneOf(typed) ?? refuse(422, 'invalid_phone') };
}

export function emailContact(typed: string): Contact {
  const value = typed.trim().toLowerCase();
  return {
    kind: 'email',
    value: /^[^\s@<>]+@[^\s@<>]+$/.test(value) ? value : refuse(422, 'email_malformed'),
  };
}

export const contactOf = (kind: IdentifierKind, typed: string): Contact =>
  kind === 'phone' ? phoneContact(typed) : emailContact(typed);

export const channelOf = ({ kind }: Contact): Channel => (kind === 'phone' ? 'whatsapp' : 'email');

/** Enough for its owner to recognise it: "+62•••••••890", "h•••@kedai.test". */
export function masked({ kind, value }: Contact): string {
  if (kind === 'phone') return `${value.slice(0, 3)}${'•'.repeat(value.length - 6)}${value.slice(-3)}`;
  return value.replace(/^(.).*@/, '$1•••@');
}
