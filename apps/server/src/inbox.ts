/*
 * Takes the place of a real sender by keeping messages in memory, and shows them on a small web
 * page. The class and the page meet in one inbox object: send puts a message in front, and each
 * request for the page reads the list anew. A restart empties it.
 */
import { FileAnswer } from './core/fileAnswer.ts';
import { type Resource, resource } from './core/resource.ts';
import type { Message, Sender } from './core/sender.ts';

export interface KeptMessage extends Message {
  sentAt: string;
}

const KEPT = 200;

/**
 * Keeps messages for whoever runs the server instead of sending them. In memory only: they hold codes and links
 * that open accounts, and those must not lie in the data file.
 */
export class MessageInbox implements Sender {
  private kept: KeptMessage[] = [];

  async send(message: Message): Promise<void> {
    // The newest goes in front, so the cut drops the oldest once there are more than 200.
    this.kept = [{ ...message, sentAt: new Date().toISOString() }, ...this.kept].slice(0, KEPT);
  }

  /** The newest first. */
  list(to?: string): KeptMessage[] {
    return this.kept.filter((message) => to === undefined || message.to === to);
  }
}

const TEXTS = {
  id: {
    title: 'Pesan keluar',
    empty: 'Belum ada pesan.',
    hint: 'Kode dan tautan yang dikirim Meradin muncul di sini.',
  },
  en: {
    title: 'Outgoing messages',
    empty: 'No messages yet.',
    hint: 'Codes and links that Meradin sends show up here.',
  },
  zh: { title: '已发送的消息', empty: '还没有消息。', hint: 'Meradin 发送的验证码和链接会显示在这里。' },
};

/** The page of the message inbox. It shows codes, so only the computer that runs the server may open it. */
export const inboxRoutes = (inbox: MessageInbox): Resource =>
  resource('inbox', (route) => {
    route.open.get('/v1/inbox', { thisMachineOnly: true }, ({ header }) => {
      // The first of the three languages in the header wins, whatever its weight: “fr,
      // en-US;q=0.8, id” gives “en”. Without a match it is Indonesian.
      const wanted = (header('accept-language') ?? '').match(/\b(id|en|zh)\b/)?.[1] as keyof typeof TEXTS;
      const lang = wanted ?? 'id';
      const { title, empty, hint } = TEXTS[lang];
      const messages = inbox
        .list()
        .map(
          ({ to, text, sentAt }) =>
            `<article><h2>${escaped(to)}</h2><time>${sentAt.slice(0, 16).replace('T', ' ')} UTC</time><p>${linked(text)}</p></article>`,
        );
      const page = `<!doctype html>
<html lang="${lang}"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<meta http-equiv="refresh" content="5"><title>${title}</title>
<style>
  :root { color-scheme: light dark; font: 16px/1.5 system-ui, sans-serif }
  body { max-width: 40rem; margin: 2rem auto; padding: 0 1rem }
  article { border-top: 1px solid #8884; padding: 1rem 0 }
  h2 { font-size: 1rem; margin: 0 } time { opacity: .7 } p { white-space: pre-wrap; overflow-wrap: anywhere }
</style>
<h1>${title}</h1><p>${hint}</p>${messages.join('') || `<p>${empty}</p>`}</html>`;
      // The codes shouldn't stay in the browser's cache. The policy allows the inline styles and
      // nothing else to load or run.
      return new FileAnswer('text/html; charset=utf-8', page, {
        'Cache-Control': 'no-store',
        'Content-Security-Policy': "default-src 'none'; style-src 'unsafe-inline'",
      });
    });
  });

/**
 * Quotes are included because the text also ends up inside an href.
 */
const ENTITIES: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };
const escaped = (text: string) => text.replace(/[&<>"]/g, (character) => ENTITIES[character]!);

/**
 * Escapes first, since doing it afterwards would turn the link tags into plain text. An “&” in an
 * address has become “&amp;” by then, which the browser reads back as “&”.
 */
const linked = (text: string) =>
  escaped(text).replace(/https?:\/\/[^\s<]+/g, (url) => `<a href="${url}">${url}</a>`);
