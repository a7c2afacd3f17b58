// Beside pickup.js, where the outlet has tables: asks for one on another day.
globalThis.startReserve = ({ menu, make, card, alertOf, post, page, contact, field, typed, onPlaced }) => {
  const { text, pickup, newId } = menu;
  const { days, clocks } = pickup.reserve;
  const MOST = 50;
  const wish = { day: days[0].value, clock: clocks[0]?.value, party_size: 2, note: '' };
  /** Stays until the shop has it, so that it counts once. */
  let id = newId();
  let isSending = false;
  let isUnsure = false;
  let trouble = '';

  const choice = (name, options) => {
    const select = make('select', { disabled: isUnsure });
    select.append(...options.map(({ value, label }) => make('option', { value }, label)));
    select.value = wish[name];
    select.onchange = () => {
      wish[name] = select.value;
    };
    return select;
  };

  async function send() {
    isSending = true;
    trouble = '';
    page.draw();
    const said = await post('/reserve', { client_event_id: id, ...contact, ...wish });
    const answer = isUnsure && said?.isUnread ? null : said;
    isSending = false;
    isUnsure = !answer;
    trouble = answer?.trouble || '';
    if (!answer?.state) return page.draw();
    const sent = { id, isTable: true };
    id = newId();
    page.show(onPlaced(sent, answer));
  }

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
      placeholder: text.reserveNote,
    });
    note.setAttribute('aria-label', text.reserveNote);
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
      text.reserve,
      [
        isUnsure && !isSending && alertOf(text.noAnswer),
        trouble && alertOf(trouble),
        field(text.day, choice('day', days)),
        field(text.clock, choice('clock', clocks)),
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
