// Beside menu.js on the page of guests who fetch their order: who they are, when they come, and what the shop says.
globalThis.startPickup = ({ menu, make, card, alertOf, post, page }) => {
  const { text, pickup } = menu;
  const SENT_KEY = `meradin.sent.${location.pathname}`;
  const CONTACT_KEY = 'meradin.contact';
  /** By then it is eaten, or they have sat at their table. */
  const HOUR_MS = 3600 * 1000;
  const keptFor = ({ isTable }) => (isTable ? 15 * 24 : 12) * HOUR_MS;
  const MOST = 3;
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
  /** What was sent, the newest first, with what the shop has said to it. */
  let sent = [read(SENT_KEY) || []].flat().filter((order) => Date.now() - order.at < keptFor(order));
  /** The one that is looked at. */
  let shownId = null;

  const main = document.querySelector('main');
  const strips = make('div', {});
  main.prepend(strips);

  function drawStrips() {
    strips.replaceChildren(
      ...sent.map(({ id, isTable, isUnit, isVisit, answer }) => {
        const strip = make('button', { type: 'button', className: 'sent' });
        strip.append(
          make('strong', {}, answer.title),
          make('small', {}, isVisit ? text.visit : isUnit ? text.rent : isTable ? text.reserve : text.yours),
        );
        strip.dataset.state = answer.state;
        strip.onclick = () => page.open(placed(id));
        return strip;
      }),
    );
  }

  const othersThan = (id) => sent.filter((order) => order.id !== id);

  function remember(next) {
    sent = next.slice(0, MOST);
    keep(SENT_KEY, sent);
    drawStrips();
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
  function typed(name) {
    const more = {
      name: { type: 'text', maxLength: 40, autocomplete: 'name' },
      phone: { type: 'tel', maxLength: 20, autocomplete: 'tel', placeholder: '0812 …' },
    };
    const input = make('input', { name, value: contact[name], ...more[name] });
    input.oninput = () => {
      contact[name] = input.value;
    };
    return input;
  }

  function contactView() {
    const { quote, trouble, isSending } = page.state();
    const when = make('select', {
      onchange: () => {
        wantedAt = when.value;
      },
    });
    const times = quote?.times || [{ at: '', label: '…' }];
    when.append(...times.map(({ at, label }) => make('option', { value: at }, label)));
    if (!times.some(({ at }) => at === wantedAt)) wantedAt = times[0]?.at || '';
    when.value = wantedAt;
    const [name, phone] = [typed('name'), typed('phone')];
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

  const placed = (id) => {
    shownId = id;
    return placedView;
  };

  function placedView() {
    const order = sent.find(({ id }) => id === shownId);
    const { state, title, about } = order.answer;
    const isOver = state === 'declined' || state === 'expired';
    // While the shop still has to answer, everybody would call in the rush.
    const call =
      state !== 'open' &&
      pickup.phone &&
      make('a', { href: `tel:${pickup.phone}`, className: 'second' }, text.call);
    const press = make('button', { className: isOver ? 'main' : 'second', type: 'button' });
    press.append(isOver ? text.retry : text.orderMore);
    press.onclick = () => {
      if (!isOver) return page.close();
      remember(othersThan(order.id));
      if (order.isTable) page.show(order.isVisit ? visitView : order.isUnit ? rentView : reserveView);
      else page.startAgain(order.lines);
    };
    const news = make('div', { className: 'done' }, make('h2', {}, title), make('p', {}, about));
    news.dataset.state = state;
    news.setAttribute('role', 'status');
    return make('div', { className: 'card' }, news, make('div', { className: 'foot' }, call, press));
  }

  /** What was accepted hardly ever changes again. */
  async function look(states = ['open']) {
    if (document.hidden) return;
    for (const { id } of sent.filter(({ answer }) => states.includes(answer.state))) {
      const answer = await post('/placed', { client_event_id: id });
      const order = sent.find((each) => each.id === id);
      if (!answer?.state || !order) continue;
      const { state, title, about } = order.answer;
      if (answer.title === title && answer.about === about) continue;
      remember(sent.map((each) => (each === order ? { ...order, answer } : each)));
      // A deposit that nobody asks for any more, since they have come, is no news, nor an old refusal in another language.
      const isStillOff = state === 'declined' && answer.state === state;
      const isNews = !isStillOff && (answer.title !== title || !about.startsWith(answer.about));
      // Whoever waits with the phone in their hand should see it whatever is open.
      if (page.isShown(placedView)) page.draw();
      else if (isNews && !page.isOpen()) page.open(placed(id));
    }
  }

  const onPlaced = (order, answer) => {
    keep(CONTACT_KEY, contact);
    remember([{ ...order, answer, at: Date.now() }, ...othersThan(order.id)]);
    return placed(order.id);
  };
  const more = {
    menu,
    make,
    card,
    alertOf,
    post,
    page,
    contact,
    field,
    typed,
    onPlaced,
    read,
    keep,
  };
  const viewOf = (offer) => offer?.days.length > 0 && globalThis.startReserve(offer, more);
  const reserveView = viewOf(pickup.reserve);
  const rentView = viewOf(pickup.rent);
  const visitView = viewOf(pickup.visit);

  /** Above the menu, since nobody looks for it among the dishes. */
  function offerStrip(view, title, about) {
    const open = make('button', { type: 'button', className: 'sent', onclick: () => page.open(view) });
    open.append(make('small', {}, about), make('strong', {}, title));
    main.prepend(open);
  }
  if (reserveView) offerStrip(reserveView, text.reserve, text.reserveAbout);
  if (rentView) offerStrip(rentView, text.rent, text.rentAbout);
  if (visitView) offerStrip(visitView, text.visit, text.visitAbout);

  // Its only dish may have been cancelled for another one.
  const lookAtAll = () => void look(['open', 'accepted', 'declined']);
  // One at a time: on a slow line they would stand before the next order.
  const goOn = () => setTimeout(() => look().finally(goOn), ASK_MS);
  goOn();
  document.addEventListener('visibilitychange', lookAtAll);
  drawStrips();
  lookAtAll();

  return {
    contactView,
    placed: ({ id, lines }, answer) => onPlaced({ id, lines }, answer),
  };
};
