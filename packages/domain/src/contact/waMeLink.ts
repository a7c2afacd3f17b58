import { normalizeIDPhone } from './normalizeIDPhone.ts';
import { wellFormedText, withEllipsis } from './shorten.ts';

/** WhatsApp's click-to-chat address; the number's digits follow it. */
export const WA_CHAT_URL = 'https://wa.me/';

/** Longer addresses are cut or refused on the way to the app. */
export const WA_LINK_MAX = 2_331;

/** The number as a chat knows it: many type "+62 0812…", which keeps a zero that nobody dials. */
export function waPhone(phone: string | null): string | null {
  return normalizeIDPhone(phone ?? '')?.replace(/^\+620+/, '+62') ?? null;
}

/** Opens a chat with the message already typed. A message that is too long loses its end. */
export function waMeLink(phone: string | null, message: string): string | null {
  const number = waPhone(phone);
  if (number === null || wellFormedText(message) !== message) return null;
  return linkWith(`${WA_CHAT_URL}${number.slice(1)}?text=`, message);
}

/** The same for a chat that is chosen there. */
export const waShareLink = (message: string): string =>
  linkWith(`${WA_CHAT_URL}?text=`, wellFormedText(message));

function linkWith(prefix: string, message: string): string {
  const encoded = encodeURIComponent(message);
  if (prefix.length + encoded.length <= WA_LINK_MAX) return prefix + encoded;

  let room = WA_LINK_MAX - prefix.length - encodeURIComponent('…').length;
  let kept = '';
  for (const character of message) {
    room -= encodeURIComponent(character).length;
    if (room < 0) break;
    kept += character;
  }
  return prefix + encodeURIComponent(withEllipsis(kept));
}
