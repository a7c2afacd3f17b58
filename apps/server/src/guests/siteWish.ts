import { pickName } from '@meradin/domain/catalog/localizedName';
import type { ContactLocale } from '@meradin/domain/contact/contactLocale';
import { normalizeIDPhone } from '@meradin/domain/contact/normalizeIDPhone';
import type { SiteOrder } from '@meradin/wire/guests/siteOrders';
import type { Static } from 'typebox';
import { plainLine } from '../core/plainLine.ts';
import { totalChanged, troubleText } from './basketAnswer.ts';
import { type BasketLine, priceBasket } from './guestBasket.ts';
import { whoServes } from './guestOrder.ts';
import { type SiteRequestRow, siteRequests } from './siteRows.ts';
import { isBlocked, settingsOf } from './siteSettings.ts';
import { SITE_TEXTS } from './siteTexts.ts';
import { clockText, pickupTimes } from './siteTimes.ts';
import { hasLapsed } from './siteView.ts';
import type { Shop } from './siteVisit.ts';

/** That wait for an answer: more is a joke, or nobody could cook it. */
const OPEN_OF_PHONE = 2;
const OPEN_OF_OUTLET = 40;
/** Enough for a family, and too few to keep others out. */
const OPEN_OF_ADDRESS = 5;
const NAME_MAX = 40;

/** None while nobody is there to answer. */
export function timesFor({ db, outlet }: Shop, now: Date, late = 0): Date[] {
  const { paused, lead_minutes } = settingsOf(db, outlet.id);
  // Of a salon people book an hour, and fetch nothing.
  return paused || outlet.vertical !== 'fnb' || !whoServes(db, outlet, now)
    ? []
    : pickupTimes(outlet, lead_minutes - late, now);
}

export function closedText({ db, outlet }: Shop, lang: ContactLocale, now: Date): string {
  const { closed, hours, later } = SITE_TEXTS[lang];
  // It should be open by now: its hours would only puzzle who reads them.
  if (pickupTimes(outlet, settingsOf(db, outlet.id).lead_minutes, now).length > 0)
    return `${closed} ${later}`;
  const clocks = [outlet.opens_at, outlet.closes_at].map((time) => time && clockText(time, lang));
  // Who never closes says the same hour twice.
  if (!clocks.every(Boolean) || clocks[0] === clocks[1]) return closed;
  return `${closed} ${hours.replace('{from}', clocks[0]!).replace('{to}', clocks[1]!)}`;
}

/** Somebody reads the menu, thinks, and types their name: a time that was possible then still is. */
const THINKING_MINUTES = 10;

type Wish = Pick<SiteRequestRow, keyof Contact | 'wanted_at' | 'quote_total_minor' | 'lines' | 'bill_lines'>;

/** What the guest asks for, or why it can't be had. */
export function wishOf(
  shop: Shop,
  body: Static<typeof SiteOrder>,
  { lang, now, address_hash }: Omit<Asked, 'kind'>,
): Wish | { trouble: string } {
  const { db, outlet } = shop;
  const text = SITE_TEXTS[lang];
  const time = new Date(now);
  const [soonest] = timesFor(shop, time);
  if (!soonest) return { trouble: closedText(shop, lang, time) };

  const contact = contactOf(shop, body, { kind: 'food_order', lang, now, address_hash });
  if ('trouble' in contact) return contact;

  const wanted_at = new Date(body.wanted_at ?? soonest).toISOString();
  const isPossible =
    !body.wanted_at ||
    timesFor(shop, time, THINKING_MINUTES).some((possible) => possible.toISOString() === wanted_at);
  if (!isPossible) return { trouble: text.timePassed };

  const basket = priceBasket(db, outlet, body.lines, time, {
    channel: 'takeaway',
    hours: [new Date(wanted_at)],
  });
  if (basket.kind !== 'priced') return { trouble: troubleText(basket, lang) };
  const changed = totalChanged(basket, body.total, lang);
  if (changed) return changed;
  return { ...contact, wanted_at, quote_total_minor: basket.totals.totalRounded, ...siteLines(basket.lines) };
}

interface Typed {
  name: string;
  phone: string;
}

interface Asked {
  kind: SiteRequestRow['kind'];
  lang: ContactLocale;
  now: string;
  address_hash: string;
}

type Contact = Pick<SiteRequestRow, 'contact_name' | 'contact_phone' | 'address_hash'>;

/** Whom to answer, or why this person has to wait. */
export function contactOf(
  { db, outlet }: Shop,
  body: Typed,
  { kind, lang, now, address_hash }: Asked,
): Contact | { trouble: string } {
  const text = SITE_TEXTS[lang];
  const contact_name = plainLine(body.name, NAME_MAX);
  if (contact_name === '') return { trouble: text.nameMissing };
  const contact_phone = normalizeIDPhone(body.phone);
  if (!contact_phone) return { trouble: text.phoneWrong };
  if (isBlocked(db, contact_phone)) return { trouble: text.blocked };

  const waiting = db
    .list(siteRequests, { outlet_id: outlet.id, status: 'open', kind })
    .filter((request) => !hasLapsed(request, now));
  const ofPhone = waiting.filter((request) => request.contact_phone === contact_phone);
  if (ofPhone.length >= OPEN_OF_PHONE) return { trouble: text.waits };
  const ofAddress = waiting.filter((request) => request.address_hash === address_hash);
  if (ofAddress.length >= OPEN_OF_ADDRESS) return { trouble: text.othersWait };
  if (waiting.length >= OPEN_OF_OUTLET) return { trouble: text.busy };
  return { contact_name, contact_phone, address_hash };
}

/** For those who answer, and for the bill. */
export const siteLines = (lines: readonly BasketLine[]): Pick<SiteRequestRow, 'lines' | 'bill_lines'> => ({
  lines: lines.map(lineOf),
  bill_lines: lines.map(({ bill }) => bill),
});

/** As the tills read it, in the words of the business. */
function lineOf({ dish, size, options, bill }: BasketLine) {
  const nameOf = (named: { name_localized?: Record<string, string> }) => pickName(named, 'id-ID');
  const { note } = bill;
  return {
    name: dish.sizes.length > 1 ? `${nameOf(dish.item)} ${nameOf(size.size)}` : nameOf(dish.item),
    quantity: bill.quantity,
    item_id: dish.item.id,
    variant_id: size.size.id,
    line_total_quoted: bill.unit_price_minor * bill.quantity,
    ...(options.length > 0 && { modifier_names: options.map(nameOf) }),
    ...(note && { note }),
  };
}
