// What guests order, until the shop has it. It changes here only, and whatever shows it follows.
import { keep, menu, newId, post, read, sendOnce } from './phone.js';

const ORDER_KEY = `meradin.order.${location.pathname}`;
export const KEPT_MS = 3 * 3600 * 1000;
const ASK_AGAIN_MS = 3000;

export const dishOf = (line) => menu.dishes.find(({ id }) => id === line.item_id);
const sizeOf = (line) => dishOf(line)?.sizes.find(({ id }) => id === line.size_id);
export const mostOf = (line) => sizeOf(line)?.most ?? 20;

/** Whether it can be ordered as it was chosen: a dish may have got other sizes and options since. */
function isOnMenu(line) {
  const dish = dishOf(line);
  if (!sizeOf(line) || dish.isByStaff || line.quantity > mostOf(line)) return false;
  const counts = dish.groups.map(
    ({ options }) => options.filter(({ id }) => line.option_ids.includes(id)).length,
  );
  return (
    counts.reduce((sum, count) => sum + count, 0) === line.option_ids.length &&
    dish.groups.every(({ min, max }, at) => counts[at] >= min && counts[at] <= max)
  );
}

/** `isSent`: it may have arrived. Until the server has answered, it stays as it is and is sent again with its id. */
const newOrder = (more) => ({ id: newId(), lines: [], isSent: false, at: Date.now(), ...more });

/**
 * `after`: this table's last order, by which the server finds guests who have moved since.
 * `had`: what is on their bill already of dishes that are sold from ten on.
 */
function nextOrder({ id, had = [], lines }) {
  if (menu.pickup) return newOrder();
  return newOrder({
    after: id,
    had: menu.goesOn ? [...had, ...lines.map((line) => sizeOf(line)?.together)] : [],
  });
}

function keptOrder(kept) {
  if (Date.now() - kept.at > KEPT_MS) return null;
  // What may have arrived stays as it was; anything else follows the menu.
  return kept.isSent ? kept : { ...kept, lines: kept.lines.filter(isOnMenu) };
}

export let order = read(ORDER_KEY, keptOrder) || newOrder();
export let isSending = false;
/** No answer came, so it may have arrived. */
export const isUnsure = () => order.isSent && !isSending;
/** What the server last said of its lines: what they cost, or why they can't be had. */
export let quote = null;
/** Why it was refused, until it changes. */
let refusal = '';
export const troubleNow = () => refusal || quote?.trouble;

let follow;
/** `draw` is called whenever anything of the above has changed. */
export function followOrder(draw) {
  follow = draw;
  follow();
  ask();
}

function setOrder(next) {
  order = { ...next, at: Date.now() };
  keep(ORDER_KEY, order);
  follow();
}

/** What another page of this phone has stored since. All of it: its menu may be newer than this one. */
const newerOrder = () => read(ORDER_KEY, (kept) => kept.at > order.at && kept);

/** Guests scan the code again and order there, then come back to this page. Answers whether it goes on with that order. */
export function takeNewer() {
  const newer = !isSending && newerOrder();
  if (!newer) return false;
  order = newer;
  quote = null;
  refusal = '';
  follow();
  ask();
  return true;
}

function setLines(lines) {
  quote = null;
  refusal = '';
  setOrder({ ...order, lines });
  ask();
}

let asking = 0;
function ask(inMs = 250) {
  clearTimeout(asking);
  const { lines, after } = order;
  if (lines.length === 0) return;
  asking = setTimeout(async () => {
    const answer = (await post('/basket', { lines, after })) || { isLost: true };
    if (order.lines !== lines) return;
    if (answer.isLost) ask(ASK_AGAIN_MS);
    if (answer.isLost && quote?.isLost) return;
    quote = answer;
    follow();
  }, inMs);
}

/** What is sold from ten on begins with ten. After that it goes on one by one, also with the next order. */
export function leastOf(size, line) {
  const { had = [], lines } = order;
  const others = lines.filter((other) => other !== line).map((other) => sizeOf(other)?.together);
  return [...had, ...others].includes(size?.together) ? 1 : size?.minimum || 1;
}

export function addLine(line) {
  const isSame = (other) =>
    ['item_id', 'size_id', 'note'].every((field) => other[field] === line[field]) &&
    other.option_ids.join() === line.option_ids.join();
  const known = order.lines.find((other) => isSame(other) && other.quantity + line.quantity <= mostOf(line));
  if (known) setQuantity(known, known.quantity + line.quantity);
  else setLines([...order.lines, line]);
}

/** What would be less than can be ordered goes. */
export function setQuantity(line, quantity) {
  const goes = quantity < line.quantity && quantity < leastOf(sizeOf(line), line);
  const changed = goes ? [] : [{ ...line, quantity }];
  setLines(order.lines.flatMap((other) => (other === line ? changed : other)));
}

/** Once more what the shop couldn't make. */
export function startAgain(lines) {
  order = newOrder();
  setLines(lines.filter(isOnMenu));
}

/** Answers what the shop says to an order that it has. Nothing: it was refused, or nobody knows whether it arrived. */
export async function sendOrder(visit = order.visit) {
  const mayBeThere = order.isSent;
  isSending = true;
  refusal = '';
  setOrder({ ...order, visit, isSent: true });
  const { id, after, lines } = order;
  const body = { client_event_id: id, after, lines, total: quote?.total, ...visit };
  const answer = await sendOnce('', body, mayBeThere);
  isSending = false;
  // Another page may have sent it again meanwhile, and have gone on.
  const newer = newerOrder();
  if (answer?.order_number || answer?.state) {
    if ((newer || order).id === id) {
      quote = null;
      setOrder(nextOrder(order));
    }
    return answer;
  }
  if (answer?.trouble && !newer) {
    refusal = answer.trouble;
    setOrder({ ...order, isSent: false });
    // Only a fresh sum and fresh times tell what is possible now.
    ask();
  } else follow();
  return null;
}
