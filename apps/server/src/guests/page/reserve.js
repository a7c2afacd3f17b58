// Asks for a table, an hour or an appointment to be kept.
import { contact, contactPart } from './contact.js';
import { alertOf, field, make, noteInput, steps } from './kit.js';
import { keep, newId, post, read, sendOnce, text } from './phone.js';
import { card, draw, show } from './sheet.js';

const MOST_PEOPLE = 50;
const TWO_HOURS = '120';
/** `asked`: by this name a phone keeps what it has sent. */
const WISHES = {
  reserve: { asked: 'table', clock: '19:00', party_size: 2, note: text.reserveNote },
  rent: { asked: 'unit', clock: '19:00', party_size: 2, note: text.reserveNote, which: text.kind },
  visit: { asked: 'visit', clock: '', party_size: 1, note: text.visitNote, which: text.service },
};

export function reserveView(kind, { days, clocks, kinds, lengths }, onPlaced) {
  const isVisit = kind === 'visit';
  const { clock, party_size, ...about } = WISHES[kind];
  const ASKED_KEY = `meradin.asked.${about.asked}.${location.pathname}`;
  /** What was sent and never answered: the page may have been closed over it. */
  const asked = read(ASKED_KEY, (kept) => days.some(({ value }) => value === kept.wish.day) && kept);
  const wish = asked?.wish || { day: days[0].value, clock, party_size, note: '' };
  const unit = kinds && (asked?.unit || { kelas_id: kinds[0].value, minutes: TWO_HOURS });
  /** Stays until the shop has it, so that it counts once. */
  let id = asked?.id || newId();
  /** `isUnsure`: no answer came, so it may have arrived. */
  let state = { isUnsure: Boolean(asked) };

  const choice = (of, name, options) => {
    const select = make('select', { disabled: state.isUnsure });
    select.append(...options.map(({ value, label }) => make('option', { value }, label)));
    select.value = of[name];
    select.onchange = () => {
      of[name] = select.value;
      if (name === 'day' || isVisit) draw();
    };
    return select;
  };

  /** Each day has hours of its own, and of today some are over. What takes long has to begin earlier. */
  function clocksOn({ from, to }) {
    const possible = clocks.filter(({ value }) => from <= value && value <= to);
    const { late = 0 } = kinds?.find(({ value }) => value === unit.kelas_id) || {};
    return possible.slice(0, Math.max(0, possible.length - late));
  }

  /** What was chosen, or else the first that is possible. */
  function possibleOf(name, options) {
    if (!options.some(({ value }) => value === wish[name])) wish[name] = options[0].value;
    return field(text[name], choice(wish, name, options));
  }

  const setPeople = (count) => {
    wish.party_size = count;
    draw();
  };

  async function send() {
    const { isUnsure } = state;
    state = { isSending: true, isUnsure };
    keep(ASKED_KEY, { id, wish, unit });
    draw();
    const body = { client_event_id: id, ...contact, ...wish };
    if (isVisit) body.item_id = unit.kelas_id;
    else if (unit) body.unit = { ...unit, minutes: Number(unit.minutes) };
    const answer = await sendOnce('/reserve', body, isUnsure);
    state = { isUnsure: !answer, trouble: answer?.trouble };
    if (answer) keep(ASKED_KEY, null);
    if (answer?.state) show(placed(answer));
    else draw();
  }

  function placed(answer) {
    const sent = { id, isTable: true, isUnit: Boolean(unit), isVisit };
    id = newId();
    return onPlaced(sent, answer);
  }

  /** Whoever comes back to the page hears whether the shop has it. */
  async function makeSure() {
    const answer = await post('/placed', { client_event_id: id });
    if (!state.isUnsure || state.isSending || !answer || answer.isUnread) return;
    state = {};
    keep(ASKED_KEY, null);
    if (answer.state) placed(answer);
    draw();
  }
  if (asked) void makeSure();

  return () => {
    const { isSending, isUnsure, trouble } = state;
    const note = noteInput(wish, about.note);
    note.disabled = isUnsure;
    const { fields, press } = contactPart(text.askTable, send, state);
    return card(
      text[kind],
      [
        isUnsure && !isSending && alertOf(text.noAnswer),
        trouble && alertOf(trouble),
        kinds && field(about.which, choice(unit, 'kelas_id', kinds)),
        possibleOf(
          'day',
          days.filter((day) => clocksOn(day).length > 0),
        ),
        possibleOf('clock', clocksOn(days.find(({ value }) => value === wish.day))),
        lengths && field(text.length, choice(unit, 'minutes', lengths)),
        !isVisit &&
          make(
            'div',
            { className: 'people' },
            make('span', {}, text.people),
            isUnsure ? String(wish.party_size) : steps(wish.party_size, 1, MOST_PEOPLE, setPeople),
          ),
        ...fields,
        note,
      ],
      [press],
    );
  };
}
