import { contactLocale, LOCALES } from '@meradin/domain/contact/contactLocale';
import {
  type PreorderContactInput,
  preorderContactTexts,
} from '@meradin/domain/contact/preorderContactTexts';
import { waMeLink, waPhone } from '@meradin/domain/contact/waMeLink';
import { localDate } from '@meradin/domain/schedule/localDate';
import { daysReady } from '@meradin/domain/titipan/waiting';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { dayLabel } from '../../kit/dates/dayLabel';
import { fmtQty } from '../../kit/format/quantity';
import { writtenShopName } from '../../shell/printedBusinessName';
import { isOpenGoods } from '../../titipan/board/goods';
import { lineSummary, type Words } from '../../titipan/board/goodsWords';
import type { Contact } from '../../titipan/handover/contact';
import type { Preorder } from './preorder';

/** So long goods wait before their customer is reminded of them. */
const REMIND_AFTER_DAYS = 3;

/** What has just happened to it, and its customer doesn't know yet. */
export type News = 'ready' | 'date_changed' | 'unavailable';

export const canTell = (preorder: Pick<Preorder, 'customer_phone_e164' | 'customer_stopped'>): boolean =>
  !preorder.customer_stopped && waPhone(preorder.customer_phone_e164) !== null;

/** On the notice that it has happened: the way to the message, for as long as people need to read it. */
export const tellAction = (t: Words['t'], tell: () => void) => ({
  ms: 7_000,
  action: { label: t('titipanHandover.tell'), onPress: tell },
});

/** What to write to whoever has ordered something; null where nobody can or may be written to. */
export function preorderContact(
  preorder: Preorder,
  all: readonly Preorder[],
  outlet: Outlet,
  { time }: Pick<Words, 'time'>,
  news?: News,
): Contact | null {
  const phone = waPhone(preorder.customer_phone_e164);
  if (!phone || preorder.customer_stopped) return null;
  const { goods_ready_at: since, ready_at, status, unavailable_at } = preorder;
  const daysWaiting = since ? daysReady({ ready_at, status_changed_at: since }, time) : 0;
  const isLate = preorder.place.column === 'late';
  const written = contactLocale(outlet.message_locale ?? null);
  const partial = unavailable_at ? undefined : partOf(preorder, all);
  const texts = preorderContactTexts({
    partial,
    locale: written,
    customerName: preorder.customer_name,
    daysReady: daysWaiting,
    // The number on the paper that the customer has.
    nota: preorder.preorder?.split_root?.nota_number ?? preorder.nota_number,
    outletName: writtenShopName(outlet.name),
    goods: lineSummary(preorder, LOCALES[written]),
    balanceMinor: preorder.balance_minor,
    readyDate: isLate ? null : dayLabel(localDate(Date.parse(ready_at), time.offsetMin), written),
  });
  const choices = texts.flatMap((text) => {
    const url = waMeLink(phone, text.text);
    return url ? [{ ...text, url }] : [];
  });
  if (choices.length < texts.length) return null;
  const ready = daysWaiting >= REMIND_AFTER_DAYS ? 'reminder' : 'ready';
  // Nobody hears by a slip of the finger that goods are there which aren't.
  const initial = unavailable_at
    ? 'unavailable'
    : (news ?? (partial ? 'partial_ready' : status === 'ready' ? ready : isLate ? 'date_changed' : null));
  return { choices, initial };
}

/** Only some of what was ordered has come: still under one number, or under two. */
function partOf(preorder: Preorder, all: readonly Preorder[]): PreorderContactInput['partial'] {
  const { split_root: root, split_parts: parts } = preorder.preorder ?? {};
  const own = Number(preorder.goods_qty);
  if (!root) {
    const arrived = Number(preorder.goods_ready_qty);
    const isPart = !parts && arrived > 0 && arrived < own;
    return isPart ? { arrived: fmtQty(arrived), total: fmtQty(own) } : undefined;
  }
  const waiting = all.find(({ order_id }) => order_id === root.order_id);
  if (!waiting || !isOpenGoods(waiting) || waiting.status === 'ready') return undefined;
  const others = all.filter(
    ({ order_id, status, preorder: facts }) =>
      order_id !== preorder.order_id &&
      status !== 'cancelled' &&
      facts?.split_root?.order_id === root.order_id,
  );
  const left = Number(waiting.goods_qty);
  const total = others.reduce((sum, { goods_qty }) => sum + Number(goods_qty), own + left);
  return {
    arrived: fmtQty(own),
    total: fmtQty(total),
    rest: { waiting: fmtQty(left), paidMinor: waiting.paid_minor },
  };
}
