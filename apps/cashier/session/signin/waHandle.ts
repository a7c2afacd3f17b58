const CHAT_LINK = /^https?:\/\/(?:wa\.me|api\.whatsapp\.com)(\/[^?#]*)(?:\?([^#]*))?/i;

/** Whom a chat link writes to, in digits, and what; null for every other link. */
export function parseWaHandle(link: string): { number: string; text: string } | null {
  const [, path, query = ''] = CHAT_LINK.exec(link.trim()) ?? [];
  if (path === undefined) return null;
  const asked = (name: string) => decoded(new RegExp(`(?:^|&)${name}=([^&]*)`).exec(query)?.[1] ?? '');
  const number = path.replace(/\D/g, '') || asked('phone').replace(/\D/g, '');
  return number ? { number, text: asked('text') } : null;
}

function decoded(value: string): string {
  const spaced = value.replace(/\+/g, ' ');
  try {
    return decodeURIComponent(spaced);
  } catch {
    return spaced;
  }
}

/** "+62 812-3456-7890" */
export function formatWaNumber(phone: string): string {
  const digits = phone.replace(/\D/g, '');
  const [, first, second, rest] = /^62(\d{3})(\d{4})(\d+)$/.exec(digits) ?? [];
  return first ? `+62 ${first}-${second}-${rest}` : `+${digits}`;
}
