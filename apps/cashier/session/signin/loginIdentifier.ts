/** What an account is named by. */
export type LoginIdentifier = { kind: 'phone'; phone: string } | { kind: 'email'; email: string };

/** "+" and digits. A number without its country's code is Indonesian. */
export function toE164(phone: string): string {
  if (phone.startsWith('+')) return phone;
  if (phone.startsWith('00')) return `+${phone.slice(2)}`;
  if (phone.startsWith('62')) return `+${phone}`;
  return `+62${phone.replace(/^0/, '')}`;
}

/** Null for an empty text. */
export function loginIdentifierOf(typed: string): LoginIdentifier | null {
  const text = typed.trim();
  if (!text) return null;
  if (text.includes('@')) return { kind: 'email', email: text };
  return { kind: 'phone', phone: toE164(text.replace(/[^\d+]/g, '')) };
}

export const isLoginPhone = (phone: string): boolean => /^\+[1-9]\d{7,14}$/.test(phone);

/** Whether the server may be asked about it; it decides the rest. */
export const isSendable = (identifier: LoginIdentifier | null): identifier is LoginIdentifier =>
  identifier !== null &&
  (identifier.kind === 'phone' ? isLoginPhone(identifier.phone) : /^\S+@\S+$/.test(identifier.email));

/** The identifier as the server's routes take it. */
export const contactFields = (identifier: LoginIdentifier): { phone: string } | { email: string } =>
  identifier.kind === 'phone' ? { phone: identifier.phone } : { email: identifier.email };
