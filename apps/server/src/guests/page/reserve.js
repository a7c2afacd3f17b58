// Beside pickup.js, where the outlet has tables or rents by the hour: asks for one to be kept.
globalThis.startReserve = (
  offer,
  { menu, make, card, alertOf, post, page, contact, field, typed, onPlaced, read, keep },
) => {
  const { text, newId } = menu;
  const { days, clocks, kinds, lengths } = offer;
  /** An appointment, for one person and a service. */
  const isVisit = Boolean(kinds) && !lengths;
  const title = isVisit ? text.visit : kinds ? text.rent : text.reserve;
  const MOST = 50;
  const EVENING = '19:00';
  const TWO_HOURS = '120';
  const ASKED_KEY = `meradin.asked.${isVisit ? 'visit' : kinds ? 'unit' : 'table'}.${location.pathname}`;
  /** What was sent and never answered: the page may have been closed over it. */
  const kept = read(ASKED_KEY);
  const asked = days.some(({ value }) => value === kept?.wish.day) ? kept : null;
  const wish = asked?.wish || {
    day: days[0].value,
    clock: isVisit ? '' : EVENING,
    party_size: isVisit ? 1 : 2,
    note: '',
  };
  const unit = kinds && (asked?.unit || { kelas_id: kinds[0].value, minutes: TWO_HOURS });
  /** Stays until the shop has it, so that it counts once. */
  let id = asked?.id || newId();
  let isSending = false;
  let isUnsure = Boolean(asked);
  let trouble = '';

  const choice = (of, name, options) => {
    const select = make('select', { disabled: isUnsure });
    select.append(...options.map(({ value, label }) => make('option', { value }, label)));
    select.value = of[name];
    select.onchange = () => {
      of[name] = select.value;
      if (name === 'day' || isVisit) page.draw();
    };
    return select;
  };

  /** Each day has hours of its own, and of today some are over. What takes long has to begin earlier. */
  function clocksOn({ from, to }) {
    const possible = clocks.filter(({ value }) => from <= value && value <= to);
    const { late = 0 } = (unit && kinds.find(({ value }) => value === unit.kelas_id)) || {};
    return possible.slice(0, Math.max(0, possible.length - late));
  }

  function possibleDays() {
    const possible = days.filter((day) => clocksOn(day).length > 0);
    if (!possible.some(({ value }) => value === wish.day)) wish.day = possible[0].value;
    return possible;
  }

  function clocksOfDay() {
    const possible = clocksOn(days.find(({ value }) => value === wish.day));
    if (!possible.some(({ value }) => value === wish.clock)) wish.clock = possible[0].value;
    return possible;
  }

  async function send() {
    isSending = true;
    trouble = '';
    keep(ASKED_KEY, { id, wish, unit });
    page.draw();
    const said = await post('/reserve', {
      client_event_id: id,
      ...contact,
      ...wish,
      ...(unit && !isVisit && { unit: { ...unit, minutes: Number(unit.minutes) } }),
      ...(isVisit && { item_id: unit.kelas_id }),
    });
    const answer = isUnsure && said?.isUnread ? null : said;
    isSending = false;
    isUnsure = !answer;
    trouble = answer?.trouble || '';
    if (answer) keep(ASKED_KEY, null);
    if (answer?.state) page.show(placed(answer));
    else page.draw();
  }

  function placed(answer) {
    const sent = { id, isTable: true, isUnit: Boolean(unit), isVisit };
    id = newId();
    return onPlaced(sent, answer);
  }

  /** Whoever comes back to the page hears whether the shop has it. */
  async function makeSure() {
    const answer = await post('/placed', { client_event_id: id });
    if (!isUnsure || isSending || !answer || answer.isUnread) return;
    isUnsure = false;
    keep(ASKED_KEY, null);
    if (answer.state) placed(answer);
    if (page.isOpen()) page.draw();
  }
  if (asked) void makeSure();

  return function reserveView() {
    const people = page.steps(wish.party_size, 1, MOST, (count) => {
      wish.party_size = count;
      page.draw();
    });
    const [name, phone] = [typed('name'), typed('phone')];
    const note = make('input', {
      type: 'text',
      maxLength: 200,
      value: wish.note,
      placeholder: isVisit ? text.visitNote : text.reserveNote,
    });
    note.setAttribute('aria-label', note.placeholder);
    note.oninput = () => {
      wish.note = note.value;
    };
    for (const input of [name, phone, note]) input.disabled = isUnsure;
    const press = make('button', { className: 'main', type: 'button', disabled: isSending });
    press.append(isSending ? text.sending : isUnsure ? text.again : text.askTable);
    press.onclick = () => {
      const missing = [name, phone].find(({ value }) => value.trim() === '');
      if (missing) missing.focus();
      else void send();
    };
    return card(
      title,
      [
        isUnsure && !isSending && alertOf(text.noAnswer),
        trouble && alertOf(trouble),
        kinds && field(isVisit ? text.service : text.kind, choice(unit, 'kelas_id', kinds)),
        field(text.day, choice(wish, 'day', possibleDays())),
        field(text.clock, choice(wish, 'clock', clocksOfDay())),
        lengths && field(text.length, choice(unit, 'minutes', lengths)),
        !isVisit &&
          make(
            'div',
            { className: 'people' },
            make('span', {}, text.people),
            isUnsure ? String(wish.party_size) : people,
          ),
        field(text.name, name),
        field(text.phone, phone, text.phoneWhy),
        note,
      ],
      [press],
    );
  };
};
