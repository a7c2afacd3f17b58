// Runs on the phones of guests. It only says which dishes they want: names, prices and sums are the server's.
(() => {
  const byId = (id) => document.getElementById(id);
  const menu = JSON.parse(byId('menu').textContent);
  const { text, dishes, lang } = menu;
  const [bar, sheet] = [byId('bar'), byId('sheet')];
  const KEY = `meradin.order.${location.pathname}`;
  const KEPT_MS = 3 * 3600 * 1000;
  /** Pictures of the menu may still be on their way, and the answer comes behind them. */
  const PATIENCE_MS = 30000;
  const ASK_AGAIN_MS = 3000;
  const openedAt = Date.now();

  /** Texts only ever become text. */
  function make(tag, props, ...children) {
    const node = Object.assign(document.createElement(tag), props);
    node.append(...children.filter((child) => child || child === 0));
    return node;
  }

  /** `randomUUID` is missing where a café's own server is reached without https. */
  function newId() {
    const bytes = crypto.getRandomValues(new Uint8Array(16));
    bytes[6] = (bytes[6] & 15) | 64;
    bytes[8] = (bytes[8] & 63) | 128;
    const hex = Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
    return hex.replace(/(.{8})(.{4})(.{4})(.{4})(.{12})/, '$1-$2-$3-$4-$5');
  }

  /** `after`: this table's last order, by which the server finds guests who have moved since. */
  const emptyOrder = (after, had = []) => ({ id: newId(), after, had, lines: [], isSent: false });
  const dishOf = (line) => dishes.find(({ id }) => id === line.item_id);
  const sizeOf = (line) => dishOf(line)?.sizes.find(({ id }) => id === line.size_id);

  const mostOf = (line) => sizeOf(line)?.most ?? 20;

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

  function readOrder() {
    try {
      const kept = JSON.parse(localStorage.getItem(KEY));
      if (!kept || Date.now() - kept.at > KEPT_MS) return emptyOrder();
      // What may have arrived is sent again as it was; anything else follows the menu.
      if (!kept.isSent) kept.lines = kept.lines.filter(isOnMenu);
      return kept;
    } catch {
      return emptyOrder();
    }
  }

  let order = readOrder();
  /** What the server last said of the basket. */
  let quote = null;
  let view = null;
  let isSending = false;
  /** Why the last order was refused, until the basket changes. */
  let refusal = '';
  const troubleNow = () => refusal || quote?.trouble;
  /** Of guests who fetch their order: who they are, and how they hear of the shop's answer. */
  let pickup = null;

  function changed() {
    quote = null;
    refusal = '';
    keep();
    drawBar();
    ask();
  }

  function keep() {
    try {
      localStorage.setItem(KEY, JSON.stringify({ ...order, at: Date.now() }));
    } catch {
      // Private windows keep nothing: then it lasts as long as the page.
    }
  }

  async function post(path, body) {
    const stop = new AbortController();
    const timer = setTimeout(() => stop.abort(), PATIENCE_MS);
    try {
      const answer = await fetch(`${location.pathname}${path}?lang=${lang}`, {
        method: 'POST',
        headers: { 'Content-Type': 'application/json' },
        body: JSON.stringify(body),
        signal: stop.signal,
      });
      if (answer.status === 429) return { trouble: text.tooMany, isUnread: true };
      if (answer.status === 404) return { trouble: `${text.unknown}. ${text.askNew}` };
      if (answer.status === 400) return { trouble: text.menuChanged };
      // A hotel's login page answers everything with a page of its own.
      return answer.ok ? await answer.json() : null;
    } catch {
      return null;
    } finally {
      clearTimeout(timer);
    }
  }

  let asking = 0;
  function ask(inMs = 250) {
    clearTimeout(asking);
    if (order.lines.length === 0) return;
    const { lines, after } = order;
    asking = setTimeout(async () => {
      const answer = (await post('/basket', { lines, after })) || { isLost: true };
      if (order.lines !== lines) return;
      if (answer.isLost) ask(ASK_AGAIN_MS);
      if (answer.isLost && quote?.isLost) return;
      quote = answer;
      // They may have moved since the page was opened.
      if (answer.place) byId('place').textContent = answer.place;
      drawBar();
      if (view === basketView) draw();
      else if (pickup && view === pickup.contactView) {
        const typedInto = sheet.querySelector('input:focus')?.name;
        draw();
        if (typedInto) sheet.querySelector(`input[name=${typedInto}]`).focus();
      }
    }, inMs);
  }

  // The basket

  /** What is sold from ten on begins with ten. After that it goes on one by one, also with the next order. */
  function leastOf(size, line) {
    const others = order.lines.filter((other) => other !== line).map((other) => sizeOf(other)?.together);
    return [...(order.had || []), ...others].includes(size?.together) ? 1 : size?.minimum || 1;
  }

  function addLine(line) {
    const isSame = (other) =>
      ['item_id', 'size_id', 'note'].every((field) => other[field] === line[field]) &&
      other.option_ids.join() === line.option_ids.join();
    const known = order.lines.find(
      (other) => isSame(other) && other.quantity + line.quantity <= mostOf(line),
    );
    order.lines = known
      ? order.lines.map((other) =>
          other === known ? { ...other, quantity: other.quantity + line.quantity } : other,
        )
      : [...order.lines, line];
    changed();
  }

  function setQuantity(line, quantity) {
    order.lines = order.lines
      .map((other) => (other === line ? { ...other, quantity } : other))
      .filter((other) => other.quantity > 0);
    changed();
    if (order.lines.length === 0) close();
    else draw();
  }

  async function send() {
    if (isSending) return;
    isSending = true;
    const wasSent = order.isSent;
    order.isSent = true;
    refusal = '';
    keep();
    draw();
    const { id, after, lines, visit } = order;
    const total = quote?.total;
    const said = await post('', { client_event_id: id, after, lines, ...(total && { total }), ...visit });
    // Nobody has looked whether the first try arrived: it stays as it was.
    const answer = wasSent && said?.isUnread ? null : said;
    isSending = false;
    if (answer?.order_number || answer?.state) {
      const done = pickup ? pickup.placed(order, answer) : () => doneView(answer.order_number);
      const had = [...(order.had || []), ...lines.map((line) => sizeOf(line)?.together)];
      order = pickup ? emptyOrder() : emptyOrder(id, menu.goesOn ? had : []);
      quote = null;
      keep();
      drawBar();
      show(done);
      return;
    }
    if (answer?.trouble) {
      order.isSent = false;
      keep();
      refusal = answer.trouble;
      // Only a fresh sum and fresh times tell what is possible now.
      ask();
    } else if (pickup) view = basketView;
    draw();
  }

  // What is drawn

  const toBasket = make('button', { className: 'main', type: 'button', onclick: () => open(basketView) });
  bar.append(toBasket);

  function drawBar() {
    const count = order.lines.reduce((sum, { quantity }) => sum + quantity, 0);
    bar.hidden = count === 0;
    toBasket.replaceChildren(make('em', {}, count), text.yourOrder, make('i', {}, quote?.total || ''));
  }

  /** What may get the focus from here. In a field or a list, a phone would open its keyboard. */
  const PRESSED = 'button, [type=radio], [type=checkbox]';
  const controls = () => [...sheet.querySelectorAll(PRESSED)];

  function draw() {
    if (!view) return;
    const at = sheet.querySelector('.rest')?.scrollTop || 0;
    const before = controls();
    const focusedAt = before.indexOf(document.activeElement);
    sheet.replaceChildren(view());
    const rest = sheet.querySelector('.rest');
    if (rest) rest.scrollTop = at;
    if (focusedAt < 0) return;
    const there = controls();
    const same = there.length === before.length ? there[focusedAt] : sheet;
    // Never its neighbour: a key that is held down would press that, too.
    const next = same.disabled ? same.parentNode : same;
    if (!next.matches(PRESSED)) next.tabIndex = -1;
    next.focus({ preventScroll: true });
  }

  /** Whoever goes on by keys or by ear stays in the sheet. */
  function holdPage(isHeld) {
    for (const part of document.body.children) if (part !== sheet) part.inert = isHeld;
    document.body.style.overflow = isHeld ? 'hidden' : '';
  }

  /** Whoever looks at their order waits for its sum and number. Pictures come once the sheet is closed. */
  let held = [];
  function holdPictures() {
    for (const image of document.querySelectorAll('main img')) {
      if (image.complete) continue;
      held.push([image, image.src]);
      image.removeAttribute('src');
    }
  }
  function bringPictures() {
    for (const [image, address] of held) image.src = address;
    held = [];
  }

  function show(next) {
    if (next === basketView) holdPictures();
    view = next;
    sheet.hidden = false;
    holdPage(true);
    draw();
    sheet.querySelector('button')?.focus({ preventScroll: true });
  }

  /** The phone's own way back closes the sheet, not the page. */
  let opener = null;
  function open(next) {
    opener = document.activeElement;
    history.pushState({ isSheet: true }, '');
    show(next);
  }
  let isClosing = false;
  function close() {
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
  const forget = () => {
    press = null;
  };
  addEventListener('input', forget, true);
  addEventListener(
    'click',
    (event) => {
      const { clientX, clientY, timeStamp, detail } = event;
      const isAgain =
        press &&
        detail > 0 &&
        timeStamp - press.timeStamp < 350 &&
        Math.hypot(clientX - press.clientX, clientY - press.clientY) < 24;
      if (isClosing || (isAgain && press.view !== view)) {
        event.preventDefault();
        event.stopPropagation();
      } else {
        press = { clientX, clientY, timeStamp, view };
        // Not every browser gives it to what is pressed.
        event.target.closest(PRESSED)?.focus({ preventScroll: true });
      }
    },
    true,
  );
  addEventListener('keydown', ({ key }) => key === 'Escape' && view && close());
  sheet.addEventListener('click', ({ target }) => target === sheet && close());

  function card(title, rest, foot, onBack) {
    const shut = make('button', { type: 'button', onclick: close, ariaLabel: text.close }, '×');
    const node = make(
      'div',
      { className: 'card' },
      make('div', { className: 'head' }, onBack && back(onBack), make('h2', {}, title), shut),
      make('div', { className: 'rest' }, ...rest),
      make('div', { className: 'foot' }, ...foot),
    );
    node.setAttribute('role', 'dialog');
    node.setAttribute('aria-modal', 'true');
    node.setAttribute('aria-label', title);
    return node;
  }

  const back = (onclick) => make('button', { type: 'button', onclick, ariaLabel: text.yourOrder }, '‹');

  function steps(quantity, least, onChange, most) {
    const step = (label, sign, to) =>
      make('button', { type: 'button', ariaLabel: label, onclick: () => onChange(to) }, sign);
    const less = step(text.less, '−', quantity - 1);
    const more = step(text.more, '+', quantity + 1);
    less.disabled = quantity <= least;
    more.disabled = quantity >= most;
    return make('div', { className: 'steps' }, less, make('span', {}, quantity), more);
  }

  const alertOf = (message) => {
    const node = make('p', {}, message);
    node.setAttribute('role', 'alert');
    return node;
  };

  const aboutDish = (dish) => [
    dish.about && make('p', {}, dish.about),
    dish.marks && make('p', { className: 'marks' }, dish.marks),
    dish.allergens && make('p', {}, dish.allergens),
    dish.hint && make('p', {}, dish.hint),
  ];

  function dishView(dish) {
    if (dish.isByStaff) return () => card(dish.name, aboutDish(dish), []);
    const first = dish.sizes.find(({ isOut }) => !isOut);
    const pick = { size: first, options: new Set(), quantity: leastOf(first), note: '' };

    const choice = (kind, name, one, isChosen, onChange) => {
      const input = make('input', { type: kind, name, checked: isChosen, disabled: one.isOut === true });
      input.onchange = () => {
        onChange(input.checked);
        draw();
      };
      return make(
        'label',
        {},
        input,
        make('span', {}, one.name),
        make('span', { className: 'cost' }, one.isOut ? text.soldOut : one.price),
      );
    };
    const chosenIn = (group) => group.options.filter(({ id }) => pick.options.has(id));
    const hintOf = ({ min, max }) => {
      if (min === 1 && max === 1) return text.pickOne;
      return (min > 0 ? text.pickMin : text.pickMax).replace('{n}', min > 0 ? min : max);
    };
    const groupOf = (group, at) => {
      const isSingle = group.max === 1;
      const isFull = !isSingle && chosenIn(group).length >= group.max;
      const options = group.options.map((option) => {
        const isChosen = pick.options.has(option.id);
        const price = option.bySize[pick.size.id] ?? option.price;
        const kind = isSingle && group.min === 1 ? 'radio' : 'checkbox';
        const label = choice(kind, `group${at}`, { ...option, price }, isChosen, (isOn) => {
          if (isSingle) for (const { id } of group.options) pick.options.delete(id);
          if (isOn) pick.options.add(option.id);
          else pick.options.delete(option.id);
        });
        if (isFull && !isChosen) label.querySelector('input').disabled = true;
        return label;
      });
      return make(
        'fieldset',
        {},
        make('legend', {}, group.name, make('small', {}, hintOf(group))),
        ...options,
      );
    };

    return () => {
      const note = make('input', { type: 'text', maxLength: 200, value: pick.note, placeholder: text.note });
      note.setAttribute('aria-label', text.note);
      note.oninput = () => {
        pick.note = note.value;
      };
      const sizes = dish.sizes.map((size) =>
        choice('radio', 'size', size, size === pick.size, () => {
          pick.size = size;
          pick.quantity = Math.max(pick.quantity, leastOf(size));
        }),
      );
      const add = make('button', { className: 'main', type: 'button' }, text.add);
      add.disabled = dish.groups.some((group) => chosenIn(group).length < group.min);
      add.onclick = () => {
        const { size, quantity } = pick;
        // In the menu's order, so that equal choices make one line.
        const option_ids = dish.groups.flatMap(chosenIn).map(({ id }) => id);
        const line = { item_id: dish.id, size_id: size.id, option_ids, quantity };
        addLine({ ...line, note: pick.note.trim() });
        close();
      };
      return card(
        dish.name,
        [
          ...aboutDish(dish),
          sizes.length > 1 && make('fieldset', {}, make('legend', {}, text.size), ...sizes),
          ...dish.groups.map(groupOf),
          menu.isServing && note,
        ],
        menu.isServing
          ? [
              steps(
                pick.quantity,
                leastOf(pick.size),
                (quantity) => {
                  pick.quantity = quantity;
                  draw();
                },
                pick.size.most,
              ),
              add,
            ]
          : [],
      );
    };
  }

  function basketView() {
    const isUnsure = order.isSent && !isSending;
    const lines = order.lines.map((line, at) => {
      const dish = dishOf(line);
      const said = quote?.lines?.[at];
      const about = said?.about || line.note;
      return make(
        'div',
        { className: 'line' },
        make(
          'div',
          {},
          make('strong', {}, said?.name || dish?.name || ''),
          about && make('small', {}, about),
          make('small', {}, said?.amount || ''),
        ),
        order.isSent
          ? make('b', {}, `${line.quantity}×`)
          : steps(
              line.quantity,
              0,
              (quantity) => {
                const least = leastOf(sizeOf(line), line);
                setQuantity(line, quantity < line.quantity && quantity < least ? 0 : quantity);
              },
              mostOf(line),
            ),
      );
    });
    const sums = [
      ...(quote?.charges || []),
      ...(quote?.total ? [{ label: text.total, amount: quote.total }] : []),
    ];
    const goesOn = pickup && !order.isSent;
    const [label, onclick] = isUnsure
      ? [text.again, send]
      : troubleNow() === text.menuChanged
        ? [text.reload, () => location.reload()]
        : goesOn
          ? [text.next, () => show(pickup.contactView)]
          : [text.order, send];
    const press = make('button', { className: 'main', type: 'button', onclick });
    press.append(isSending ? text.sending : label);
    const isStuck = !menu.isServing || Boolean(quote?.trouble) || (goesOn && !quote);
    press.disabled = isSending || (isStuck && ![text.again, text.reload].includes(label));
    return card(
      text.yourOrder,
      [
        isUnsure && alertOf(text.noAnswer),
        !isUnsure && !menu.isServing && alertOf(text.closed),
        !isUnsure && troubleNow() && alertOf(troubleNow()),
        !isUnsure && quote?.isLost && alertOf(text.noSum),
        ...lines,
        ...sums.map(({ label, amount }, at) =>
          make(
            'div',
            { className: at === sums.length - 1 ? 'sum total' : 'sum' },
            make('span', {}, label),
            make('span', {}, amount),
          ),
        ),
      ],
      [press],
    );
  }

  function doneView(order_number) {
    const number = `${text.number} ${order_number}`;
    const [title, ...about] = menu.paysFirst
      ? [text.payFirst, text.madeThen, number]
      : [text.done, number, text.onBill];
    const news = make('div', { className: 'done' }, make('h2', {}, title));
    news.append(...about.map((line) => make('p', {}, line)));
    if (menu.paysFirst) news.dataset.state = 'unpaid';
    return make(
      'div',
      { className: 'card' },
      news,
      make(
        'div',
        { className: 'foot' },
        make('button', { className: 'main', type: 'button', onclick: close }, text.orderMore),
      ),
    );
  }

  document.querySelector('main').addEventListener('click', ({ target }) => {
    const dish = dishes.find(({ id }) => id === target.closest('[data-dish]')?.dataset.dish);
    if (!dish) return;
    // First the order that may have arrived, then another one.
    open(order.isSent ? basketView : dishView(dish));
  });
  pickup = globalThis.startPickup?.({
    menu: { ...menu, newId },
    make,
    card,
    alertOf,
    post,
    page: {
      open,
      show,
      close,
      draw,
      steps: (count, least, most, onChange) => steps(count, least, onChange, most),
      isOpen: () => view !== null,
      isShown: (wanted) => view === wanted,
      state: () => ({ quote, isSending, trouble: troubleNow() }),
      showBasket: () => show(basketView),
      send(visit) {
        order.visit = visit;
        return send();
      },
      startAgain(lines) {
        order = { ...emptyOrder(), lines: lines.filter(isOnMenu) };
        changed();
        if (order.lines.length > 0) show(basketView);
        else close();
      },
    },
  });
  // Whoever comes back with the page still open reads today's menu, not yesterday's, and learns that orders are taken.
  document.addEventListener('visibilitychange', () => {
    const isOld = Date.now() - openedAt > KEPT_MS || !(menu.isServing || pickup);
    if (isOld && !document.hidden && navigator.onLine) location.reload();
  });
  // One shift may just be following another: whoever waits with the page open can order as soon as it runs.
  const isWaiting = () => view === null && !document.hidden && navigator.onLine;
  if (!menu.isServing && !pickup) setInterval(() => isWaiting() && location.reload(), 60_000);
  drawBar();
  ask();
  if (order.isSent) open(basketView);
})();
