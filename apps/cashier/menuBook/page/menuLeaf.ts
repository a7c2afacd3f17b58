/*
 * Draws the menu as one scrolling column of sections beside an index that follows the scrolling.
 * Dishes are split into chunks that begin as empty boxes of a guessed height and are drawn when an
 * observer sees them come near. Tiles enter themselves by dish id in `tiles` and `badges`, through
 * which counts and sold-out dishes reach them later. Tiles drawn after such a change read it from
 * `counts` and `goneNow`, so both ways have to be kept in step.
 */
import { tileFace } from '../bookName';
import type { BookItem, BookSection } from '../bookTypes';
import { el, fill, icon } from './dom';
import { notIncluded } from './notIncluded';
import type { Page } from './pageContext';

/** So many dishes are drawn at once; those further down when the guest comes near. */
const CHUNK = 24;
const NEAR_PX = 1_200;
/** What a row of plates or a dotted line roughly takes, until it is drawn. */
const ROW_PX = { plates: 236, texts: 24 };

/** All dishes by section, with an index that leads to them. */
export function menuLeaf(page: Page, onDish: (item: BookItem) => void) {
  const { data, options, t } = page;
  // Lists, because a dish may stand in more than one section and each of its tiles has to follow.
  const badges = new Map<string, HTMLElement[]>();
  const tiles = new Map<string, HTMLElement[]>();
  let counts: ReadonlyMap<string, number> = new Map();
  let goneNow: ReadonlySet<string> = new Set();
  const pages = el('div', { class: 'pages' });
  const index = el('nav', { class: 'index', 'aria-label': t('book.index') });

  const fillers = new WeakMap<Element, () => void>();
  const near = new IntersectionObserver(
    (entries) => {
      for (const { target, isIntersecting } of entries) {
        if (!isIntersecting) continue;
        // Each chunk is drawn once; a second time would enter its tiles twice.
        near.unobserve(target);
        fillers.get(target)?.();
      }
    },
    { root: pages, rootMargin: `${NEAR_PX}px 0px` },
  );

  const note = (map: Map<string, HTMLElement[]>, id: string, element: HTMLElement) =>
    map.set(id, [...(map.get(id) ?? []), element]);

  // Reads `counts`, which therefore has to be set before. A count of 0 brings the plus back.
  function showBadge(badge: HTMLElement, id: string): void {
    const count = counts.get(id) ?? 0;
    badge.classList.toggle('n', count > 0);
    fill(badge, count > 0 ? count : icon('plus'));
  }

  function marks({ pork, alc, orderable, soldOut }: BookItem) {
    const texts = [pork && t('book.pork'), alc && t('book.alcohol')].filter((text) => text !== false);
    // A dish that is sold out doesn't send the guest to the staff as well.
    const isByStaff = options.order && !orderable && !soldOut;
    return [
      texts.length > 0 && el('em', { class: 'mark' }, texts.join(' · ')),
      isByStaff && el('em', { class: 'mark via' }, t('book.byStaff')),
    ];
  }

  function tile(item: BookItem, isPlate: boolean): HTMLElement {
    const face = tileFace(item, page.lang());
    // Either is enough: the flag in the menu, or word since then that the dish has run out.
    const isOut = item.soldOut || goneNow.has(item.id ?? '');
    const badge = options.order && item.orderable && el('span', { class: 'plus', 'aria-hidden': true });
    const name = el('b', { lang: face.zh && 'zh' }, face.text);
    const price = el('span', { class: 'price' }, priceOf(page, { ...item, soldOut: isOut }));
    const element = el(
      'button',
      {
        type: 'button',
        class: `${isPlate ? 'plate' : 'text'}${isOut ? ' gone' : ''}`,
        click: () => onDish(item),
      },
      ...(isPlate
        ? [picture(item, face.text), badge, el('span', { class: 'about' }, name, price, ...marks(item))]
        : [el('span', { class: 'lead' }, name, el('i', { class: 'dots' }), price), ...marks(item), badge]),
    );
    // A dish without an id can't be found again, so later counts and sold-out marks pass it by.
    if (item.id) note(tiles, item.id, element);
    if (item.id && badge) {
      note(badges, item.id, badge);
      showBadge(badge, item.id);
    }
    return element;
  }

  function chunk(items: readonly BookItem[], kind: 'plates' | 'texts'): HTMLElement {
    const element = el('div', { class: kind });
    const draw = () => {
      element.style.minHeight = '';
      fill(element, ...items.map((item) => tile(item, kind === 'plates')));
    };
    // Reckons four plates to a row: 24 plates give 6 rows of 236, so 1416 px. Texts count one line
    // each: 24 of them give 6 * 96, so 576 px. Without a height the empty chunks would all lie
    // near the top and be drawn at once.
    element.style.minHeight = `${Math.ceil(items.length / 4) * (kind === 'plates' ? ROW_PX.plates : ROW_PX.texts * 4)}px`;
    fillers.set(element, draw);
    near.observe(element);
    return element;
  }

  function section({ n, items }: BookSection): HTMLElement {
    // In the photo layout each dish is a plate; otherwise just those with a picture are, and they
    // come before the texts of their section.
    const isPlate = ({ img }: BookItem) => options.layout === 'photo' || img !== null;
    const plates = items.filter(isPlate);
    const texts = items.filter((item) => !isPlate(item));
    return el(
      'section',
      {},
      el('h2', { class: 'sec' }, page.name(n)),
      ...chunked(plates).map((part) => chunk(part, 'plates')),
      ...chunked(texts).map((part) => chunk(part, 'texts')),
    );
  }

  const sections = data.sections.map(section);
  // One entry for each section in the same order; `markPlace` relies on the shared position.
  const entries = data.sections.map(({ n }, at) =>
    el(
      'button',
      { type: 'button', click: () => pages.scrollTo({ top: at === 0 ? 0 : sections[at]?.offsetTop }) },
      page.name(n),
    ),
  );
  const missing = notIncluded(data);
  fill(pages, ...sections, missing && el('p', { class: 'tax' }, t(missing)));
  fill(index, ...entries);

  let shown: HTMLElement | undefined;
  function markPlace(): void {
    // A short last section may never reach the top, so the end of the scroll marks the last entry.
    // The 2 px allow for fractions, and a menu at the very top keeps its first entry.
    const atEnd = pages.scrollTop + pages.clientHeight >= pages.scrollHeight - 2 && pages.scrollTop > 0;
    // Sections at 0, 900 and 2000 with a scroll of 850: two start at or above 930, so the entry at
    // position 1 is marked.
    const passed = sections.filter(({ offsetTop }) => offsetTop <= pages.scrollTop + 80).length - 1;
    const now = entries[atEnd ? entries.length - 1 : Math.max(0, passed)];
    // Scrolling calls this constantly; the index should move only when the section changes.
    if (now === shown) return;
    shown?.removeAttribute('aria-current');
    now?.setAttribute('aria-current', 'true');
    shown = now;
    if (now) index.scrollTo({ left: now.offsetLeft - 40, behavior: 'smooth' });
  }
  pages.addEventListener('scroll', () => requestAnimationFrame(markPlace), { passive: true });
  // Once it stands in the page.
  requestAnimationFrame(markPlace);

  return {
    index,
    pages,
    /** How many of each dish lie in the basket. */
    showCounts(next: ReadonlyMap<string, number>): void {
      const before = counts;
      counts = next;
      // Both sets of ids are needed: a dish that has left the basket is only in the old one, and
      // its badge must be reset.
      for (const id of new Set([...before.keys(), ...next.keys()]))
        if (before.get(id) !== next.get(id)) for (const badge of badges.get(id) ?? []) showBadge(badge, id);
    },
    /** The till has none of these any more. */
    showGone(ids: ReadonlySet<string>): void {
      // Kept for the chunks that have no tiles yet.
      goneNow = ids;
      for (const id of ids)
        for (const element of tiles.get(id) ?? []) {
          element.classList.add('gone');
          const price = element.querySelector('.price');
          if (price) fill(price, t('book.soldOut'));
        }
    },
  };
}

/**
 * 50 dishes become parts of 24, 24 and 2; an empty list gives no part at all.
 */
const chunked = (items: readonly BookItem[]): (readonly BookItem[])[] =>
  Array.from({ length: Math.ceil(items.length / CHUNK) }, (_, at) =>
    items.slice(at * CHUNK, (at + 1) * CHUNK),
  );

/**
 * Sold out comes before any price, and a dish without a price shows nothing, not even its unit.
 */
export function priceOf({ t }: Page, { price, from, unit, soldOut }: BookItem): string {
  if (soldOut) return t('book.soldOut');
  if (price === null) return '';
  return (from ? t('book.fromTpl', { price }) : price) + (unit ?? '');
}

/**
 * Without a connection a picture may not come: the dish then shows its first letter, as one without a photo does. A large
 * one comes to lie on the small one.
 */
export function picture(item: BookItem, name: string, large?: string): HTMLElement {
  const frame = el('span', { class: `ph${item.ground ? ' cut' : ''}` });
  const letter = () => {
    frame.classList.add('bare');
    // Spreading splits by code points, so a character made of two UTF-16 units isn't cut in half.
    fill(frame, el('i', { 'aria-hidden': true }, [...name][0] ?? ''));
  };
  if (item.ground) {
    frame.style.setProperty('--a', item.ground[0]);
    frame.style.setProperty('--b', item.ground[1]);
  }
  // The alternative text is empty because the name stands beside the picture as text.
  const show = (src: string, error: (event: Event) => void) =>
    frame.append(el('img', { src, alt: '', loading: 'lazy', decoding: 'async', error }));
  if (item.img) show(item.img, letter);
  else letter();
  // If the large one fails, it removes only itself and leaves what lies beneath.
  if (large) show(large, ({ target }) => (target as HTMLElement).remove());
  return frame;
}
