/*
 * Puts the book together in `root` and connects it with its host: messages come in through
 * `receive` and go out through `order.post`. Without `options.order` it is only for browsing and
 * has neither orders nor a slip. `draw` builds the whole page anew, for another language or
 * another menu, while `show` carries the state of the orders into the leaf and slip that stand
 * there. The orders are created before the first `draw`, and `ready` is posted after it.
 */
import type { BookLang } from '../bookName';
import type { BookItem, MenuBookData } from '../bookTypes';
import type { CallReason, HostMessage } from '../messages';
import type { BasketLine, Dish } from './basket';
import { BOOK_CSS } from './bookCss';
import { chime } from './chime';
import { hasChoices, openDish, openPhoto } from './dishSheet';
import { el, fill, icon } from './dom';
import { holdToLeave } from './holdToLeave';
import { menuLeaf } from './menuLeaf';
import { countsOf, createOrders, type Orders } from './orders';
import { createPage, type MountOptions } from './pageContext';
import { openDone, orderSlip } from './slip';

const LANGS: readonly (readonly [BookLang, string])[] = [
  ['id', 'ID'],
  ['en', 'EN'],
  ['zh', '中文'],
];

/** Draws the book into `root`, which is all that guests see. */
export function mountMenuBook(root: HTMLElement, data: MenuBookData, options: MountOptions) {
  const { order } = options;
  let lang = options.lang;
  document.head.append(el('style', {}, BOOK_CSS));
  Object.assign(root.dataset, {
    style: options.style,
    layout: options.layout,
    theme: options.theme,
    device: options.device,
    kind: order ? 'order' : 'browse',
    ...(order?.reduceMotion && { still: '' }),
  });
  // On a touch screen a long press would open the browser's own menu, in the middle of holding the
  // shop's name.
  root.addEventListener('contextmenu', (event) => event.preventDefault());

  // The language is handed over as a function, so that the page reads the present one after a
  // change.
  const { page, said, closeTopSheet } = createPage(root, data, options, () => lang);
  const { t } = page;
  document.addEventListener('keydown', ({ key }) => key === 'Escape' && closeTopSheet());

  const dishes = dishesOf(data);
  let orders: Orders | undefined;
  let leaf: ReturnType<typeof menuLeaf>;
  let slip: ReturnType<typeof orderSlip> | undefined;
  /** Who has called may still ask for the bill. */
  const calledUntil = { call: 0, bill: 0 };

  // The order of the cases matters: a dish that has run out says so before anything about staff or
  // choices, and only one that can be ordered gets as far as the basket.
  function choose(item: BookItem): void {
    const dish = dishes.get(item.id ?? '');
    const name = page.name(item.n);
    if (!order || !orders || !dish) {
      if (item.img) openPhoto(page, item);
    } else if (item.soldOut || orders.state().gone.has(dish.id)) {
      page.say(t('book.soldOutNow', { name }));
    } else if (!dish.orderable) {
      page.say(t('book.askStaff', { name }));
    } else if (hasChoices(dish)) {
      openDish(page, dish, undefined, orders.least, add);
    } else {
      // Starts from the least quantity for this dish and not from a fixed 1.
      add({ itemId: dish.id, qty: orders.least(dish.id), modifierIds: [] });
    }
  }

  function add(line: BasketLine): void {
    order?.post({ t: 'haptic', kind: 'light' });
    orders?.add(line);
  }

  function call(reason: CallReason): void {
    // Rounded up, so the guest never reads 0 while still having to wait: 12.2 seconds left are
    // shown as 13. The two reasons have separate times, and their starting value of 0 lets the
    // first call through.
    const wait = Math.ceil((calledUntil[reason] - performance.now()) / 1000);
    if (wait > 0) page.say(t('book.callWaitTpl', { n: wait }));
    else order?.post({ t: 'call', reason });
  }

  function leave(): void {
    if (!order || !orders) {
      options.onExit();
      return;
    }
    // With orders the book doesn't call `onExit`; it posts what `exit` gives and covers itself
    // with a notice.
    order.post(orders.exit());
    root.append(el('div', { class: 'leaving', role: 'status' }, t('book.leaving')));
  }
  const showHoldHint = () => page.say(t('book.holdHintTpl', { name: page.data.name }));

  function draw(): void {
    document.documentElement.lang = lang;
    const shop = el('button', { type: 'button', class: 'shop' }, page.data.name);
    holdToLeave(shop, leave, showHoldHint);
    const langs = el(
      'div',
      { class: 'langs' },
      ...LANGS.map(([key, label]) =>
        el(
          'button',
          {
            type: 'button',
            'aria-pressed': String(key === lang),
            click() {
              // On a phone only the present one has room, and leads to the next.
              const isAlone = options.device === 'phone';
              const at = LANGS.findIndex(([each]) => each === key);
              // With three languages, a phone showing EN is at 1 and goes to 2; from there (2 + 1)
              // % 3 leads back to 0.
              lang = isAlone ? (LANGS[(at + 1) % LANGS.length]?.[0] ?? 'id') : key;
              draw();
            },
          },
          label,
        ),
      ),
    );
    const caller =
      order &&
      el(
        'button',
        { type: 'button', class: 'call', 'aria-label': t('book.call'), click: () => call('call') },
        icon('bell'),
        el('span', {}, t('book.call')),
      );
    leaf = menuLeaf(page, choose);
    // The slip fetches the orders through a function when it needs them. Like the leaf, it is new
    // at each draw, so nothing may hold on to an old one.
    slip = order && orderSlip(page, dishes, () => orders as Orders, call);
    // `said` is the same element each time and is put back with the rest.
    fill(
      root,
      el(
        'main',
        { class: 'leaf' },
        el('header', { class: 'top' }, shop, el('span', { class: 'grow' }), langs, caller),
        leaf.index,
        leaf.pages,
      ),
      ...(slip?.parts ?? []),
      said,
    );
    // A new leaf knows neither counts nor sold-out dishes until it is told.
    if (orders) show();
  }

  /** Waits until the guests have closed what covers the menu. */
  let nextMenu: MenuBookData | undefined;
  function followMenu(): void {
    // While an order is being sent or a veil lies over the menu, `nextMenu` stays where it is. The
    // next message from the host tries again, and a newer menu simply takes its place.
    if (!nextMenu || !orders || orders.state().sending || root.querySelector('.veil')) return;
    page.data = nextMenu;
    nextMenu = undefined;
    const present = dishesOf(page.data);
    // What is no longer sold may lie in the basket still.
    for (const [id, dish] of present) dishes.set(id, dish);
    // `draw` makes new pages that start at the top, so the guests' place is noted here and
    // restored below.
    const { scrollTop } = leaf.pages;
    // Before `draw`, which ends by showing the state of the orders.
    orders.followMenu(present);
    draw();
    leaf.pages.scrollTop = scrollTop;
  }

  /** What the guests still read that the kitchen doesn't have it. */
  let unsent: { close: () => void; batch: readonly BasketLine[]; isSeen: boolean } | null = null;

  function show(): void {
    const state = orders?.state();
    if (!state) return;
    leaf.showCounts(countsOf(state.lines));
    leaf.showGone(state.gone);
    slip?.draw(state);
    const isWaiting = state.bill?.lines.some((line) => line.state === 'waiting');
    // The change alone counts: first a line must have been seen waiting, and only when none waits
    // any more is the message replaced. Without `isSeen`, a call before the first waiting line
    // would already announce success.
    if (unsent && isWaiting) unsent.isSeen = true;
    else if (unsent?.isSeen) {
      // There is a connection again: nobody has to fetch a waiter for it any more.
      const isRead = root.querySelector('.card.done') !== null;
      // Comes after the look for the card, which closing may take away.
      unsent.close();
      if (isRead) openDone(page, dishes, unsent.batch, 'withStaff');
      else page.say(t('book.done.withStaff'));
      unsent = null;
    }
  }

  if (order)
    orders = createOrders({
      dishes,
      draft: order.draft,
      post: order.post,
      onChange: show,
      onPlaced(batch, stand) {
        // The slip goes first, so that the card doesn't open over it.
        slip?.close();
        if (order.sound) chime();
        order.post({ t: 'haptic', kind: 'success' });
        const close = openDone(page, dishes, batch, stand);
        // Any other outcome clears the former entry, so `show` no longer follows an older batch.
        unsent = stand === 'unsent' ? { close, batch, isSeen: false } : null;
      },
    });
  // Needs `orders` to be set, as it ends by showing their state.
  draw();
  order?.post({ t: 'ready' });

  return {
    showHoldHint,
    // Whatever the message is, a menu that had to wait gets another chance first.
    receive(message: HostMessage): void {
      if (message.t === 'menu') nextMenu = message.data;
      followMenu();
      if (message.t === 'ping') order?.post({ t: 'pong', n: message.n });
      else if (message.t === 'called') {
        // The wait is given in seconds from now; on this clock it becomes a moment in
        // milliseconds, which a change of the device's time doesn't move.
        calledUntil[message.reason] = performance.now() + message.retryAfterS * 1000;
        page.say(t(message.reason === 'bill' ? 'book.billComing' : 'book.staffComing'));
      } else if (message.t === 'callFailed') {
        page.say(
          message.retryAfterS ? t('book.callWaitTpl', { n: message.retryAfterS }) : t('book.callFailed'),
        );
      } else if (message.t === 'online') root.toggleAttribute('data-offline', !message.online);
      else orders?.receive(message);
    },
  };
}

/**
 * Dishes without an id are left out, and `choose` then treats them as not orderable. If an id
 * occurs twice, the later dish stays.
 */
const dishesOf = ({ sections }: MenuBookData): Map<string, Dish> =>
  new Map(
    sections.flatMap(({ items }) => items).flatMap((item) => (item.id ? [[item.id, item as Dish]] : [])),
  );
