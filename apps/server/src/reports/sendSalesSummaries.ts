import { isDeepStrictEqual } from 'node:util';
import { type ContactLocale, contactLocale, LOCALES } from '@meradin/domain/contact/contactLocale';
import { formatIDR } from '@meradin/domain/money/formatIDR';
import { addDays } from '@meradin/domain/schedule/businessDay';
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
import type { Message } from '../core/sender.ts';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';
import type { TimedCall, TimedJob } from '../core/timer.ts';
import { businessDate } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { nameOfMethod } from '../payment/paymentCatalog.ts';
import { openShiftAt, type ShiftRow } from '../shift/shiftRows.ts';
import { isUncounted } from '../shift/uncounted.ts';
import { countedClose } from './countedClose.ts';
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
  }),
);

/** Several owners hear of the same day. */
const sumsOfDay = oncePerSpan(salesSummary);

/** Owners who are away hear what each of their outlets took in, as soon as its day is over. */
export const sendSalesSummaries: TimedJob = {
  name: 'sums of the day',
  run(call) {
    const { db, now, accountOf } = call;
    if (db.get(tenants, db.tenantId!).suspended_at) return;
    const readers = summaryReadersIn(db).flatMap((user) => {
      const account = accountOf(user);
      const messages = messagesTo(call, account, summaryWays(db, user, account));
      return messages.length > 0 ? [{ id: user.id, messages }] : [];
    });
    if (readers.length === 0) return;
    for (const outlet of db.list(outlets, { archived_at: null })) {
      const { day, until } = endedDay(db, outlet, now);
      const span = { outlets: [outlet], from: day, to: day };
      for (const reader of readers) {
        const id = `${outlet.id} ${reader.id}`;
        const last = db.find(sentSummaries, id);
        // Some close the day, and open again: what they took in then is told, too.
        const isOpenAgain = last?.day === day && last.until !== null && (!until || until > last.until);
        if (last && last.day >= day && !isOpenAgain) continue;
        const sums = sumsOfDay(db, span);
        const { transactions_count, refund_count, received_minor } = sums;
        const told = { transactions_count, refund_count, received_minor };
        if (last) db.update(sentSummaries, id, { day, until, told });
        else db.insert(sentSummaries, { id, day, until, told });
        if (isDeepStrictEqual(told, (isOpenAgain && last.told) || NOTHING)) continue;
        const textIn = summaryOf(db, outlet, day, { sums, until });
        for (const { locale, ...to } of reader.messages) call.send({ ...to, text: textIn(locale) });
      }
    }
  },
};

type Ways = ReturnType<typeof summaryWays>;
type Addressed = Omit<Message, 'text'> & { locale: ContactLocale };

/** Nobody, while WhatsApp is down: it waits, unless there is an address, too. */
function messagesTo(
  { whatsApp }: TimedCall,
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

function summaryOf(
  db: Db,
  outlet: Outlet,
  day: string,
  { sums, until }: { sums: SalesSummary; until: string | null },
): (locale: ContactLocale) => string {
  const shifts = closedShifts(db, outlet, day, day);
  const off = shifts.flatMap((shift) => differencesOf(db, outlet, shift));
  const [place, business] = [outlet.name, db.get(tenants, db.tenantId!).display_name].map((typed) =>
    lineWithoutLinks(typed, 60),
  );
  return (locale) => {
    const text = TEXTS[locale];
    const written = (about: Intl.DateTimeFormatOptions, at: number) =>
      new Intl.DateTimeFormat(LOCALES[locale], { ...about, timeZone: 'UTC' }).format(at);
    const date = written({ weekday: 'long', day: 'numeric', month: 'long' }, Date.parse(day));
    const clock = { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' } as const;
    return [
      place === business ? place : `${place} (${business})`,
      until ? text.until(date, written(clock, Date.parse(until) + utcOffsetOf(outlet) * 60_000)) : date,
      text.received(formatIDR(sums.received_minor)),
      text.sales(
        formatIDR(sums.gross_sales_minor),
        sums.transactions_count,
        formatIDR(sums.average_ticket_minor),
      ),
      sums.unpaid_minor > 0 && text.unpaid(formatIDR(sums.unpaid_minor)),
      sums.refund_amount_minor > 0 && text.refunds(formatIDR(sums.refund_amount_minor)),
      ...off.map(({ method, amount, by }) =>
        text[amount < 0 ? 'short' : 'over'](
          method ? nameOfMethod(method, LOCALES[locale]) : text.cash,
          formatIDR(Math.abs(amount)),
          lineWithoutLinks(by, 60),
        ),
      ),
      shifts.some(isUncounted) && text.uncounted,
      text.change,
    ]
      .filter(Boolean)
      .join('\n');
  };
}

/** What the drawer had more or less than it should, and then what terminals and wallets had. */
function differencesOf(
  db: Db,
  outlet: Outlet,
  shift: ShiftRow,
): { method?: string; amount: number; by: string }[] {
  const takings = shift.figures && { ...shift.figures, noncash_reconcile: NONCASH_CLASSES };
  const compared = (takings && localReconciliation(takings, shift.noncash_counts)) ?? [];
  const by = db.find(users, shift.closed_by_user_id ?? shift.cashier_user_id)?.display_name ?? '';
  return [
    ...countedClose(db, outlet, shift).map(({ variance_minor: amount }) => ({ amount, by })),
    ...frozenReconRows(compared).map(({ method, diff }) => ({ method, amount: diff ?? 0, by })),
  ].filter(({ amount }) => amount !== 0);
}

const TEXTS = {
  id: {
    until: (date: string, time: string) => `${date}, sampai ${time}`,
    received: (sum: string) => `Uang diterima: ${sum}`,
    sales: (sum: string, n: number, average: string) =>
      `Penjualan: ${sum}${n > 0 ? `, ${n} transaksi, rata-rata ${average}` : ''}`,
    unpaid: (sum: string) => `Belum dibayar (utang): ${sum}`,
    refunds: (sum: string) => `Refund: ${sum}`,
    cash: 'Kas',
    short: (what: string, sum: string, name: string) => `${what} kurang ${sum} (${name})`,
    over: (what: string, sum: string, name: string) => `${what} lebih ${sum} (${name})`,
    uncounted: 'Ada laci yang belum dihitung.',
    change: 'Atur pesan ini di Meradin: Pengaturan, Akun.',
  },
  en: {
    until: (date: string, time: string) => `${date}, until ${time}`,
    received: (sum: string) => `Money received: ${sum}`,
    sales: (sum: string, n: number, average: string) =>
      `Sales: ${sum}${n > 0 ? `, ${n} ${n === 1 ? 'sale' : 'sales'}, ${average} on average` : ''}`,
    unpaid: (sum: string) => `Not paid yet (on account): ${sum}`,
    refunds: (sum: string) => `Refunds: ${sum}`,
    cash: 'Cash',
    short: (what: string, sum: string, name: string) => `${what} ${sum} short (${name})`,
    over: (what: string, sum: string, name: string) => `${what} ${sum} over (${name})`,
    uncounted: 'A drawer hasn’t been counted yet.',
    change: 'Change these messages in Meradin: Settings, Account.',
  },
  zh: {
    until: (date: string, time: string) => `${date}，截至 ${time}`,
    received: (sum: string) => `实收金额：${sum}`,
    sales: (sum: string, n: number, average: string) =>
      `销售额：${sum}${n > 0 ? `，${n} 笔，平均每笔 ${average}` : ''}`,
    unpaid: (sum: string) => `未付（赊账）：${sum}`,
    refunds: (sum: string) => `退款：${sum}`,
    cash: '现金',
    short: (what: string, sum: string, name: string) => `${what}少 ${sum}（${name}）`,
    over: (what: string, sum: string, name: string) => `${what}多 ${sum}（${name}）`,
    uncounted: '有钱箱尚未清点。',
    change: '可在 Meradin 的“设置”>“账号”中更改此消息。',
  },
} satisfies Record<ContactLocale, object>;
