// Of these the pages are made.
import { text } from './phone.js';

/** Texts only ever become text. */
export function make(tag, props, ...children) {
  // These are set as properties, not attributes, hence `className`.
  const node = Object.assign(document.createElement(tag), props);
  // Drops false, empty and missing children, so callers can write `hint && make(…)`. A count of 0
  // is still shown.
  node.append(...children.filter((child) => child || child === 0));
  return node;
}

export const button = (props, ...children) => make('button', { type: 'button', ...props }, ...children);

export function alertOf(message) {
  const node = make('p', {}, message);
  node.setAttribute('role', 'alert');
  return node;
}

export const field = (label, input, hint) =>
  make('label', { className: 'field' }, make('span', {}, label), input, hint && make('small', {}, hint));

/** What guests say in their own words. */
export function noteInput(of, placeholder) {
  // Starts from the stored note, so a redraw that replaces this input keeps what was typed.
  const input = make('input', { type: 'text', maxLength: 200, value: of.note, placeholder });
  input.setAttribute('aria-label', placeholder);
  input.oninput = () => {
    of.note = input.value;
  };
  return input;
}

/** What guests read from afar: how it went. */
export function newsCard(title, about, attributes, ...foot) {
  // `catchUp` in the basket looks for the class `done` and leaves the sheet open while it is
  // there.
  const news = make('div', { className: 'done' }, make('h2', {}, title));
  news.append(...about.map((line) => make('p', {}, line)));
  for (const [name, value] of Object.entries(attributes)) news.setAttribute(name, value);
  return make('div', { className: 'card' }, news, make('div', { className: 'foot' }, ...foot));
}

/**
 * Keeps no count of its own: `onChange` gets the new quantity, and the caller has to draw again.
 * With `least` 0, as in the basket, the last press on minus hands over 0.
 */
export function steps(quantity, least, most, onChange) {
  const step = (ariaLabel, sign, to, disabled) =>
    button({ ariaLabel, disabled, onclick: () => onChange(to) }, sign);
  return make(
    'div',
    { className: 'steps' },
    step(text.less, '−', quantity - 1, quantity <= least),
    make('span', {}, quantity),
    step(text.more, '+', quantity + 1, quantity >= most),
  );
}
