// What the guest sees beside the till: the order as it is taken, and the code to pay it with.
const TOKEN = 'meradin.display.token';
const TEXTS = {
  id: {
    enter: 'Ketik kode dari kasir',
    wrong: 'Kodenya salah atau sudah tidak berlaku',
    offline: 'Belum tersambung. Periksa internetnya, lalu ketik lagi.',
    welcome: 'Selamat datang',
    scan: 'Scan untuk membayar',
    trial: 'Percobaan, tidak ada uang masuk',
    total: 'Total',
    tax: 'Pajak',
    discount: 'Diskon',
    service: 'Biaya layanan',
    delivery: 'Ongkir',
    tip: 'Tip',
    rounding: 'Pembulatan',
    paid: 'Sudah dibayar',
    later: 'Dibayar saat ambil',
    thanks: 'Terima kasih',
    change: 'Kembalian',
    over: 'Waktu habis',
  },
  en: {
    enter: 'Type the code from the till',
    wrong: 'The code is wrong or has run out',
    offline: 'Not connected. Check the internet, then type it again.',
    welcome: 'Welcome',
    scan: 'Scan to pay',
    trial: 'Just a trial, no money comes in',
    total: 'Total',
    tax: 'Tax',
    discount: 'Discount',
    service: 'Service charge',
    delivery: 'Delivery',
    tip: 'Tip',
    rounding: 'Rounding',
    paid: 'Paid before',
    later: 'To pay at pickup',
    thanks: 'Thank you',
    change: 'Change',
    over: 'Time is up',
  },
  zh: {
    enter: '输入收银机上的代码',
    wrong: '代码错误或已过期',
    offline: '未连接。请检查网络，然后重新输入。',
    welcome: '欢迎光临',
    scan: '扫码付款',
    trial: '试用，不会有款项到账',
    total: '合计',
    tax: '税费',
    discount: '折扣',
    service: '服务费',
    delivery: '配送费',
    tip: '小费',
    rounding: '取整',
    paid: '已付',
    later: '取货时付',
    thanks: '谢谢惠顾',
    change: '找零',
    over: '时间到',
  },
};
const lang = (navigator.language ?? 'id').slice(0, 2);
const text = TEXTS[lang] ?? TEXTS.id;
document.documentElement.lang = TEXTS[lang] ? lang : 'id';
const screen = document.getElementById('screen');
const rupiah = (amount) => `${amount < 0 ? '−' : ''}Rp ${Math.abs(amount).toLocaleString('id-ID')}`;

function element(name, content = '', className = '') {
  const made = document.createElement(name);
  if (className) made.className = className;
  made.append(...[content].flat());
  return made;
}

/** What is paid for isn't always something that is counted. */
const wide = (name) => Object.assign(element('td', name, 'wide'), { colSpan: 2 });

let drawn = '';
function draw(name, about, parts) {
  const now = JSON.stringify([name, about]);
  if (now === drawn) return;
  drawn = now;
  screen.className = name;
  screen.replaceChildren(...parts());
  // The newest line is the one that the guest looks for.
  const paper = screen.querySelector('.paper');
  if (paper) paper.scrollTop = paper.scrollHeight;
}

function askForCode(trouble = '') {
  draw('pair', trouble, () => {
    const input = Object.assign(element('input'), {
      maxLength: 6,
      autocomplete: 'off',
      ariaLabel: text.enter,
    });
    const form = element('form', [element('h1', text.enter), input]);
    if (trouble) form.append(Object.assign(element('p', trouble), { role: 'alert' }));
    input.addEventListener('input', () => input.value.trim().length === 6 && pair(input.value.trim()));
    form.addEventListener('submit', (event) => event.preventDefault());
    queueMicrotask(() => input.focus());
    return [form];
  });
}

async function pair(code) {
  const answer = await fetch('/v1/devices/pair', {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ pairing_code: code.toUpperCase() }),
  }).catch(() => null);
  const device = answer?.ok ? await answer.json() : null;
  if (device?.device_kind === 'cfd') {
    localStorage.setItem(TOKEN, device.token);
    return follow();
  }
  drawn = '';
  askForCode(answer ? text.wrong : text.offline);
}

const sumsOf = ({
  promotions = [],
  discount,
  service_charge,
  tax,
  delivery_fee,
  tip,
  rounding,
  paid_ahead,
  later,
}) =>
  [
    ...promotions.map(({ name, amount }) => [name, -amount]),
    [text.discount, -discount],
    [text.service, service_charge],
    [text.tax, tax],
    [text.delivery, delivery_fee],
    [text.tip, tip],
    [text.rounding, rounding],
    [text.paid, -paid_ahead],
    [text.later, -later],
  ].filter(([, amount]) => amount);

function show({ business, cart, code, thanks, over = [] }) {
  document.title = business;
  if (code) {
    return draw('code', code, () => [
      ...(code.is_trial ? [element('p', text.trial)] : []),
      element('h1', text.scan),
      Object.assign(element('img'), {
        src: `data:image/svg+xml,${encodeURIComponent(code.svg)}`,
        alt: text.scan,
      }),
      element('h1', rupiah(code.amount)),
    ]);
  }
  if (thanks) {
    return draw('thanks', thanks, () => [
      element('p', text.thanks),
      ...(thanks.change ? [element('p', text.change), element('h1', rupiah(thanks.change))] : []),
    ]);
  }
  if (over.length > 0)
    return draw('welcome', over, () => [element('p', text.over), element('h1', over.join(', '))]);
  if (!cart) return draw('welcome', business, () => [element('h1', business), element('p', text.welcome)]);
  draw('order', cart, () => [
    element(
      'section',
      element(
        'table',
        cart.lines.map(({ qty, name, amount }) =>
          element('tr', [
            ...(qty ? [element('td', qty), element('td', name)] : [wide(name)]),
            element('td', rupiah(amount)),
          ]),
        ),
      ),
      'paper',
    ),
    element(
      'section',
      [
        ...(cart.member_name ? [element('div', cart.member_name)] : []),
        ...sumsOf(cart).map(([label, amount]) =>
          element('div', [element('span', label), element('span', rupiah(amount))]),
        ),
        element('div', [text.total, element('strong', rupiah(cart.total))], 'total'),
      ],
      'paper sums',
    ),
  ]);
}

/** A guest's order is gone from the server by then, and the code of another must not be paid. */
const OLD_MS = 60_000;
const ANSWER_MS = 5_000;
let heardAt = Date.now();

async function follow() {
  const token = localStorage.getItem(TOKEN);
  if (!token) return askForCode();
  const stop = new AbortController();
  const timer = setTimeout(() => stop.abort(), ANSWER_MS);
  try {
    const headers = { Authorization: `Bearer ${token}` };
    const answer = await fetch('/v1/cfd/screen', { headers, signal: stop.signal });
    if ([401, 403].includes(answer.status)) {
      localStorage.removeItem(TOKEN);
      return askForCode();
    }
    const renewed = answer.headers.get('X-Kitchen-Token');
    if (renewed) localStorage.setItem(TOKEN, renewed);
    if (answer.ok) {
      show(await answer.json());
      heardAt = Date.now();
    }
  } catch {
    // No connection, or the sign-in page of a Wi-Fi in the place of an answer. The next try is a second away.
  } finally {
    clearTimeout(timer);
  }
  if (Date.now() - heardAt > OLD_MS) show({ business: document.title });
  setTimeout(follow, 1000);
}

const given = new URL(location.href).searchParams.get('code');
if (given) history.replaceState(null, '', '/display');
if (given && !localStorage.getItem(TOKEN)) pair(given);
else follow();
