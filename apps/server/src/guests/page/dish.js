// One dish, to be read and chosen.
import { button, make, noteInput, steps } from './kit.js';
import { addLine, leastOf } from './order.js';
import { menu, text } from './phone.js';
import { card, close, draw } from './sheet.js';

/**
 * The returned closure is the view that the sheet draws, again and again. What was picked lives
 * out here in `pick`, so it outlasts each redraw, while the elements are made afresh from it.
 */
export function dishView(dish) {
  if (dish.isByStaff) return () => card(dish.name, aboutDish(dish), []);
  const first = dish.sizes.find(({ isOut }) => !isOut);
  // With a minimum of 10 the count begins at 10, or at 1 once the order holds something that
  // counts together with this size.
  const pick = { size: first, options: new Set(), quantity: leastOf(first), note: '' };
  const chosenIn = ({ options }) => options.filter(({ id }) => pick.options.has(id));

  const sizeChoice = (size) => {
    const state = { type: 'radio', name: 'size', checked: size === pick.size, disabled: size.isOut };
    return choice(state, size.name, size.isOut ? text.soldOut : size.price, () => {
      pick.size = size;
      // Only ever raised here: 3 becomes 10 for a size that begins with ten, and stays 10 on the
      // way back.
      pick.quantity = Math.max(pick.quantity, leastOf(size));
    });
  };

  const groupChoice = (group, at) => {
    const { name, min, max, options } = group;
    const chosen = chosenIn(group);
    const isSingle = max === 1;
    const choices = options.map((option) => {
      const checked = chosen.includes(option);
      // With a `max` of 2 and two chosen, the rest are locked, but the chosen two can still be
      // taken off. A single choice is never locked, as a new one replaces it.
      const disabled = !checked && !isSingle && chosen.length >= max;
      // A radio button can't be unticked, so a single choice that may also be left out is a
      // checkbox.
      const type = isSingle && min === 1 ? 'radio' : 'checkbox';
      // An empty text is a price too: this size adds nothing. `||` would wrongly fall back to the
      // option's general price.
      const price = option.bySize[pick.size.id] ?? option.price;
      return choice({ type, name: `group${at}`, checked, disabled }, option.name, price, (isOn) => {
        for (const { id } of isSingle ? chosen : [option]) pick.options.delete(id);
        if (isOn) pick.options.add(option.id);
      });
    });
    return make('fieldset', {}, make('legend', {}, name, make('small', {}, hintOf(group))), ...choices);
  };

  const add = () => {
    const { size, quantity, note } = pick;
    // In the menu's order, so that equal choices make one line.
    const option_ids = dish.groups.flatMap(chosenIn).map(({ id }) => id);
    // `addLine` compares notes exactly, so stray spaces would keep equal dishes on separate lines.
    addLine({ item_id: dish.id, size_id: size.id, option_ids, quantity, note: note.trim() });
    close();
  };

  const onQuantity = (quantity) => {
    pick.quantity = quantity;
    draw();
  };

  return () => {
    const sizes = dish.sizes.length > 1 && [make('legend', {}, text.size), ...dish.sizes.map(sizeChoice)];
    const choices = [
      ...aboutDish(dish),
      sizes && make('fieldset', {}, ...sizes),
      ...dish.groups.map(groupChoice),
    ];
    if (!menu.isServing) return card(dish.name, choices, []);
    // Only the minimum is checked, since the locked choices already keep to the maximum.
    const disabled = dish.groups.some((group) => chosenIn(group).length < group.min);
    return card(
      dish.name,
      [...choices, noteInput(pick, text.note)],
      [
        steps(pick.quantity, leastOf(pick.size), pick.size.most, onQuantity),
        button({ className: 'main', disabled, onclick: add }, text.add),
      ],
    );
  };
}

const aboutDish = ({ about, marks, allergens, hint }) => [
  about && make('p', {}, about),
  marks && make('p', { className: 'marks' }, marks),
  allergens && make('p', {}, allergens),
  hint && make('p', {}, hint),
];

/**
 * From 1 to 3 names only the minimum, 1; from 0 to 2 names the maximum, 2.
 */
function hintOf({ min, max }) {
  if (min === 1 && max === 1) return text.pickOne;
  return min > 0 ? text.pickMin.replace('{n}', min) : text.pickMax.replace('{n}', max);
}

/** Drawn anew once it is chosen: prices, and what else can be had, may go by it. */
function choice(state, name, cost, onChange) {
  const input = make('input', state);
  input.onchange = () => {
    // Before the redraw, which reads `pick`.
    onChange(input.checked);
    draw();
  };
  return make('label', {}, input, make('span', {}, name), make('span', { className: 'cost' }, cost));
}
