import { isDeepStrictEqual } from 'node:util';
import { type ContactLocale, contactLocale, LOCALES } from '@meradin/domain/contact/contactLocale';
import { formatIDR } from '@meradin/domain/money/formatIDR';
import { paidWithoutMoney } from '@meradin/domain/money/paidWithoutMoney';
import { addDays, businessDayStart, outletClock } from '@meradin/domain/schedule/businessDay';
import { utcOffsetOf } from '@meradin/domain/schedule/outletOffset';
import {
  frozenReconRows,
  localReconciliation,
  NONCASH_CLASSES,
} from '@meradin/domain/shift/noncashReconciliation';
import { Money, Nullable, Time } from '@meradin/wire/fields';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { SalesSummary } from '@meradin/wire/reports/salesReports';
import Type, { type Static } from 'typebox';
import { tenants, users } from '../core/identity.ts';
import { lineWithoutLinks } from '../core/plainLine.ts';
import type { Message, Sender } from '../core/sender.ts';
import type { Db } from '../core/store/store.ts';
import { type RowOf, table } from '../core/store/table.ts';
import type { TimedCall, TimedJob } from '../core/timer.ts';
import { businessDate } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { nameOfMethod } from '../payment/paymentCatalog.ts';
import { drawerLooks } from '../shift/drawerLooks.ts';
import { mistakenIn } from '../shift/mistakenPayments.ts';
import { awaitsCount, openShiftAt, type ShiftRow, shifts } from '../shift/shiftRows.ts';
import { isUncounted } from '../shift/uncounted.ts';
import { countedClose } from './countedClose.ts';
import { Heard, heardUntil, type LaterNews, laterNews } from './laterNews.ts';
import { oncePerSpan } from './oncePerSpan.ts';
import { salesSummary } from './salesFigures.ts';
import { summaryReadersIn, summaryWays } from './salesSummary.ts';
import { closedShifts } from './shiftHistory.ts';

/** As long as these are the same, there is nothing new to tell of a day. */
const Sums = Type.Object({
  transactions_count: Type.Integer(),
  refund_count: Type.Integer(),
  received_minor: Money,
});
const NOTHING: Static<typeof Sums> = { transactions_count: 0, refund_count: 0, received_minor: 0 };

/** The last business day of an outlet of which somebody has heard, and what: nobody hears the same twice. */
const sentSummaries = table(
  'sent_summaries',
  Type.Object({
    id: Type.String(),
    day: Type.String({ format: 'date' }),
    /** When somebody had closed that day at the till; null once it was over by itself. */
    until: Nullable(Time),
    told: Nullable(Sums),
    /** Null for whoever wants no messages, and until the first one of this version: they hear nothing of the days before. */
    heard: Nullable(Heard),
    /** The last message didn't get through: nothing is sent before. */
    next_try_at: Type.Optional(Nullable(Time)),
  }),
);
type SentRow = RowOf<typeof sentSummaries>;

const TRY_AGAIN_MS = 3_600_000;

/** Several owners hear of the same day. */
const sumsOfDay = oncePerSpan(salesSummary);

/** Owners who are away hear what each of their outlets took in, as soon as its day is over. */
export const sendSalesSummaries: TimedJob = {
  name: 'sums of the day',
  run(call) {
    const { db, now, accountOf, sender } = call;
    if (db.get(tenants, db.tenantId!).suspended_at) return;
    const places = db.list(outlets, { archived_at: null });
    const readers = summaryReadersIn(db).flatMap((user) => {
      const account = accountOf(user);
      const ways = summaryWays(db, user, account, sender);
      if (!Object.values(ways).includes(true)) forgetHeard(db, places, user.id);
      const messages = messagesTo(sender, account, ways);
      return messages.length > 0 ? [{ id: user.id, messages }] : [];
    });
    if (readers.length === 0) return;
    for (const outlet of places) {
      const { day, until } = endedDay(db, outlet, now);
      const span = { outlets: [outlet], from: day, to: day };
      for (const reader of readers) {
        const id = `${outlet.id} ${reader.id}`;
        const last = db.find(sentSummaries, id);
        if (last?.next_try_at && last.next_try_at > now) continue;
        // Some close the day, and open again: what they took in then is told, too.
        const isOpenAgain = last?.day === day && last.until !== null && (!until || until > last.until);
        const isTold = last !== undefined && last.day >= day;
        const isCountedLate = isTold && !until && isCountedSince(db, outlet, day, last);
        if (isTold && !isOpenAgain && !isCountedLate) continue;
        const sums = sumsOfDay(db, span);
        const told = partOf(sums);
        const known = (isTold && last.told) || knownOf(db, outlet, day, last?.heard);
        const { heard, ...later } = laterNews(db, outlet, day, {
          heard: last?.heard ?? null,
          toldAt: isOpenAgain ? last.until : null,
        });
        db.put(sentSummaries, { id, day, until, told, heard, next_try_at: null });
        const textIn = summaryOf(db, outlet, day, {
          ...later,
          sums: isDeepStrictEqual(told, known) ? null : sums,
          until,
        });
        if (!textIn) continue;
        call.send(
          reader.messages.map(({ locale, ...to }) => ({ ...to, text: textIn(locale) })),
          (later) => tryAgain(later, { id, day, until }, last),
        );
      }
    }
  },
};

/** Nobody has heard of the day: it is told in an hour, or with a later one. */
function tryAgain(
  { db, now }: TimedCall,
  { id, day, until }: Pick<SentRow, 'id' | 'day' | 'until'>,
  before: SentRow | undefined,
): void {
  const noted = db.find(sentSummaries, id);
  if (noted?.day !== day || noted.until !== until) return;
  db.update(sentSummaries, id, {
    day: addDays(day, -1),
    until: null,
    told: null,
    heard: null,
    ...before,
    next_try_at: new Date(Date.parse(now) + TRY_AGAIN_MS).toISOString(),
  });
}

/** Whoever wants messages again begins anew. */
function forgetHeard(db: Db, places: readonly Outlet[], reader: string): void {
  for (const { id } of places) {
    const row = db.find(sentSummaries, `${id} ${reader}`);
    if (row?.heard) db.update(sentSummaries, row.id, { heard: null });
  }
}

const partOf = ({ transactions_count, refund_count, received_minor }: SalesSummary): Static<typeof Sums> => ({
  transactions_count,
  refund_count,
  received_minor,
});

/** Where the day ends earlier now, its first hours were told with the day before. */
function knownOf(db: Db, outlet: Outlet, day: string, heard: Heard | null | undefined): Static<typeof Sums> {
  const until = heard && heardUntil(outlet, heard);
  const isPartKnown = until && until > businessDayStart(day, outletClock(outlet));
  return isPartKnown ? partOf(salesSummary(db, { outlets: [outlet], from: day, to: day, until })) : NOTHING;
}

type Ways = ReturnType<typeof summaryWays>;
type Addressed = Omit<Message, 'text'> & { locale: ContactLocale };

/** Nobody, while WhatsApp is down: it waits, unless there is an address, too. */
function messagesTo(
  { whatsApp }: Sender,
  account: ReturnType<TimedCall['accountOf']>,
  { daily_whatsapp = false, daily_email }: Ways,
): Addressed[] {
  if (!account) return [];
  const locale = contactLocale(account.locale ?? null);
  const isDown = daily_whatsapp && whatsApp === 'down';
  const byEmail = daily_email || (isDown && daily_email !== undefined);
  return [
    ...(daily_whatsapp && !isDown ? [{ channel: 'whatsapp' as const, to: account.phone_e164!, locale }] : []),
    ...(byEmail ? [{ channel: 'email' as const, to: account.email!, locale }] : []),
  ];
}

/** Today, once somebody has closed it at the till; or else the day before, for whoever hasn't heard of it. */
function endedDay(db: Db, outlet: Outlet, now: string): { day: string; until: string | null } {
  const today = businessDate(outlet, now);
  const until = closedShifts(db, outlet, today, today)
    .flatMap(({ is_end_of_day, closed_at }) => (is_end_of_day ? closed_at! : []))
    .toSorted()
    .at(-1);
  const isClosed = until && !openShiftAt(db, outlet.id);
  return isClosed ? { day: today, until } : { day: addDays(today, -1), until: null };
}

/**
 * The last shift of a day went on past its end, when somebody was told of that: what its drawer lacks comes now, though the
 * next one may have begun at another till.
 */
const isCountedSince = (db: Db, outlet: Outlet, day: string, told: RowOf<typeof sentSummaries>): boolean =>
  told.day === day &&
  closedShifts(db, outlet, day, day).some(
    (shift) => shift.is_end_of_day && !awaitsCount(shift) && told.heard?.drawers.includes(shift.id) === false,
  );

/** What is new: nothing that a day has brought before, and null when that is all there is. */
function summaryOf(
  db: Db,
  outlet: Outlet,
  day: string,
  news: { sums: SalesSummary | null; until: string | null } & Pick<LaterNews, 'days' | 'drawers'>,
): ((locale: ContactLocale) => string) | null {
  const { sums, until, days, drawers } = news;
  const off = drawers.flatMap((shift) => {
    const began = businessDate(outlet, shift.opened_at);
    return differencesOf(db, outlet, shift).map((found) => ({
      ...found,
      on: sums && began === day && found.by ? null : began,
    }));
  });
  if (!sums && days.length === 0 && off.length === 0) return null;
  const isUncountedYet = closedShifts(db, outlet, day, day).some(
    (shift) => isUncounted(shift) && !isCountedWithNext(db, shift),
  );
  const [place, business] = [outlet.name, db.get(tenants, db.tenantId!).display_name].map((typed) =>
    lineWithoutLinks(typed, 60),
  );
  return (locale) => {
    const text = TEXTS[locale];
    const written = (about: Intl.DateTimeFormatOptions, at: number) =>
      new Intl.DateTimeFormat(LOCALES[locale], { ...about, timeZone: 'UTC' }).format(at);
    const dateOf = (of: string) => written({ day: 'numeric', month: 'long' }, Date.parse(of));
    const date = written({ weekday: 'long', day: 'numeric', month: 'long' }, Date.parse(day));
    const clock = { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' } as const;
    // What the drawer or the bank gave: cash is rounded.
    const refunded = sums ? sums.refund_amount_minor - sums.refund_rounding_minor : 0;
    const used = sums ? paidWithoutMoney(sums) : 0;
    const where = place === business ? place : `${place} (${business})`;
    const when = until
      ? text.until(date, written(clock, Date.parse(until) + utcOffsetOf(outlet) * 60_000))
      : date;
    const ofDay = sums && [
      text.received(formatIDR(sums.received_minor)),
      text.sales(
        formatIDR(sums.gross_sales_minor),
        sums.transactions_count,
        formatIDR(sums.average_ticket_minor),
      ),
      sums.paid_ahead_minor !== 0 && text.ahead(formatIDR(sums.paid_ahead_minor)),
      sums.debts_paid_minor !== 0 && text.debts(formatIDR(sums.debts_paid_minor)),
      sums.unpaid_minor > 0 && text.unpaid(formatIDR(sums.unpaid_minor)),
      used !== 0 && text.used(formatIDR(used)),
      refunded > 0 && text.refunds(formatIDR(refunded)),
    ];
    return [
      sums ? `${where}${text.comma}${when}` : where,
      ...(ofDay ?? []),
      ...off.map(({ method, amount, by, counter, on }) =>
        text[amount < 0 ? 'short' : 'over'](
          method ? nameOfMethod(method, LOCALES[locale]) : text.cash,
          formatIDR(Math.abs(amount)),
          [
            lineWithoutLinks(by, 60),
            on && dateOf(on),
            counter && text.countedBy(lineWithoutLinks(counter, 60)),
          ]
            .filter(Boolean)
            .join(text.comma),
        ),
      ),
      sums && isUncountedYet && text.uncounted,
      ...days.map(({ day: of, told, received }) =>
        text.changed(dateOf(of), formatIDR(received), told === 0 ? null : formatIDR(told)),
      ),
      text.change,
    ]
      .filter(Boolean)
      .join('\n');
  };
}

/** Whoever goes on with all that lies in a drawer, and counts it, has counted both. */
function isCountedWithNext(db: Db, { id, expected_cash }: ShiftRow): boolean {
  const next = db.first(shifts, { float_from: id });
  return next !== undefined && !isUncounted(next) && next.opening_float >= (expected_cash ?? 0);
}

/**
 * What the drawer had more or less than it should, and then what terminals and wallets had. What was gone when the shift
 * began is nobody's: whoever looks in first only finds it.
 */
function differencesOf(
  db: Db,
  outlet: Outlet,
  shift: ShiftRow,
): { method?: string; amount: number; by: string; counter?: string }[] {
  const takings = shift.figures && { ...shift.figures, noncash_reconcile: NONCASH_CLASSES };
  const compared = (takings && localReconciliation(takings, shift.noncash_counts)) ?? [];
  const { cashier_user_id: cashier, closed_by_user_id: closer } = shift;
  const nameOf = (id: string) => db.find(users, id)?.display_name ?? '';
  // Whoever counts what somebody else had worked with isn't the one who lacks it.
  const people = { by: nameOf(cashier), ...(closer && closer !== cashier && { counter: nameOf(closer) }) };
  const gone = goneBefore(db, outlet, shift);
  const [count = 0] = countedClose(db, outlet, shift).map(({ variance_minor }) => variance_minor);
  // What is too much at the end was there all the time.
  const foundAgain = Math.max(0, Math.min(count, -gone));
  return [
    { amount: count - foundAgain, ...people },
    { amount: gone + foundAgain, by: '' },
    ...frozenReconRows(compared).map(({ method, diff }) => ({
      method,
      amount: diff === null ? 0 : diff + mistakenIn(db, shift.id, method),
      ...people,
    })),
  ].filter(({ amount }) => amount !== 0);
}

/** What nobody could find when a shift began, below zero. What somebody had taken to the safe isn't missing. */
function goneBefore(db: Db, outlet: Outlet, { id, opened_at }: ShiftRow): number {
  const day = businessDate(outlet, opened_at);
  const looks = drawerLooks(db, { outlets: [outlet], from: day, to: day });
  return looks.find(({ look }) => look.id === id && look.by === 'opening')?.difference ?? 0;
}

const TEXTS = {
  id: {
    until: (date: string, time: string) => `${date}, sampai ${time}`,
    received: (sum: string) => `Uang diterima: ${sum}`,
    sales: (sum: string, n: number, average: string) =>
      `Penjualan: ${sum}${n > 0 ? `, ${n} transaksi, rata-rata ${average}` : ''}`,
    ahead: (sum: string) => `Dibayar di muka: ${sum}`,
    debts: (sum: string) => `Bayar utang: ${sum}`,
    unpaid: (sum: string) => `Belum dibayar (utang): ${sum}`,
    used: (sum: string) => `Dari saldo, DP, poin, voucher: ${sum}`,
    refunds: (sum: string) => `Refund: ${sum}`,
    cash: 'Kas',
    short: (what: string, sum: string, name: string) => `${what} kurang ${sum} (${name})`,
    over: (what: string, sum: string, name: string) => `${what} lebih ${sum} (${name})`,
    comma: ', ',
    countedBy: (name: string) => `dihitung ${name}`,
    uncounted: 'Ada laci yang belum dihitung.',
    changed: (date: string, sum: string, told: string | null) =>
      `Uang diterima ${date}: ${sum}${told ? ` (tadinya ${told})` : ''}`,
    change: 'Atur pesan ini di Meradin: Pengaturan, Akun.',
  },
  en: {
    until: (date: string, time: string) => `${date}, until ${time}`,
    received: (sum: string) => `Money received: ${sum}`,
    sales: (sum: string, n: number, average: string) =>
      `Sales: ${sum}${n > 0 ? `, ${n} ${n === 1 ? 'sale' : 'sales'}, ${average} on average` : ''}`,
    ahead: (sum: string) => `Paid ahead: ${sum}`,
    debts: (sum: string) => `Debts paid: ${sum}`,
    unpaid: (sum: string) => `Not paid yet (on account): ${sum}`,
    used: (sum: string) => `From balances, deposits, points, vouchers: ${sum}`,
    refunds: (sum: string) => `Refunds: ${sum}`,
    cash: 'Cash',
    short: (what: string, sum: string, name: string) => `${what} ${sum} short (${name})`,
    over: (what: string, sum: string, name: string) => `${what} ${sum} over (${name})`,
    comma: ', ',
    countedBy: (name: string) => `counted by ${name}`,
    uncounted: 'A drawer hasn’t been counted yet.',
    changed: (date: string, sum: string, told: string | null) =>
      `Money received on ${date}: ${sum}${told ? ` (it was ${told})` : ''}`,
    change: 'Change these messages in Meradin: Settings, Account.',
  },
  zh: {
    until: (date: string, time: string) => `${date}，截至 ${time}`,
    received: (sum: string) => `实收金额：${sum}`,
    sales: (sum: string, n: number, average: string) =>
      `销售额：${sum}${n > 0 ? `，${n} 笔，平均每笔 ${average}` : ''}`,
    ahead: (sum: string) => `预付：${sum}`,
    debts: (sum: string) => `还款：${sum}`,
    unpaid: (sum: string) => `未付（赊账）：${sum}`,
    used: (sum: string) => `用余额、订金、积分、代金券：${sum}`,
    refunds: (sum: string) => `退款：${sum}`,
    cash: '现金',
    short: (what: string, sum: string, name: string) => `${what}少 ${sum}（${name}）`,
    over: (what: string, sum: string, name: string) => `${what}多 ${sum}（${name}）`,
    comma: '，',
    countedBy: (name: string) => `由${name}清点`,
    uncounted: '有钱箱尚未清点。',
    changed: (date: string, sum: string, told: string | null) =>
      `${date}实收金额：${sum}${told ? `（原为 ${told}）` : ''}`,
    change: '可在 Meradin 的“设置”>“账号”中更改此消息。',
  },
} satisfies Record<ContactLocale, object>;
