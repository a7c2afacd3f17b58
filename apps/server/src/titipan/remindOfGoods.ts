/*
 * Writes to customers whose goods stand ready, as a timed job. For each outlet that isn't archived
 * or in its quiet hours, it goes through the ready dropoffs, lets dueNotice choose between a
 * reminder and a final notice by the days passed, and has send write the message. A time stamp on
 * the state row records what went out, so that the next run doesn't repeat it. A callback handed
 * over with the message can put the earlier stamp back.
 */
import { isQuietHour } from '@meradin/domain/booking/reminderTime';
import type { ContactLocale } from '@meradin/domain/contact/contactLocale';
import { titipanContactTexts } from '@meradin/domain/contact/titipanContactTexts';
import { waPhone } from '@meradin/domain/contact/waMeLink';
import { utcOffsetOf } from '@meradin/domain/schedule/outletOffset';
import { shortNota } from '@meradin/domain/titipan/notaNumber';
import { daysToFetch } from '@meradin/domain/titipan/unclaimed';
import { DEFAULT_REMINDER_DAYS, daysReady } from '@meradin/domain/titipan/waiting';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { changeOrder } from '../bills/announce.ts';
import { orders } from '../bills/rows.ts';
import { settingsOf } from '../booking/bookingSettings.ts';
import { lineWithoutLinks } from '../core/plainLine.ts';
import type { TimedCall, TimedJob } from '../core/timer.ts';
import { messageLocale } from '../customers/tellCustomer.ts';
import { outlets } from '../outlet/outlets.ts';
import { shopNameOf } from '../outlet/shopNameOf.ts';
import { type TitipanStateRow, titipanStates } from './rows.ts';
import { titipanRows } from './titipanRows.ts';
import { titipanSettings } from './titipanSettings.ts';

/** A server that was off for longer, or a setting of today, doesn't write to everybody of last year. */
const LATE_DAYS = 2;

const LAST: Record<ContactLocale, string> = {
  id: 'Ini pemberitahuan terakhir.',
  en: 'This is the last notice.',
  zh: '这是最后一次通知。',
};

type Stamp = 'reminder_sent_at' | 'final_notice_sent_at';

/** Reminds customers of what has been ready for so many days, and tells them when the shop waits no longer. */
export const remindOfGoods: TimedJob = {
  name: 'reminders of what customers have left',
  run(call) {
    const { db, now } = call;
    for (const outlet of db.list(outlets, { archived_at: null })) {
      const { quiet_from, quiet_until } = settingsOf(db, outlet.id);
      const offsetMin = utcOffsetOf(outlet);
      // Nothing is stamped for an outlet that is skipped, so a run after the quiet hours still
      // finds its notices due, within LATE_DAYS.
      if (isQuietHour(Date.parse(now), quiet_from, quiet_until, offsetMin)) continue;
      const rules: TitipanSettings = db.find(titipanSettings, outlet.id)?.settings ?? {};
      for (const state of db.list(titipanStates, {
        outlet_id: outlet.id,
        kind: 'dropoff',
        status: 'ready',
      })) {
        // Bags may be fetched in parts; once all have left there is nothing to remind of.
        if (state.bags_collected >= state.bags) continue;
        const days = daysReady(state, { now: Date.parse(now), offsetMin });
        const due = dueNotice(state, rules, days);
        if (due) send(call, outlet, state, { due, days, note: rules.unclaimed_note ?? '' });
      }
    }
  },
};

function dueNotice(state: TitipanStateRow, rules: TitipanSettings, days: number): Stamp | null {
  const { reminder_days = DEFAULT_REMINDER_DAYS } = rules;
  // With after at 3, days 3 and 4 are due and day 5 is too late; zero turns the notice off.
  const isDue = (after: number, stamp: Stamp) =>
    after > 0 &&
    days >= after &&
    days < after + LATE_DAYS &&
    // What was taken back and is ready again begins anew.
    (state[stamp] ?? '') < state.status_changed_at;
  // The final notice is asked for first, so it is the one that goes out when both are due.
  if (isDue(daysToFetch(state, rules), 'final_notice_sent_at')) return 'final_notice_sent_at';
  return isDue(reminder_days, 'reminder_sent_at') ? 'reminder_sent_at' : null;
}

function send(
  call: TimedCall,
  outlet: Outlet,
  state: TitipanStateRow,
  { due, days, note }: { due: Stamp; days: number; note: string },
): void {
  const { db, now, settings, writeToCustomer } = call;
  const to = waPhone(state.customer_phone);
  // Without a number to write to, nothing is stamped either.
  if (!to) return;
  const [row] = titipanRows(db, [state], { serverUrl: settings.url, now });
  const locale = messageLocale(outlet);
  const texts = titipanContactTexts({
    locale,
    businessType: outlet.business_type ?? null,
    daysReady: days,
    itemDesc: lineWithoutLinks(state.item_desc ?? '', 60),
    // All of it was typed, and the message goes out in our name.
    customerName: lineWithoutLinks(row!.customer_name, 60),
    outletName: shopNameOf(db, outlet),
    nota: shortNota(state.nota_number),
    balanceMinor: row!.balance_minor,
  });
  const { text } = texts.find(({ kind }) => kind === 'reminder')!;
  const whole =
    due === 'final_notice_sent_at'
      ? [text, LAST[locale], lineWithoutLinks(note)].filter(Boolean).join(' ')
      : text;
  // The callback compares with the time of this run: if another notice has been stamped since, or
  // the row is gone, it changes nothing.
  const isTold = writeToCustomer(to, whole, (later) => {
    // Nobody gives away what its owner wasn't told of.
    if (later.db.find(titipanStates, state.id)?.[due] !== now) return;
    // Here state is still the row from before the stamp, so this restores the earlier time or
    // none, and the notice can fall due again.
    later.db.update(titipanStates, state.id, { [due]: state[due] ?? null });
    changeOrder({ ...later, now }, later.db.get(orders, state.id));
  });
  // Without a stamp the next run tries again, for as long as the notice is due.
  if (!isTold) return;
  db.update(titipanStates, state.id, { [due]: now });
  changeOrder(call, db.get(orders, state.id));
}
