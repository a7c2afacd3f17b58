/*
 * Builds the object through which the parts of the page get words, names, short notices and dialog
 * cards. Language is asked for at each call through lang(), so a new choice shows in whatever is
 * drawn next. Open cards form a stack of close functions, and closeTopSheet runs the last of them.
 */
import { countForms } from '../../i18n/countForms';
import { type BookLang, nameIn } from '../bookName';
import type { BookName, MenuBookData } from '../bookTypes';
import type { MenuBookMessage } from '../messages';
import type { OrderBoot } from '../orderBoot';
import { el, fill } from './dom';

export type BookWords = Record<BookLang, Record<string, string>>;

export interface MountOptions {
  lang: BookLang;
  layout: 'mix' | 'photo';
  style: string;
  theme: 'light' | 'dark';
  device: 'phone' | 'tablet';
  /** The page's own words in all languages: guests change theirs without asking the till. */
  words: BookWords;
  /** The guest leaves a book without orders. */
  onExit: () => void;
  order?: OrderBoot & { post: (message: MenuBookMessage) => void };
}

/** What all parts of the page share. */
export interface Page {
  root: HTMLElement;
  /** As the till has it now. */
  data: MenuBookData;
  options: MountOptions;
  lang: () => BookLang;
  t: (key: string, params?: Record<string, string | number>) => string;
  name: (name: BookName) => string;
  /** A line at the foot that goes by itself. */
  say: (text: string) => void;
  /** Covers the page with a card; returns the function that takes it away. */
  openSheet: (label: string, kind: string, ...content: (Node | false)[]) => () => void;
}

const SAID_MS = 4_000;

export function createPage(
  root: HTMLElement,
  data: MenuBookData,
  options: MountOptions,
  lang: () => BookLang,
) {
  const said = el('p', { class: 'said', role: 'status' });
  let saidEnd: ReturnType<typeof setTimeout>;
  // Close functions of the open cards, the topmost last.
  const sheets: (() => void)[] = [];

  const page: Page = {
    root,
    data,
    options,
    lang,
    t(key, params = {}) {
      // Falls back to the `id` words and then to the key itself, so a missing translation still
      // shows something.
      const text = options.words[lang()][key] ?? options.words.id[key] ?? key;
      // A placeholder without a parameter becomes empty, while 0 is kept and shows as "0".
      return countForms(text, params).replace(/\{(\w+)\}/g, (_, name: string) => String(params[name] ?? ''));
    },
    name: (name) => nameIn(name, lang()),
    say(text) {
      // Without this, the timer of an earlier notice would cut the new one short.
      clearTimeout(saidEnd);
      fill(said, text);
      said.dataset.on = '';
      saidEnd = setTimeout(() => delete said.dataset.on, SAID_MS);
    },
    openSheet(label, kind, ...content) {
      // Has to be read before the card takes the focus, so that closing can give it back.
      const opener = document.activeElement;
      const card = el(
        'div',
        { class: `card ${kind}`, role: 'dialog', 'aria-label': label, tabindex: -1 },
        ...content,
      );
      const veil = el('div', { class: 'veil' }, card);
      // What is already inert belongs to a card further down. Closing a second card thus wakes the
      // first one, but not the page beneath both. The notice stays out, so it can still be
      // announced.
      const others = [...root.children].filter((each) => each !== said && !each.hasAttribute('inert'));
      for (const other of others) other.setAttribute('inert', '');
      const close = () => {
        // A card may be closed twice, by a button and by a timer. The second time indexOf would
        // give -1, and splice would take another card's function off the stack.
        if (!veil.isConnected) return;
        veil.remove();
        sheets.splice(sheets.indexOf(close), 1);
        for (const other of others) other.removeAttribute('inert');
        if (opener instanceof HTMLElement) opener.focus({ preventScroll: true });
      };
      // Clicks inside the card bubble up to here with another target and must not close it.
      veil.addEventListener('click', ({ target }) => target === veil && close());
      sheets.push(close);
      root.append(veil);
      card.focus({ preventScroll: true });
      return close;
    },
  };
  const closeTopSheet = () => sheets.at(-1)?.();
  return { page, said, closeTopSheet };
}
