/*
 * Serves the web pages behind trial QRIS codes, all of them views of one `SimulatedGateway`. A
 * guest's phone opens the address in the code, and the button there posts to the same address and
 * settles the payment. A second page, for the server's own machine, lists the payments, decides
 * their outcome and sets how late or silent the gateway is. Nothing is kept here: each request
 * reads the gateway, and each post answers with the page as it stands afterwards.
 */
import { formatIDR } from '@meradin/domain/money/formatIDR';
import { AggregatorStatus } from '@meradin/wire/payment/qris';
import Type from 'typebox';
import { renderSVG } from 'uqr';
import { FileAnswer } from '../core/answer/fileAnswer.ts';
import { escaped, pageAnswer, readerLanguage } from '../core/answer/page.ts';
import type { OpenCall } from '../core/call.ts';
import type { OpenCallers } from '../core/callers.ts';
import { refuse } from '../core/refusal.ts';
import { type Resource, resource } from '../core/resource.ts';
import { PageKey } from '../core/thisMachine.ts';
import type { GatewayPayment, SimulatedGateway } from './simulatedGateway.ts';

const GUESTS: OpenCallers = { anyone: 'Guests have no sign-in. The key can’t be guessed.' };
/**
 * Spread into all three routes of the trial page, so that they share one rule of access: this
 * machine only, with the page's key in the query.
 */
const TRIAL = {
  who: { anyone: 'Whoever sits at the server tries out payments.' },
  thisMachineOnly: true,
  query: PageKey,
} as const;

/**
 * The languages must have the same keys. `status` is read by a payment's status and `act` by the
 * entries of `ACTS`, so a new one of either needs its words in all three.
 */
const TEXTS = {
  id: {
    pay: 'Bayar',
    try: 'Ini pembayaran percobaan. Tidak ada uang yang berpindah.',
    status: {
      pending: 'Menunggu dibayar',
      settled: 'Sudah dibayar',
      failed: 'Ditolak',
      refunded: 'Dikembalikan',
      cancelled: 'Dibatalkan',
    },
    late: 'Kode ini sudah tidak berlaku.',
    title: 'Pembayaran QRIS percobaan',
    empty: 'Belum ada kode QRIS.',
    delay: 'Jawaban tertunda (detik)',
    isDown: 'Gangguan',
    no: 'Tidak',
    yes: 'Ya, tidak menjawab',
    save: 'Simpan',
    act: { settled: 'Bayar', failed: 'Tolak', refunded: 'Kembalikan' },
  },
  en: {
    pay: 'Pay',
    try: 'This is a trial payment. No money moves.',
    status: {
      pending: 'Waiting to be paid',
      settled: 'Paid',
      failed: 'Refused',
      refunded: 'Returned',
      cancelled: 'Cancelled',
    },
    late: 'This code is no longer valid.',
    title: 'QRIS trial payments',
    empty: 'No QRIS codes yet.',
    delay: 'Answers late by (seconds)',
    isDown: 'Outage',
    no: 'No',
    yes: 'Yes, no answers',
    save: 'Save',
    act: { settled: 'Pay', failed: 'Refuse', refunded: 'Return' },
  },
  zh: {
    pay: '付款',
    try: '这是试用付款，不会产生真实扣款。',
    status: {
      pending: '等待付款',
      settled: '已付款',
      failed: '已拒绝',
      refunded: '已退款',
      cancelled: '已取消',
    },
    late: '此二维码已失效。',
    title: 'QRIS 试用付款',
    empty: '还没有 QRIS 二维码。',
    delay: '延迟应答（秒）',
    isDown: '故障',
    no: '否',
    yes: '是，不应答',
    save: '保存',
    act: { settled: '付款', failed: '拒绝', refunded: '退款' },
  },
};

/**
 * Outcomes that get a button. Pending and cancelled have none, although `Decision` accepts every
 * `AggregatorStatus`.
 */
const ACTS = ['settled', 'failed', 'refunded'] as const;
const Decision = Type.Object({ id: Type.String(), status: AggregatorStatus });
/**
 * Matches the form below: the same bounds as its number field, and the two values of its select,
 * which arrive as text.
 */
const Mood = Type.Object({
  delay: Type.Integer({ minimum: 0, maximum: 60 }),
  down: Type.Enum(['0', '1']),
});
/**
 * Without the `enctype`, browsers would send these forms urlencoded.
 */
const form = 'method="post" enctype="multipart/form-data"';

/** The page on which guests pay a code, and the one on which its outcome can be tried out. */
export const payPageRoutes = (gateway: SimulatedGateway): Resource =>
  resource('pay_pages', (route) => {
    // An unknown key ends the request with 404, before a page or a code is made.
    const paymentBy = (key: string) => gateway.find(key) ?? refuse(404, 'not_found');

    const payPage = (call: OpenCall, { payee, amount, status, expires_at }: GatewayPayment) => {
      const lang = readerLanguage(call);
      const text = TEXTS[lang];
      // Only a pending payment can be late; a paid one keeps saying so after its time. At exactly
      // `expires_at` it is already late, which has to agree with the `>` in the POST below, or the
      // page would offer a button that does nothing.
      const isLate = status === 'pending' && expires_at <= call.now;
      const outcome = `<p role="status">${isLate ? text.late : text.status[status]}</p>`;
      // The form has no action, so it posts to the address of the page, key included. The payee is
      // a name that somebody typed, and is escaped before it goes into the markup.
      return pageAnswer({
        lang,
        title: formatIDR(amount),
        body: `<p>${escaped(payee)}</p>${
          status === 'pending' && !isLate ? `<form ${form}><button>${text.pay}</button></form>` : outcome
        }<p><small>${text.try}</small></p>`,
      });
    };

    route.open.get('/v1/pay/:key', { who: GUESTS }, (call) => payPage(call, paymentBy(call.params.key)));

    route.open.post('/v1/pay/:key', { who: GUESTS }, (call) => {
      const payment = paymentBy(call.params.key);
      // Checked again, since the page may have been open for long or the button pressed twice. A
      // payment that is over or decided is shown as it is, without another decision.
      const isOpen = payment.status === 'pending' && payment.expires_at > call.now;
      return payPage(call, isOpen ? gateway.decide(payment.id, 'settled') : payment);
    });

    route.open.get('/v1/pay/:key/code', { who: GUESTS }, ({ params, settings }) => {
      // Built from the server's own address setting, as the phone that scans it needs a full
      // address. The border of 4 modules is the quiet margin that QR readers expect.
      const url = `${settings.url}/v1/pay/${paymentBy(params.key).key}`;
      return new FileAnswer('image/svg+xml', renderSVG(url, { ecc: 'M', border: 4 }));
    });

    // Also the answer to both posts. The page's key is put into each form's action, because the
    // next post must carry it in its query again.
    const trialPage = (call: OpenCall & { query: PageKey }) => {
      const { key } = call.query;
      const lang = readerLanguage(call);
      const text = TEXTS[lang];
      const payments = gateway.list().map(
        ({ id, payee, amount, status }) =>
          `<article><h2>${formatIDR(amount)}</h2><p>${escaped(payee)} · ${text.status[status]}</p>
<form ${form} action="/v1/gateway/decide?key=${key}"><input type="hidden" name="id" value="${id}">${ACTS.filter(
            (act) => act !== status,
          )
            .map((act) => `<button class="second" name="status" value="${act}">${text.act[act]}</button>`)
            .join('')}</form></article>`,
      );
      const { delaySeconds, isDown } = gateway.mood;
      return pageAnswer({
        lang,
        title: text.title,
        body: `<form ${form} action="/v1/gateway/mood?key=${key}">
<label>${text.delay}<input name="delay" type="number" min="0" max="60" value="${delaySeconds}"></label>
<label>${text.isDown}<select name="down"><option value="0">${text.no}</option>
<option value="1"${isDown ? ' selected' : ''}>${text.yes}</option></select></label><button>${text.save}</button></form>
${payments.join('') || `<p>${text.empty}</p>`}`,
      });
    };

    route.open.get('/v1/gateway', TRIAL, trialPage);

    // Unlike the guests' route, this one doesn't ask whether the payment is pending or in time, so
    // a refund can be tried on one that was paid.
    route.open.post('/v1/gateway/decide', { ...TRIAL, body: Decision }, (call) => {
      gateway.decide(call.body.id, call.body.status);
      return trialPage(call);
    });

    route.open.post('/v1/gateway/mood', { ...TRIAL, body: Mood }, (call) => {
      // Replaces the whole mood, so the form always sends both fields. The page that follows shows
      // the new values.
      gateway.mood = { delaySeconds: call.body.delay, isDown: call.body.down === '1' };
      return trialPage(call);
    });
  });
