// The page of guests who come later: for what they order, or for a table, an hour or an appointment.
import './menu.js';
import { openBasket, sendAndShow, startOrders } from './basket.js';
import { contact, contactPart } from './contact.js';
import { alertOf, button, field, make, newsCard } from './kit.js';
import { isSending, order, quote, startAgain, troubleNow } from './order.js';
import { keep, menu, post, read, text } from './phone.js';
import { reserveView } from './reserve.js';
import { card, close, draw, open, show, view } from './sheet.js';

const SENT_KEY = `meradin.sent.${location.pathname}`;
const HOUR_MS = 3600 * 1000;
/** By then it is eaten, or they have sat at their table. */
const keptFor = ({ isTable }) => (isTable ? 15 * 24 : 12) * HOUR_MS;
const MOST_SENT = 3;
const LOOK_MS = 5000;

// Who comes, and when

/** The hour, once they have chosen one on this page. */
let chosenAt;

function contactView() {
  const wantedAt = chosenAt ?? order.visit?.wanted_at ?? '';
  // It stays while nobody knows which are possible.
  const times = quote?.times || [{ at: wantedAt, label: '…' }];
  const when = make('select', {});
  when.append(...times.map(({ at, label }) => make('option', { value: at }, label)));
  when.value = times.some(({ at }) => at === wantedAt) ? wantedAt : times[0]?.at;
  when.onchange = () => {
    chosenAt = when.value;
  };
  const total = quote?.total;
  const send = () => {
    const wanted_at = when.value;
    return sendAndShow({ ...contact, ...(wanted_at && { wanted_at }), ...(total && { total }) });
  };
  const { fields, press } = contactPart(text.order, send, { isSending });
  if (total) press.append(make('i', {}, total));
  return card(
    text.pickup,
    [
      troubleNow() && alertOf(troubleNow()),
      field(text.when, when),
      ...fields,
      make('p', { className: 'hint' }, text.payThere),
    ],
    [press],
    () => openBasket(show),
  );
}

// What became of it

/** What was sent, the newest first, with what the shop has said to it. */
let sent = [read(SENT_KEY) || []].flat().filter((wish) => Date.now() - wish.at < keptFor(wish));
const othersThan = (id) => sent.filter((wish) => wish.id !== id);

const main = document.querySelector('main');
const strips = make('div', {});
main.prepend(strips);

/** By these names `text` and `menu.pickup` know what can be asked for. */
const kindOf = ({ isTable, isUnit, isVisit }) =>
  isVisit ? 'visit' : isUnit ? 'rent' : isTable ? 'reserve' : 'yours';

function drawStrips() {
  strips.replaceChildren(
    ...sent.map((wish) => {
      const strip = button(
        { className: 'sent', onclick: () => open(placedView(wish.id)) },
        make('strong', {}, wish.answer.title),
        make('small', {}, text[kindOf(wish)]),
      );
      strip.dataset.state = wish.answer.state;
      return strip;
    }),
  );
}

function remember(next) {
  sent = next.slice(0, MOST_SENT);
  keep(SENT_KEY, sent);
  drawStrips();
}

/** Answers the view that says how it went. */
function placed(wish, answer) {
  remember([{ ...wish, answer, at: Date.now() }, ...othersThan(wish.id)]);
  return placedView(wish.id);
}

/** The one that is looked at. */
let shownId = null;
const placedView = (id) => {
  shownId = id;
  return shownView;
};

function shownView() {
  const shown = sent.find(({ id }) => id === shownId);
  const { state, title, about } = shown.answer;
  // While the shop still has to answer, everybody would call in the rush.
  const call =
    state !== 'open' &&
    menu.pickup.phone &&
    make('a', { href: `tel:${menu.pickup.phone}`, className: 'second' }, text.call);
  const press = ['declined', 'expired'].includes(state)
    ? button({ className: 'main', onclick: () => askAgain(shown) }, text.retry)
    : button({ className: 'second', onclick: close }, text.orderMore);
  return newsCard(title, [about], { 'data-state': state, role: 'status' }, call, press);
}

function askAgain(refused) {
  remember(othersThan(refused.id));
  const again = offered[kindOf(refused)];
  if (refused.isTable) return again ? show(again) : close();
  startAgain(refused.lines);
  if (order.lines.length > 0) openBasket(show);
  else close();
}

/** What was accepted hardly ever changes again. */
async function look(states = ['open']) {
  if (document.hidden) return;
  for (const { id } of sent.filter(({ answer }) => states.includes(answer.state))) {
    const answer = await post('/placed', { client_event_id: id });
    const known = sent.find((wish) => wish.id === id);
    if (!answer?.state || !known) continue;
    const { state, title, about } = known.answer;
    if (answer.title === title && answer.about === about) continue;
    remember(sent.map((wish) => (wish === known ? { ...wish, answer } : wish)));
    // A deposit that nobody asks for any more, since they have come, is no news, nor an old refusal in another language.
    const isStillOff = state === 'declined' && answer.state === state;
    const isNews = !isStillOff && (answer.title !== title || !about.startsWith(answer.about));
    // Whoever waits with the phone in their hand should see it whatever is open.
    if (view === shownView) draw();
    else if (isNews && view === null) open(placedView(id));
  }
}

/** Above the menu, since nobody looks for it among the dishes. */
const offered = {};
for (const kind of ['reserve', 'rent', 'visit']) {
  const offer = menu.pickup[kind];
  if (!offer?.days.length) continue;
  offered[kind] = reserveView(kind, offer, placed);
  const about = make('small', {}, text[`${kind}About`]);
  const onclick = () => open(offered[kind]);
  main.prepend(button({ className: 'sent', onclick }, about, make('strong', {}, text[kind])));
}

// Its only dish may have been cancelled for another one.
const lookAtAll = () => void look(['open', 'accepted', 'declined']);
// One at a time: on a slow line they would stand before the next order.
const goOn = () => setTimeout(() => look().finally(goOn), LOOK_MS);
goOn();
document.addEventListener('visibilitychange', lookAtAll);
drawStrips();
lookAtAll();
startOrders({ contactView, placed: ({ id, lines }, answer) => placed({ id, lines }, answer) });
