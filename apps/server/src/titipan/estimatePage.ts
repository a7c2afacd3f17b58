/*
 * Serves the web page on which a customer reads what the work costs and answers yes or no. The key
 * in the path leads to a business and its estimate, and both routes look it up before they run.
 * Opening the page changes nothing on the estimate; a posted answer is checked against the present
 * state, stored, and followed by the same page built anew. An unknown key, an expired price and an
 * answer already given all end in a page that explains it, not in a refusal.
 */
import { formatIDR } from '@meradin/domain/money/formatIDR';
import { shortNota } from '@meradin/domain/titipan/notaNumber';
import { RECEIPT_TOKEN_RE } from '@meradin/wire/payment/receiptLinks';
import Type from 'typebox';
import { changeOrder } from '../bills/announce.ts';
import { orders } from '../bills/rows.ts';
import type { FileAnswer } from '../core/answer/fileAnswer.ts';
import { escaped, pageAnswer, readerLanguage } from '../core/answer/page.ts';
import type { OpenCall } from '../core/call.ts';
import { users } from '../core/identity.ts';
import { publishIn } from '../core/publishIn.ts';
import { resource } from '../core/resource.ts';
import type { Db, Store } from '../core/store/store.ts';
import { outlets } from '../outlet/outlets.ts';
import { shopNameOf } from '../outlet/shopNameOf.ts';
import { whenAt } from '../outlet/whenAt.ts';
import { ESTIMATE_PATH, estimateState, type TitipanEstimateRow, titipanEstimates } from './estimateRows.ts';
import { ESTIMATE_TEXTS } from './estimateTexts.ts';
import { isHere } from './isHere.ts';
import { stateOf } from './rows.ts';
import { approveEstimate } from './titipanEstimates.ts';

const CUSTOMERS = { anyone: 'Customers have no sign-in. The key in their link can’t be guessed.' };
const PER_ADDRESS = { burst: 30, burstSeconds: 60 };
const Answer = Type.Object({ decision: Type.Enum(['yes', 'no']) });
/**
 * `view=no` only asks for the page that wants the no confirmed; it stores nothing.
 */
const Look = Type.Object({ view: Type.Optional(Type.Literal('no')) });

/** Where a customer agrees to a price. Messaging apps open links by themselves: only a button answers. */
export const estimatePageRoutes = resource('estimate_pages', (route) => {
  const path = `${ESTIMATE_PATH}/:key` as '/v1/titipan/yes/:key';
  // The attempt is registered under the address before the key is looked up, and `allow` is called
  // only when the key leads to an estimate. Keep that order: calling it earlier would treat wrong
  // keys like good ones.
  const prepare = async ({
    store,
    params,
    address,
    countAttempt,
  }: Pick<OpenCall, 'store' | 'address' | 'countAttempt'> & { params: { key: string } }) => {
    const allow = countAttempt(`estimate pages ${address}`, PER_ADDRESS);
    const found = find(store, params.key);
    if (found) allow();
    return found;
  };

  route.open.get(path, { who: CUSTOMERS, query: Look, prepare }, (call) =>
    pageOf(call, call.ready, call.query.view === 'no'),
  );

  route.open.post(path, { who: CUSTOMERS, prepare, body: Answer }, (call) => {
    const { ready: found, body, now } = call;
    if (!found) return pageOf(call, found);
    const { db, estimate } = found;
    const order = db.get(orders, estimate.order_id);
    const state = stateOf(db, order);
    // The page may have been open for long. Meanwhile the price can have expired, been replaced or
    // been answered, or the goods can have gone. The answer is then dropped and the customer sees
    // how things stand, so a second press of the button changes nothing either.
    if (estimateState(estimate, now) !== 'sent' || !isHere(order, state)) return pageOf(call, found);
    const telling = { db, now, publish: publishIn(call, db) };
    if (body.decision === 'no') {
      db.update(titipanEstimates, estimate.id, { state: 'rejected' });
      changeOrder(telling, order);
    } else {
      // A customer is no user, so the approval runs with the user who wrote the estimate.
      const user = db.get(users, estimate.author_user_id);
      approveEstimate({ ...telling, user, isFromQueue: false }, { order, state, estimate });
    }
    // Looked up again, so that the page shows the state which the answer has just led to.
    return pageOf(call, find(call.store, call.params.key));
  });
});

/**
 * The key alone doesn't say which business it belongs to, so the estimate travels with the store
 * it was read from.
 */
interface Found {
  db: Db;
  estimate: TitipanEstimateRow;
}

/**
 * Works in two steps: the key's form is checked and the business that holds it is located across
 * the whole store, then the estimate is read within that business. A key of the wrong form never
 * reaches the store and ends as not found.
 */
function find(store: Store, key: string): Found | undefined {
  const [tenantId] = RECEIPT_TOKEN_RE.test(key) ? store.locate(titipanEstimates, { link_token: key }) : [];
  if (!tenantId) return undefined;
  const db = store.business(tenantId);
  const estimate = db.first(titipanEstimates, { link_token: key });
  return estimate && { db, estimate };
}

/** Shop, number, what is to be done and what it costs. Nothing that tells who the customer is. */
function pageOf(
  call: Pick<OpenCall, 'header' | 'now'>,
  found: Found | undefined,
  isRefusing = false,
): FileAnswer {
  const lang = readerLanguage(call);
  const text = ESTIMATE_TEXTS[lang];
  if (!found) return pageAnswer({ lang, title: text.gone, body: `<p>${text.ask}</p>` });
  const { db, estimate } = found;
  const order = db.get(orders, estimate.order_id);
  const state = stateOf(db, order);
  const outlet = db.get(outlets, order.outlet_id);
  const shop = shopNameOf(db, outlet);
  const total = formatIDR(estimate.total_minor);
  const lines = estimate.shown.map(
    ({ name, quantity, amount }) =>
      `<article><span>${escaped(name)}${quantity > 1 ? ` ×${quantity}` : ''}</span><b>${formatIDR(amount)}</b></article>`,
  );
  for (const { kind, amount } of estimate.charges ?? []) {
    lines.push(`<article><span>${text.charges[kind]}</span><b>${formatIDR(amount)}</b></article>`);
  }
  // The state as of this call, not a time: a sent estimate counts as expired from the very moment
  // in `expires_at`.
  const now = estimateState(estimate, call.now);
  // Each answer is a form of its own with the decision in a hidden field. `label` goes into the
  // markup as it is, so text that a shop or customer has typed would have to be escaped first.
  const answer = (decision: string, label: string, second = false) =>
    `<form method="post" enctype="multipart/form-data"><input type="hidden" name="decision" value="${decision}"><button${
      second ? ' class="second"' : ''
    }>${label}</button></form>`;
  // A no is final, and sits where a thumb may slip.
  const no = isRefusing
    ? answer('no', text.refuse, true)
    : `<form method="get"><input type="hidden" name="view" value="no"><button class="second">${text.no}</button></form>`;
  const about = isRefusing
    ? text.sure
    : `${text.wait} ${text.until(`<b>${escaped(whenAt(outlet, estimate.expires_at, lang))}</b>`)}`;
  // Buttons show only under the condition that the post route checks too; change both together. A
  // state without a text of its own gets the one for expired, and so does a sent price for goods
  // that are no longer here.
  const foot =
    now === 'sent' && isHere(order, state)
      ? `<p>${about}</p><div>${no}${answer('yes', text.yes(total))}</div>`
      : `<p role="${now === 'approved' ? 'status' : 'alert'}">${text.states[now] || text.states.expired}</p>`;
  // Without a description of the goods only the number is left, with no stray comma.
  const what = [text.nota(shortNota(state.nota_number)), state.item_desc].filter(Boolean).join(', ');
  return pageAnswer({
    lang,
    title: total,
    style: STYLE,
    body: `<header><i aria-hidden="true">${escaped(initialsOf(shop))}</i><span><b>${escaped(shop)}</b><small>${escaped(
      what,
    )}</small></span></header><h2>${text.title}</h2>${lines.join('')}<footer>${foot}</footer>`,
  });
}

/**
 * Spreading the word takes its first whole character, where an index could cut an emoji in half.
 * "Sinar Laundry Jaya" gives "SL".
 */
const initialsOf = (name: string): string =>
  name
    .split(/\s+/)
    .slice(0, 2)
    .map((word) => [...word][0] ?? '')
    .join('')
    .toUpperCase();

/** The sum first, and the two answers where a thumb reaches them. */
const STYLE = `body { padding: 0; background: var(--paper) }
  main { display: flex; flex-direction: column; min-height: 100dvh; box-sizing: border-box; padding: 16px; border-radius: 0 }
  header { order: -2; display: flex; gap: 12px; align-items: center; margin-bottom: 36px } header small { display: block }
  i { display: grid; place-items: center; width: 44px; height: 44px; border-radius: 14px; font-style: normal; font-weight: 700;
    color: #fff; background: linear-gradient(#2563eb, #1d4ed8) }
  h2 { order: -1; color: var(--sub); font-weight: 600 }
  h1 { font-size: clamp(32px, 13vw, 52px); line-height: 1.2; margin-bottom: 20px; font-variant-numeric: tabular-nums }
  article { display: flex; justify-content: space-between; gap: 16px; font-variant-numeric: tabular-nums }
  article b { white-space: nowrap }
  footer { margin-top: auto; padding-top: 24px } footer b { color: var(--ink) }
  footer div { display: grid; grid-template-columns: 1fr 2.4fr; gap: 8px; margin-top: 16px } form { margin: 0 }
  button { min-height: 52px }`;
