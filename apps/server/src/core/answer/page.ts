import { createHash } from 'node:crypto';
import { type ContactLocale, contactLocale } from '@meradin/domain/contact/contactLocale';
import type { Call } from '../call.ts';
import { FileAnswer } from './fileAnswer.ts';

/** A page of the server itself, for people without the application. */
export interface Page {
  lang: ContactLocale;
  title: string;
  /** HTML. Put texts from outside through `escaped`. */
  body: string;
  /** Where it looks different from the others. */
  style?: string;
  /** Loads it anew every so many seconds. */
  refresh?: number;
}

/** Light or dark, as the reader's device has it. */
export const PAGE_COLOURS = `:root { color-scheme: light dark; font: 16px/1.5 Inter, system-ui, sans-serif;
    --ink: #0f172a; --sub: #475569; --paper: #fff; --tray: #edf1f6; --line: #cbd5e1; --link: #1d4ed8;
    --alert: #ffe4e6; --on-alert: #be123c; --good: #d1fae5; --on-good: #065f46 }
  @media (prefers-color-scheme: dark) { :root {
    --ink: #f1f5f9; --sub: #cbd5e1; --paper: #172033; --tray: #0b1220; --line: #3d4e6b; --link: #93c5fd;
    --alert: #42131f; --on-alert: #fda4af; --good: #0b3326; --on-good: #6ee7b7 } }`;

/** A form goes off once, however often its button is pressed while the answer is on its way. */
const SEND_ONCE = `let sent = -Infinity;
addEventListener('submit', (event) => {
  if (event.timeStamp - sent < 10000) return event.preventDefault();
  sent = event.timeStamp;
  event.submitter?.setAttribute('aria-busy', 'true');
});
addEventListener('pageshow', () => {
  sent = -Infinity;
  document.querySelector('[aria-busy]')?.removeAttribute('aria-busy');
});`;
const SEND_ONCE_HASH = createHash('sha256').update(SEND_ONCE).digest('base64');

export const pageAnswer = ({ lang, title, body, style = '', refresh }: Page): FileAnswer =>
  new FileAnswer(
    'text/html; charset=utf-8',
    `<!doctype html>
<html lang="${lang}"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<link rel="icon" href="data:,">${refresh ? `<meta http-equiv="refresh" content="${refresh}">` : ''}<title>${escaped(title)}</title>
<style>
  ${PAGE_COLOURS}
  body { margin: 0; padding: clamp(16px, 8vh, 72px) 16px; background: var(--tray); color: var(--ink) }
  main { max-width: 26rem; margin: auto; padding: 24px; border-radius: 24px; background: var(--paper) }
  h1 { margin: 0; font-size: 28px; line-height: 34px; font-weight: 800; letter-spacing: -.02em; text-wrap: balance }
  h2 { font-size: 1rem; margin: 0 } time, small { color: var(--sub); font-size: 13px }
  p { margin: 8px 0; color: var(--sub); white-space: pre-wrap; overflow-wrap: anywhere } a { color: var(--link) }
  article { border-top: 1px solid var(--line); padding: 16px 0 }
  form, label { display: grid; grid-template-columns: minmax(0, 1fr) }
  form { gap: 16px; margin: 24px 0 0 } label { gap: 6px; font-weight: 600; font-size: 14px }
  small { font-weight: 400 }
  input, select { font: inherit; font-weight: 400; font-size: 16px; padding: 0 14px; height: 48px; width: 100%; box-sizing: border-box;
    border: 1.5px solid var(--line); border-radius: 14px; background: var(--paper); color: inherit }
  input:focus { outline: 2px solid #2563eb; outline-offset: -1px }
  button, .button { font: inherit; font-weight: 700; min-height: 52px; border: 0; border-radius: 14px; cursor: pointer;
    color: #fff; background: linear-gradient(#2563eb, #1d4ed8) }
  .button { display: grid; place-items: center; margin-top: 24px; text-decoration: none }
  .second { background: none; color: var(--ink); border: 1.5px solid var(--line); min-height: 48px }
  [aria-busy] { opacity: .5 }
  [role=alert], [role=status] { padding: 12px; border-radius: 14px; font-weight: 600; font-size: 14px }
  [role=alert] { background: var(--alert); color: var(--on-alert) }
  [role=status] { background: var(--good); color: var(--on-good) }
  ${style}
</style>
<main><h1>${escaped(title)}</h1>${body}</main><script>${SEND_ONCE}</script></html>`,
    {
      'Cache-Control': 'no-store',
      // Addresses of pages may hold keys, which must not travel on to other sites.
      'Referrer-Policy': 'same-origin',
      'Content-Security-Policy': `default-src 'none'; script-src 'sha256-${SEND_ONCE_HASH}'; style-src 'unsafe-inline'; img-src data:; form-action 'self'; frame-ancestors 'none'; base-uri 'none'`,
    },
  );

/** The language that the reader's browser asks for. Guests from abroad, whose own isn't there, rather read English. */
export function readerLanguage({ header }: Pick<Call, 'header'>): ContactLocale {
  const asked = header('accept-language') ?? '';
  const known = /\b(id|en|zh)\b/.exec(asked)?.[1];
  if (known) return contactLocale(known);
  // A phone in Javanese or Sundanese names its country: "jv-ID".
  const isFromHere = /-ID\b/i.test(asked);
  return isFromHere || !/[a-z]{2}/i.test(asked) ? 'id' : 'en';
}

/** The language that the reader has chosen on the page, or else their browser's. */
export const languageOf = (call: Pick<Call, 'header'> & { query: { lang?: ContactLocale } }): ContactLocale =>
  call.query.lang ?? readerLanguage(call);

const ENTITIES: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };
export const escaped = (text: string): string => text.replace(/[&<>"]/g, (character) => ENTITIES[character]!);
