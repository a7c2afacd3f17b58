// The order as guests see it: on the bar below the menu, and in the sheet from which it is sent.
import { alertOf, button, make, steps } from './kit.js';
import {
  dishOf,
  followOrder,
  isSending,
  isUnsure,
  mostOf,
  order,
  quote,
  sendOrder,
  setQuantity,
  takeNewer,
  troubleNow,
} from './order.js';
import { menu, text } from './phone.js';
import { card, close, draw, holdPictures, open, show, view } from './sheet.js';

/** `placed` answers the view that says how it went. `contactView`, where there is one, asks who comes before it is sent. */
let page;
export function startOrders(ofPage) {
  page = ofPage;
  followOrder(drawOrder);
  if (order.isSent) openBasket();
  document.addEventListener('visibilitychange', catchUp);
}

/** With what was ordered on another page of this phone. How an order went stays open: guests show it at the counter. */
function catchUp() {
  if (takeNewer() && view && !document.querySelector('.done')) close();
}

const bar = document.getElementById('bar');
const toBasket = button({ className: 'main', onclick: () => openBasket() });
bar.append(toBasket);

/** Whoever looks at their order waits for its sum and number. Pictures come once the sheet is closed. */
export function openBasket(how = open) {
  holdPictures();
  how(basketView);
}

function drawOrder() {
  const count = order.lines.reduce((sum, { quantity }) => sum + quantity, 0);
  bar.hidden = count === 0;
  toBasket.replaceChildren(make('em', {}, count), text.yourOrder, make('i', {}, quote?.total || ''));
  // They may have moved since the page was opened.
  if (quote?.place) document.getElementById('place').textContent = quote.place;
  if (count > 0 && [basketView, page.contactView].includes(view)) draw();
}

/** For the first time or again. */
export async function sendAndShow(visit) {
  if (isSending) return;
  const sent = order;
  const answer = await sendOrder(visit);
  if (answer) show(page.placed(sent, answer));
  else if (page.contactView && isUnsure()) draw(basketView);
  catchUp();
}

/** What the button below the basket says and does. */
function nextStep() {
  if (isSending) return { label: text.sending, disabled: true };
  if (isUnsure()) return { label: text.again, onclick: () => sendAndShow() };
  if (troubleNow() === text.menuChanged) return { label: text.reload, onclick: () => location.reload() };
  const canBeHad = menu.isServing && !quote?.trouble;
  if (!page.contactView) return { label: text.order, disabled: !canBeHad, onclick: () => sendAndShow() };
  return { label: text.next, disabled: !canBeHad || !quote, onclick: () => show(page.contactView) };
}

function basketView() {
  const alerts = isUnsure()
    ? [text.noAnswer]
    : [!menu.isServing && text.closed, troubleNow(), quote?.isLost && text.noSum];
  const { label, ...press } = nextStep();
  return card(
    text.yourOrder,
    [
      ...alerts.filter(Boolean).map(alertOf),
      ...order.lines.map(lineRow),
      ...(quote?.charges || []).map((charge) => sumRow('sum', charge)),
      quote?.total && sumRow('sum total', { label: text.total, amount: quote.total }),
    ],
    [button({ className: 'main', ...press }, label)],
  );
}

function lineRow(line, at) {
  const said = quote?.lines?.[at];
  const about = said?.about || line.note;
  const onQuantity = (quantity) => {
    setQuantity(line, quantity);
    if (order.lines.length === 0) close();
  };
  return make(
    'div',
    { className: 'line' },
    make(
      'div',
      {},
      make('strong', {}, said?.name || dishOf(line)?.name || ''),
      about && make('small', {}, about),
      make('small', {}, said?.amount || ''),
    ),
    order.isSent ? make('b', {}, `${line.quantity}×`) : steps(line.quantity, 0, mostOf(line), onQuantity),
  );
}

const sumRow = (className, { label, amount }) =>
  make('div', { className }, make('span', {}, label), make('span', {}, amount));
