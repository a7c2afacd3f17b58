/*
 * Builds the sheets that open for a single dish: its photo alone, or its choices with a quantity.
 * In the choice sheet `variantId`, `selection` and `qty` are the whole state. A press changes them
 * and `draw` then rebuilds body and foot from them, so nothing is patched in place. The finished
 * line is read from the same state and leaves through `onChosen`, after the sheet has been closed.
 */
import {
  groupsFallingShort,
  minimumOf,
  type OptionSelection,
  optionDeltaForSelection,
  selectedModifierIds,
  selectionFromIds,
  toggleModifier,
} from '@meradin/domain/options/selection';
import type { BookGroup, BookItem } from '../bookTypes';
import { amountOf, type BasketLine, type Dish, MAX_QTY, money, optionGroupsOf } from './basket';
import { el, fill, icon } from './dom';
import { picture, priceOf } from './menuLeaf';
import type { Orders } from './orders';
import type { Page } from './pageContext';

/**
 * An empty list counts as no choice, the same as a missing one.
 */
export const hasChoices = ({ variants, modifierGroups }: BookItem): boolean =>
  Boolean(variants?.length || modifierGroups?.length);

/** The whole photo, in a book without orders. */
export function openPhoto(page: Page, item: BookItem): void {
  const name = page.name(item.n);
  // The button gets a wrapper and not `close` itself, which has no value until `openSheet` has
  // returned.
  const close = page.openSheet(
    name,
    'photo',
    picture(item, name, item.full),
    el('h2', {}, name),
    el('p', { class: 'soft' }, priceOf(page, item)),
    closeButton(page, () => close()),
  );
}

export const closeButton = (page: Page, onClose: () => void): HTMLElement =>
  el(
    'button',
    { type: 'button', class: 'x', 'aria-label': page.t('book.close'), click: onClose },
    icon('close'),
  );

/** Sizes first, then what goes with the dish. `before` is the line that is changed. */
export function openDish(
  page: Page,
  dish: Dish,
  before: BasketLine | undefined,
  leastOf: Orders['least'],
  onChosen: (line: BasketLine) => void,
): void {
  const { t } = page;
  const groups = optionGroupsOf(dish);
  const sizes = dish.variants ?? [];
  const firstSize = sizes.find(({ soldOut }) => !soldOut)?.id;
  // A line being changed keeps the size it had, also when it had none; only a new line starts on
  // the first size still sold.
  let variantId = before ? before.variantId : firstSize;
  let selection: OptionSelection = selectionFromIds(groups, before?.modifierIds ?? []);
  // A function, because the answer has to fit the size picked at that moment.
  const least = () => leastOf(dish.id, variantId, before);
  let qty = before?.qty ?? least();

  const body = el('div', { class: 'choices' });
  const foot = el('div', { class: 'foot' });
  // Read afresh for the sum in the foot and for the line handed over. Without a size the spread
  // leaves `variantId` out altogether instead of storing it as undefined.
  const lineNow = (): BasketLine => ({
    itemId: dish.id,
    ...(variantId && { variantId }),
    qty,
    modifierIds: selectedModifierIds(groups, selection),
  });

  const choice = (about: {
    name: string;
    price: string;
    on: boolean;
    off?: boolean;
    one: boolean;
    pick: () => void;
  }) =>
    el(
      'button',
      {
        type: 'button',
        class: 'choice',
        role: about.one ? 'radio' : 'checkbox',
        'aria-checked': String(about.on),
        disabled: about.off,
        // The state has to change first, as `draw` reads it and puts a new button in the place of
        // this one.
        click() {
          about.pick();
          draw();
        },
      },
      el('span', { class: 'box' }, about.on && icon('check', 14)),
      el('span', { class: 'grow' }, about.name),
      el('span', { class: 'soft' }, about.off ? t('book.soldOut') : about.price),
    );

  // The texts come from the book's group, the limits from the rule with the same id. Without such
  // a rule the result is false, which `fill` drops.
  function drawGroup(group: BookGroup): HTMLElement | false {
    const rule = groups.find(({ id }) => id === group.id);
    if (!rule) return false;
    const needs = minimumOf(rule);
    // A required group doesn't tell its maximum. With a minimum of 0, a maximum of 3 is shown as
    // the limit and a maximum of 1 gives no hint.
    const hint = needs > 0 ? t('book.required') : group.max > 1 ? t('book.atMostTpl', { n: group.max }) : '';
    return el(
      'fieldset',
      {},
      el('legend', {}, page.name(group.n), el('small', {}, hint)),
      ...group.options.map((option) => {
        const about = rule.modifiers.find(({ id }) => id === option.id);
        // Worked out against the present selection and size, so the prices beside the options can
        // change with each press.
        const delta = about ? optionDeltaForSelection(selection, about, variantId) : 0;
        return choice({
          name: page.name(option.n),
          price: delta === 0 ? '' : `${delta > 0 ? '+' : ''}${money(delta)}`,
          on: selection[group.id]?.includes(option.id) ?? false,
          off: option.soldOut,
          one: group.max === 1,
          pick() {
            selection = toggleModifier(selection, rule, option.id);
          },
        });
      }),
    );
  }

  function draw(): void {
    // `fill` throws the old buttons away and the focus with them, so the place of the focused one
    // is noted: 4 for the fifth button in the body, -1 when the focus is elsewhere.
    const focused =
      document.activeElement instanceof HTMLElement
        ? [...body.querySelectorAll('button')].indexOf(document.activeElement as HTMLButtonElement)
        : -1;
    // Only the first group that falls short is named. With two open, the main button asks for the
    // second once the first is settled.
    const short = groupsFallingShort(groups, selection)[0];
    const missing = short && dish.modifierGroups?.find(({ id }) => id === short.id);
    fill(
      body,
      sizes.length > 0 &&
        el(
          'fieldset',
          {},
          el('legend', {}, t('book.size')),
          ...sizes.map((size) =>
            choice({
              name: page.name(size.n),
              price: money(size.priceMinor),
              on: size.id === variantId,
              off: size.soldOut,
              one: true,
              pick() {
                variantId = size.id;
                // Another size may need more: a quantity of 1 rises to 3 if the new size has a
                // least of 3. Going back to the former size doesn't lower it again.
                qty = Math.max(qty, least());
              },
            }),
          ),
        ),
      ...(dish.modifierGroups ?? []).map(drawGroup),
    );
    // The same place means the same choice, because sizes and options come in the same order at
    // each draw.
    if (focused >= 0) body.querySelectorAll('button')[focused]?.focus({ preventScroll: true });
    const step = (by: number) => () => {
      // With a least of 2, minus at 2 stays at 2. The upper bound is applied last and so wins over
      // the least.
      qty = Math.min(MAX_QTY, Math.max(least(), qty + by));
      draw();
    };
    fill(
      foot,
      el(
        'span',
        { class: 'qty' },
        el(
          'button',
          { type: 'button', 'aria-label': t('book.less'), disabled: qty <= least(), click: step(-1) },
          icon('minus'),
        ),
        el('b', {}, qty),
        el('button', { type: 'button', 'aria-label': t('book.more'), click: step(1) }, icon('plus')),
      ),
      el(
        'button',
        {
          type: 'button',
          class: 'main',
          disabled: missing !== undefined,
          click() {
            // `lineNow` reads variables and not the sheet, so closing first loses nothing, and
            // `onChosen` runs with the sheet already dismissed.
            close();
            onChosen(lineNow());
          },
        },
        missing
          ? t('book.chooseTpl', { group: page.name(missing.n) })
          : t(before ? 'book.changeTpl' : 'book.addTpl', { sum: money(amountOf(dish, lineNow())) }),
      ),
    );
  }

  draw();
  const name = page.name(dish.n);
  const head = el(
    'div',
    { class: 'dishhead' },
    dish.img && picture(dish, name),
    el('h2', {}, name),
    closeButton(page, () => close()),
  );
  // The handlers above name `close` before this line; that works because they run on a press, when
  // it has its value.
  const close = page.openSheet(name, 'dish', head, body, foot);
}
