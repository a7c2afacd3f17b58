import type { ContactLocale } from '@meradin/domain/contact/contactLocale';
import type { SitePlaced } from '@meradin/wire/guests/siteOrders';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { orders } from '../bills/rows.ts';
import type { Db } from '../core/store/store.ts';
import type { SiteRequestRow } from './siteRows.ts';
import { SITE_TEXTS } from './siteTexts.ts';
import { dayOn, wallClock } from './siteTimes.ts';
import { hasLapsed } from './siteView.ts';

interface Reader {
  outlet: Outlet;
  lang: ContactLocale;
  now: string;
}

/** What became of an order, for whoever sent it. */
export function placedAnswer(db: Db, request: SiteRequestRow, { outlet, lang, now }: Reader): SitePlaced {
  const text = SITE_TEXTS[lang];
  const at = (time: string) => wallClock(outlet, time, lang);
  if (request.kind !== 'food_order') return reservationAnswer(request, { outlet, lang, now });
  if (hasLapsed(request, now))
    return { state: 'expired', title: text.expiredTitle, about: text.expiredAbout };
  if (request.status === 'open') {
    const about = text.openAbout.replace('{time}', at(request.expires_at ?? request.wanted_at));
    return { state: 'open', title: text.openTitle, about };
  }
  const order = request.order_id ? db.find(orders, request.order_id) : undefined;
  // Also what was cancelled at the till later on: nobody should come for it.
  if (!order || order.status === 'voided') {
    return { state: 'declined', title: text.declinedTitle, about: request.reason ?? '' };
  }
  const about = text.acceptedAbout
    .replace('{number}', order.order_number)
    .replace('{time}', at(request.wanted_at));
  return { state: 'accepted', title: text.acceptedTitle, about };
}

function reservationAnswer(request: SiteRequestRow, { outlet, lang, now }: Reader): SitePlaced {
  const text = SITE_TEXTS[lang];
  const { status, wanted_at, party_size = 1, reason } = request;
  if (hasLapsed(request, now)) return { state: 'expired', title: text.expiredTitle, about: '' };
  if (status === 'declined') return { state: 'declined', title: text.noTableTitle, about: reason ?? '' };
  const day = dayOn(outlet, wanted_at, lang);
  const about = text.tableAbout
    .replace('{day}', day)
    .replace('{time}', wallClock(outlet, wanted_at, lang))
    .replace('{n}', String(party_size));
  return status === 'open'
    ? { state: 'open', title: text.openTitle, about: `${about}\n${text.tableOpen}` }
    : { state: 'accepted', title: text.tableTitle, about };
}
