/*
 * Draws the basket, the bill and the card shown after an order. State comes in through draw, which
 * rebuilds the contents of the slip, the main button and the bar from one OrdersState. Clicks go
 * the other way, to the methods of whatever orders() returns at that moment. No basket line is
 * changed here, so a tap shows only once draw is called with the new state.
 */
import type { BookName } from '../bookTypes';
import type { CallReason, GuestBill, RoundStand } from '../messages';
import { amountOf, type BasketLine, countOf, type Dish, keyOf, money } from './basket';
import { closeButton, hasChoices, openDish } from './dishSheet';
import { el, fill, icon } from './dom';
import { notIncluded } from './notIncluded';
import type { Orders, OrdersState } from './orders';
import type { Page } from './pageContext';

/**
 * The field holds back only what is typed beyond this. A longer note set by code stays whole, and
 * the till can still refuse one as too long.
 */
const NOTE_MAX = 280;

/** The guests' order: a slip beside the menu, or behind the bar at the foot of a narrow page. */
export function orderSlip(
  page: Page,
  dishes: ReadonlyMap<string, Dish>,
  orders: () => Orders,
  call: (reason: CallReason) => void,
) {
  const { t, options } = page;
  // Stands in until a bill brings its own table code.
  const code = options.order?.table.code ?? '';
  const head = el('div', { class: 'sliphead' });
  const list = el('ul', { class: 'want' });
  const below = el('div', { class: 'below' });
  const main = el('button', { type: 'button', class: 'main order', click: () => orders().order() });
  const slip = el('div', { class: 'slip' }, head, list, below);
  const desk = el('aside', { class: 'desk', 'aria-label': t('book.tableTpl', { code }) }, slip, main);
  const veil = el('div', { class: 'slipveil', click: () => show(false) });
  const ordered = billSheet(page, call);
  // Kept from the last draw, because the click on the bar gets no state of its own.
  let isEmpty = true;
  // Without anything new, whoever looks wants to see what they have ordered.
  const look = () => (isEmpty ? ordered.open() : show(true));
  const bar = el('button', { type: 'button', class: 'bar', click: look });
  const show = (isOpen: boolean) => page.root.toggleAttribute('data-slip', isOpen);

  // The size comes first, then the options in the order of the menu, not in the order they were
  // tapped. Ids that the dish doesn't have are passed over.
  const wishesOf = (dish: Dish, { variantId, modifierIds }: BasketLine): string => {
    const size = dish.variants?.find(({ id }) => id === variantId);
    const chosen = (dish.modifierGroups ?? [])
      .flatMap((group) => group.options)
      .filter(({ id }) => modifierIds.includes(id));
    return [...(size ? [size] : []), ...chosen].map(({ n }) => page.name(n)).join(', ');
  };

  // A line whose dish isn't in the map gets no row, and draw counts it as 0 in the sum.
  function row(line: BasketLine, isLocked: boolean): HTMLElement | false {
    const dish = dishes.get(line.itemId);
    if (!dish) return false;
    const name = page.name(dish.n);
    const wishes = wishesOf(dish, line);
    const step = (by: number) => () => orders().step(line, by);
    // The old key goes along because another size or option changes the key; replace needs it to
    // find the line that was edited.
    const edit = () =>
      openDish(page, dish, line, orders().least, (next) => orders().replace(keyOf(line), next));
    const about = [
      el('b', {}, name),
      line.unavailable ? el('small', { class: 'out' }, t('book.soldOut')) : wishes && el('small', {}, wishes),
    ];
    // Less stays enabled for a dish that has run out, since that is how guests get rid of it and
    // can order the rest; more does not. While a round is being sent both are locked, and the
    // choices can't be opened. The data-k values let draw find the same button again.
    return el(
      'li',
      {},
      el(
        'span',
        { class: 'qty' },
        el(
          'button',
          {
            type: 'button',
            'data-k': `-${keyOf(line)}`,
            'aria-label': `${t('book.less')}: ${name}`,
            disabled: isLocked,
            click: step(-1),
          },
          icon('minus', 16),
        ),
        el('b', {}, line.qty),
        el(
          'button',
          {
            type: 'button',
            'data-k': `+${keyOf(line)}`,
            'aria-label': `${t('book.more')}: ${name}`,
            disabled: isLocked || line.unavailable,
            click: step(1),
          },
          icon('plus', 16),
        ),
      ),
      hasChoices(dish) && !isLocked
        ? el('button', { type: 'button', class: 'what', click: edit }, ...about)
        : el('span', { class: 'what' }, ...about),
      el('span', { class: 'sum' }, money(amountOf(dish, line))),
    );
  }

  // Names come from the marked lines, not from the ids in the answer, so a dish disappears from
  // the text as soon as its line has no mark. The set keeps a dish chosen in two sizes from being
  // named twice.
  function refusalOf({ refused, lines }: OrdersState): string {
    if (!refused) return '';
    if (refused.code === 'note_too_long') return t('book.refused.note');
    // Guests can mend a long note or a missing dish themselves; every other code sends them to the
    // staff.
    if (refused.code !== 'items_unavailable') return t('book.refused.staff');
    const names = lines
      .filter(({ unavailable }) => unavailable)
      .flatMap(({ itemId }) => dishes.get(itemId)?.n ?? [])
      .map((name: BookName) => page.name(name));
    return t('book.refused.goneTpl', { list: [...new Set(names)].join(', ') });
  }

  function draw(state: OrdersState): void {
    const { lines, sending, bill, note } = state;
    const count = countOf(lines);
    isEmpty = count === 0;
    const sum = lines.reduce((total, line) => {
      const dish = dishes.get(line.itemId);
      return total + (dish ? amountOf(dish, line) : 0);
    }, 0);
    // Read before the rows are rebuilt: the button that was just tapped is about to be replaced,
    // and its focus would be lost with it.
    const focused = document.activeElement?.getAttribute('data-k');
    const refusal = refusalOf(state);
    // Also done while the bill is closed, so that it opens with the current lines.
    if (bill) ordered.draw(bill);
    const table = bill?.tableCode ?? code;

    fill(
      head,
      el('h2', {}, t('book.tableTpl', { code: table })),
      bill !== null &&
        bill.lines.length > 0 &&
        el(
          'button',
          { type: 'button', class: 'before', click: ordered.open },
          bill.total === null ? t('book.ordered') : t('book.orderedTpl', { sum: money(bill.total) }),
          icon('next', 16),
        ),
      closeButton(page, () => show(false)),
    );
    fill(
      list,
      ...lines.map((line) => row(line, sending !== null)),
      count === 0 && el('li', { class: 'empty' }, t('book.empty')),
    );
    fill(
      below,
      count > 0 &&
        el(
          'button',
          {
            type: 'button',
            class: 'say',
            disabled: sending !== null,
            click: () => openNote(page, note, orders),
          },
          icon('pencil', 16),
          el('span', {}, note || t('book.note')),
        ),
      refusal && el('p', { class: 'refusal', role: 'alert' }, refusal),
      sending?.isLate && el('p', { class: 'refusal', role: 'status' }, t('book.late')),
      count > 0 &&
        el(
          'div',
          { class: 'total' },
          el('small', {}, t(notIncluded(page.data) ?? 'book.total')),
          el('b', {}, money(sum)),
        ),
    );
    main.hidden = count === 0;
    // The same conditions under which order() returns without sending, so the button isn't offered
    // when a tap would do nothing.
    main.toggleAttribute(
      'disabled',
      count === 0 || sending !== null || lines.some((line) => line.unavailable),
    );
    fill(main, sending ? t('book.sending') : t('book.orderTpl', { n: count }));
    // Hidden only when there is neither a basket nor a bill with lines. With an empty basket the
    // bar shows the bill's total, and a tap opens the bill.
    bar.hidden = count === 0 && !bill?.lines.length;
    fill(
      bar,
      el(
        'span',
        { class: 'grow' },
        count > 0 ? t('book.showOrder') : t('book.ordered'),
        el(
          'small',
          {},
          count > 0 ? t('book.countTpl', { n: count, code: table }) : t('book.tableTpl', { code: table }),
        ),
      ),
      el('span', {}, money(count > 0 ? sum : (bill?.total ?? 0))),
    );
    // Keys may hold characters that mean something in a selector, hence the escape. If the line is
    // gone, nothing is found and the focus is left alone.
    if (focused) page.root.querySelector<HTMLElement>(`[data-k="${CSS.escape(focused)}"]`)?.focus();
  }

  return { parts: [veil, desk, bar], draw, close: () => show(false) };
}

function openNote(page: Page, note: string, orders: () => Orders): void {
  const { t } = page;
  const field = el('textarea', {
    maxlength: NOTE_MAX,
    rows: 3,
    'aria-label': t('book.note'),
    placeholder: t('book.noteHint'),
  });
  field.value = note;
  // May name close before it is declared, because it runs only on a click. Setting the note also
  // clears an earlier refusal.
  const keep = () => {
    close();
    orders().setNote(field.value.trim());
  };
  const close = page.openSheet(
    t('book.note'),
    'note',
    el('h2', {}, t('book.note')),
    field,
    el('button', { type: 'button', class: 'main', click: keep }, t('book.noteKeep')),
    closeButton(page, () => close()),
  );
  // Has to follow openSheet, which puts the focus on the card itself.
  field.focus();
}

/** All that the table has ordered, with what still waits for a connection. It follows the bill while it is open. */
function billSheet(page: Page, call: (reason: CallReason) => void) {
  const { t } = page;
  const states = {
    waiting: t('book.waiting'),
    refused: t('book.lineRefused'),
    inKitchen: t('book.inKitchen'),
    ready: t('book.ready'),
    served: t('book.served'),
  };
  // These three elements are made once and moved into each new card. That is why draw can fill
  // them at any time, whether the card is open or not.
  const list = el('ul', { class: 'want' });
  const sum = el('div', { class: 'total' });
  const ahead = el('p', { class: 'soft' });
  // Returns the click handler; the card goes first, so whatever the call shows isn't covered by
  // it.
  const ask = (close: () => void) => () => {
    close();
    call('bill');
  };
  return {
    open() {
      const title = t('book.billTitle');
      // The arrow around close matters: the constant gets its value only after this button exists,
      // and passing it directly would throw.
      const main = el(
        'button',
        { type: 'button', class: 'main', click: ask(() => close()) },
        t('book.askBill'),
      );
      const close = page.openSheet(
        title,
        'bill',
        el('h2', {}, title),
        list,
        sum,
        ahead,
        main,
        closeButton(page, () => close()),
      );
    },
    draw({ lines, total, paid = 0 }: GuestBill) {
      fill(
        list,
        ...lines.map(({ name, qty, amount, state }) =>
          el(
            'li',
            {},
            el('b', { class: 'times' }, qty),
            el(
              'span',
              { class: 'what' },
              el('b', {}, page.name(name)),
              state && el('small', {}, states[state]),
            ),
            el('span', { class: 'sum' }, money(amount)),
          ),
        ),
      );
      // A null total means there is no sum to show, so the row is hidden rather than showing 0.
      sum.style.display = total === null ? 'none' : '';
      fill(sum, el('small', {}, t('book.totalWithTax')), el('b', {}, money(total ?? 0)));
      // With a total of 90,000 and 50,000 paid, 40,000 is left and both sums are shown. Once
      // nothing is left, the text says that all is paid.
      const left = (total ?? 0) - paid;
      // Without a payment the line stays hidden, although it is filled below.
      ahead.style.display = paid === 0 ? 'none' : '';
      fill(ahead, left > 0 ? t('book.paidTpl', { sum: money(paid), left: money(left) }) : t('book.paidAll'));
    },
  };
}

const ICON = { inKitchen: 'check', withStaff: 'check', unsent: 'bell', unpaid: 'clock' } as const;

/** Covers the page for a moment, or until somebody has read what they have to do: nobody wonders whether the kitchen knows. */
export function openDone(
  page: Page,
  dishes: ReadonlyMap<string, Dish>,
  batch: readonly BasketLine[],
  stand: RoundStand,
): () => void {
  const { t, options } = page;
  const title = t(`book.done.${stand}`);
  // Only they can do something about it.
  const isTheirTurn = stand === 'unsent' || stand === 'unpaid';
  const close = page.openSheet(
    title,
    'done',
    el('span', { class: 'tick' }, icon(ICON[stand], 44)),
    el('h2', {}, title),
    el('p', { class: 'soft' }, t(isTheirTurn ? `book.doneLead.${stand}` : 'book.doneLead')),
    el(
      'ul',
      {},
      ...batch.map(({ itemId, qty }) =>
        el('li', {}, el('i', {}, `${qty}×`), page.name(dishes.get(itemId)?.n ?? { id: '', en: '', zh: '' })),
      ),
    ),
    el('button', { type: 'button', class: 'main', click: () => close() }, t('book.back')),
  );
  // Without a time, or with 0, the card stays until somebody closes it.
  const ms = options.order?.successMs ?? 0;
  // The timer isn't stopped when guests close the card themselves; close then finds the card gone
  // and does nothing.
  if (ms > 0 && !isTheirTurn) setTimeout(close, ms);
  return close;
}
