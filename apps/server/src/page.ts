import { type ContactLocale, contactLocale } from '@meradin/domain';
import type { Call } from './core/call.ts';
import { FileAnswer } from './core/fileAnswer.ts';

/** A page of the server itself, for people without the application. */
export interface Page {
  lang: ContactLocale;
  title: string;
  /** HTML. Put texts from outside through `escaped`. */
  body: string;
  /** Loads it anew every so many seconds. */
  refresh?: number;
}

export const pageAnswer = ({ lang, title, body, refresh }: Page): FileAnswer =>
  new FileAnswer(
    'text/html; charset=utf-8',
    `<!doctype html>
<html lang="${lang}"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
${refresh ? `<meta http-equiv="refresh" content="${refresh}">` : ''}<title>${escaped(title)}</title>
<style>
  :root { color-scheme: light dark; font: 16px/1.5 system-ui, sans-serif }
  body { max-width: 40rem; margin: 2rem auto; padding: 0 1rem }
  article { border-top: 1px solid #8884; padding: 1rem 0 }
  h2 { font-size: 1rem; margin: 0 } time { opacity: .7 } p { white-space: pre-wrap; overflow-wrap: anywhere }
  form { display: grid; gap: 1rem; max-width: 24rem; margin: 1.5rem 0 } label { display: grid; gap: .25rem }
  input, select, button { font: inherit; padding: .6rem .75rem; min-height: 44px; box-sizing: border-box }
  [role=alert] { color: light-dark(#b3261e, #f2b8b5) }
</style>
<h1>${escaped(title)}</h1>${body}</html>`,
    {
      'Cache-Control': 'no-store',
      // Addresses of pages may hold keys, which must not travel on to other sites.
      'Referrer-Policy': 'same-origin',
      'Content-Security-Policy':
        "default-src 'none'; style-src 'unsafe-inline'; form-action 'self'; frame-ancestors 'none'; base-uri 'none'",
    },
  );

/** The language that the reader's browser asks for. */
export const readerLanguage = ({ header }: Pick<Call, 'header'>): ContactLocale =>
  contactLocale((header('accept-language') ?? '').match(/\b(id|en|zh)\b/)?.[1] ?? null);

const ENTITIES: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };
export const escaped = (text: string): string => text.replace(/[&<>"]/g, (character) => ENTITIES[character]!);
