// Beside menu.js on the page of guests who fetch their order: who they are, when they come, and what the shop says.
globalThis.startPickup = ({ menu, make, card, alertOf, post, page }) => {
  const { text, pickup } = menu;
  const SENT_KEY = `meradin.sent.${location.pathname}`;
  const CONTACT_KEY = 'meradin.contact';
  /** By then it is eaten. */
  const KEPT_MS = 12 * 3600 * 1000;
  const ASK_MS = 5000;

  const read = (key) => {
    try {
      return JSON.parse(localStorage.getItem(key));
    } catch {
      return null;
    }
  };
  const keep = (key, value) => {
    try {
      localStorage.setItem(key, JSON.stringify(value));
    } catch {
      // Private windows keep nothing: then it lasts as long as the page.
    }
  };

  const contact = { name: '', phone: '', ...read(CONTACT_KEY) };
  let wantedAt = '';
  /** The order that was sent last, and what the shop has said to it. */
  let sent = read(SENT_KEY);
  if (sent && Date.now() - sent.at > KEPT_MS) sent = null;

  const strip = make('button', { type: 'button', className: 'sent', onclick: () => page.open(placedView) });
  document.querySelector('main').prepend(strip);

  function showStrip() {
    strip.hidden = !sent;
    if (sent) strip.replaceChildren(make('strong', {}, sent.answer.title), make('small', {}, text.yours));
    strip.dataset.state = sent?.answer.state;
  }

  function remember(next) {
    sent = next;
    keep(SENT_KEY, sent);
    showStrip();
  }

  // Who comes, and when

  function field(label, input, hint) {
    return make(
      'label',
      { className: 'field' },
      make('span', {}, label),
      input,
      hint && make('small', {}, hint),
    );
  }

  /** Drawn anew after an answer, so what was typed lives outside. */
  function contactView() {
    const { quote, trouble, isSending } = page.state();
    const when = make('select', {
      onchange: () => {
        wantedAt = when.value;
      },
    });
    const times = quote?.times || [{ at: '', label: '…' }];
    when.append(...times.map(({ at, label }) => make('option', { value: at }, label)));
    if (!times.some(({ at }) => at === wantedAt)) wantedAt = '';
    when.value = wantedAt;
    const typed = (name, props) => {
      const input = make('input', { name, value: contact[name], ...props });
      input.oninput = () => {
        contact[name] = input.value;
      };
      return input;
    };
    const name = typed('name', { type: 'text', maxLength: 40, autocomplete: 'name' });
    const phone = typed('phone', { type: 'tel', maxLength: 20, autocomplete: 'tel', placeholder: '0812 …' });
    const press = make('button', { className: 'main', type: 'button', disabled: isSending });
    press.append(isSending ? text.sending : text.order, quote?.total ? make('i', {}, quote.total) : '');
    press.onclick = () => {
      const missing = [name, phone].find(({ value }) => value.trim() === '');
      if (missing) return missing.focus();
      keep(CONTACT_KEY, contact);
      page.send({
        ...contact,
        ...(wantedAt && { wanted_at: wantedAt }),
        ...(quote?.total && { total: quote.total }),
      });
    };
    return card(
      text.pickup,
      [
        trouble && alertOf(trouble),
        field(text.when, when),
        field(text.name, name),
        field(text.phone, phone, text.phoneWhy),
        make('p', { className: 'hint' }, text.payThere),
      ],
      [press],
      page.showBasket,
    );
  }

  // What became of it

  function placedView() {
    const { state, title, about } = sent.answer;
    const isOver = state === 'declined' || state === 'expired';
    const call =
      isOver && pickup.phone && make('a', { href: `tel:${pickup.phone}`, className: 'second' }, text.call);
    const press = make('button', { className: isOver ? 'main' : 'second', type: 'button' });
    press.append(isOver ? text.retry : text.orderMore);
    press.onclick = () => {
      if (!isOver) return page.close();
      const { lines } = sent;
      remember(null);
      page.startAgain(lines);
    };
    const news = make('div', { className: 'done' }, make('h2', {}, title), make('p', {}, about));
    news.dataset.state = state;
    news.setAttribute('role', 'status');
    return make('div', { className: 'card' }, news, make('div', { className: 'foot' }, call, press));
  }

  async function look() {
    const asked = sent;
    if (!asked || document.hidden || ['declined', 'expired'].includes(asked.answer.state)) return;
    const answer = await post('/placed', { client_event_id: asked.id });
    if (!answer?.state || sent !== asked) return;
    const isNews = answer.title !== asked.answer.title || answer.about !== asked.answer.about;
    if (!isNews) return;
    remember({ ...asked, answer });
    // Whoever waits with the phone in their hand should see it whatever is open.
    if (page.isShown(placedView)) page.draw();
    else if (!page.isOpen()) page.open(placedView);
  }
  setInterval(look, ASK_MS);
  document.addEventListener('visibilitychange', look);
  showStrip();
  void look();

  return {
    contactView,
    placed({ id, lines }, answer) {
      remember({ id, lines, answer, at: Date.now() });
      return placedView;
    },
  };
};
