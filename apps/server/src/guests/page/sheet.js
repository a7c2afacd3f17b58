// What lies over the menu: one view at a time, which is a function that draws.
import { button, make } from './kit.js';
import { text } from './phone.js';

const sheet = document.getElementById('sheet');
/** Nothing while the menu itself can be seen. */
export let view = null;

/** What may get the focus from here. In a field or a list, a phone would open its keyboard. */
const PRESSED = 'button, [type=radio], [type=checkbox]';
const controls = () => [...sheet.querySelectorAll(PRESSED)];

/** Draws anew what is open, or another view in its place. Whoever types, or goes on by keys, keeps their place. */
export function draw(next = view) {
  if (!next) return;
  view = next;
  const at = sheet.querySelector('.rest')?.scrollTop || 0;
  const before = controls();
  const focusedAt = before.indexOf(document.activeElement);
  const typedInto = sheet.querySelector('input:focus')?.name;
  sheet.replaceChildren(view());
  const rest = sheet.querySelector('.rest');
  if (rest) rest.scrollTop = at;
  if (focusedAt >= 0) focusAgain(focusedAt, before.length);
  else if (typedInto) sheet.querySelector(`input[name=${typedInto}]`)?.focus();
}

/** Never its neighbour: a key that is held down would press that, too. */
function focusAgain(at, count) {
  const now = controls();
  const same = now.length === count ? now[at] : sheet;
  const target = same.disabled ? same.parentNode : same;
  if (!target.matches(PRESSED)) target.tabIndex = -1;
  target.focus({ preventScroll: true });
}

/** Whoever goes on by keys or by ear stays in the sheet. */
function holdPage(isHeld) {
  for (const part of document.body.children) if (part !== sheet) part.inert = isHeld;
  document.body.style.overflow = isHeld ? 'hidden' : '';
}

let heldPictures = [];
/** Until the sheet is closed, so that an answer comes before them. */
export function holdPictures() {
  for (const image of document.querySelectorAll('main img')) {
    if (image.complete) continue;
    heldPictures.push([image, image.src]);
    image.removeAttribute('src');
  }
}
function bringPictures() {
  for (const [image, address] of heldPictures) image.src = address;
  heldPictures = [];
}

export function show(next) {
  sheet.hidden = false;
  holdPage(true);
  draw(next);
  sheet.querySelector('button')?.focus({ preventScroll: true });
}

/** The phone's own way back closes the sheet, not the page. */
let opener = null;
export function open(next) {
  opener = document.activeElement;
  history.pushState({ isSheet: true }, '');
  show(next);
}
let isClosing = false;
export function close() {
  if (isClosing) return;
  isClosing = Boolean(history.state?.isSheet);
  // Twice, it would leave the page.
  if (isClosing) history.back();
  else hide();
}
function hide() {
  isClosing = false;
  view = null;
  sheet.hidden = true;
  bringPictures();
  holdPage(false);
  opener?.focus({ preventScroll: true });
  opener = null;
}
addEventListener('popstate', hide);

/** Whoever presses twice means the first button, not the one that has come to lie in its place. */
let press = null;
const isAgain = ({ clientX, clientY, timeStamp, detail }) =>
  press &&
  press.view !== view &&
  detail > 0 &&
  timeStamp - press.timeStamp < 350 &&
  Math.hypot(clientX - press.clientX, clientY - press.clientY) < 24;
addEventListener(
  'input',
  () => {
    press = null;
  },
  true,
);
addEventListener(
  'click',
  (event) => {
    if (isClosing || isAgain(event)) {
      event.preventDefault();
      event.stopPropagation();
      return;
    }
    const { clientX, clientY, timeStamp, target } = event;
    press = { clientX, clientY, timeStamp, view };
    // Not every browser gives it to what is pressed.
    target.closest(PRESSED)?.focus({ preventScroll: true });
  },
  true,
);
addEventListener('keydown', ({ key }) => key === 'Escape' && view && close());
sheet.addEventListener('click', ({ target }) => target === sheet && close());

export function card(title, rest, foot, back) {
  const node = make(
    'div',
    { className: 'card' },
    make(
      'div',
      { className: 'head' },
      back && button({ onclick: back, ariaLabel: text.yourOrder }, '‹'),
      make('h2', {}, title),
      button({ onclick: close, ariaLabel: text.close }, '×'),
    ),
    make('div', { className: 'rest' }, ...rest),
    make('div', { className: 'foot' }, ...foot),
  );
  node.setAttribute('role', 'dialog');
  node.setAttribute('aria-modal', 'true');
  node.setAttribute('aria-label', title);
  return node;
}
