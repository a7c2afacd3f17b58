import { serviceBookingLineDuration } from '@meradin/domain/booking/bookable';
import { pickName } from '@meradin/domain/catalog/localizedName';
import { type ContactLocale, LOCALES } from '@meradin/domain/contact/contactLocale';
import { formatNumber } from '@meradin/domain/money/formatIDR';
import { bookingOn } from '@meradin/domain/outlet/serviceFeatures';
import { rentalLowestHour } from '@meradin/domain/rental/setup/lowestHour';
import { utcOffsetOf } from '@meradin/domain/schedule/outletOffset';
import { clockMinutes } from '@meradin/domain/text/clockMinutes';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { RentalConfig } from '@meradin/wire/rental/rentalConfig';
import { bookableItems } from '../booking/bookedLines.ts';
import { hoursOf, settingsOf } from '../booking/bookingSettings.ts';
import type { Db } from '../core/store/store.ts';
import { rentalOutlets } from '../rental/configRows.ts';
import { rentalConfigOf } from '../rental/configStore.ts';
import { floorTables } from '../tables/tables.ts';
import { settingsOf as siteSettingsOf } from './siteSettings.ts';
import { SITE_TEXTS } from './siteTexts.ts';
import { clockText, dayOn, hoursText } from './siteTimes.ts';
import type { Shop } from './siteVisit.ts';
import { visitPrices } from './visitPrices.ts';

const MINUTE_MS = 60_000;
const DAY = 1440;
const DAYS = 14;
const STEP = 30;
/** Of those who never close, or haven't said when. */
const [OPENS, CLOSES] = [600, 1320];
/** Whoever comes later doesn't get to order. */
const LAST_GUESTS = 60;
const LENGTHS = [60, 120, 180, 240, 300, 360];

interface Choice {
  value: string;
  label: string;
}

interface Kind extends Choice {
  /** How many of a day's last clocks are too late for it. */
  late?: number;
}

/** What guests can ask to be kept for them. */
export interface Offer {
  /** With the first and the last half hour at which somebody may come. */
  days: (Choice & { from: string; to: string })[];
  clocks: Choice[];
  /** Of what is rented by the hour: the classes, and for how long. Of appointments: the services. */
  kinds?: Kind[];
  lengths?: Choice[];
}

/** In minutes of the day. The hours after midnight still belong to the evening, where people look for them: 1470 is half past midnight. */
interface Span {
  from: number;
  to: number;
}

/** Undefined where there are no tables. */
export function tableOffer({ db, outlet }: Shop, lang: ContactLocale, now: string): Offer | undefined {
  const { feature_enabled, units } = rentalConfigOf(db);
  // A broken court is no table either.
  const rented = new Set(feature_enabled ? units.map(({ table_id }) => table_id) : []);
  const tables = db.list(floorTables, { outlet_id: outlet.id, archived_at: null });
  if (!tables.some(({ id }) => !rented.has(id))) return undefined;
  const span = spanOf(clockMinutes(outlet.opens_at) ?? OPENS, clockMinutes(outlet.closes_at) ?? CLOSES);
  return offerOf(outlet, { lang, now }, () => span ?? spanOf(OPENS, CLOSES));
}

/** Undefined where nothing is rented by the hour. */
export function unitOffer({ db, outlet }: Shop, lang: ContactLocale, now: string): Offer | undefined {
  const unitOf = new Map(unitsAt(db, outlet).map(({ kelas_id, table_id }) => [kelas_id, table_id]));
  if (unitOf.size === 0) return undefined;
  const { perHour } = SITE_TEXTS[lang];
  const config = rentalConfigOf(db);
  const kinds = config.kelas
    .filter(({ id }) => unitOf.has(id))
    .map(({ id }) => {
      const price = rentalLowestHour(config, unitOf.get(id)!, Date.parse(now) / 1000);
      const about = price === null ? '' : `, ${perHour.replace('{price}', formatNumber(price))}`;
      return { value: id, label: kindName(config, id) + about };
    });
  const lengths = LENGTHS.map((minutes) => ({ value: String(minutes), label: hoursText(minutes, lang) }));
  return { ...offerOf(outlet, { lang, now }, playHours(db, outlet)), kinds, lengths };
}

/** Where people cook, a pause is about food to be fetched. */
export const takesNoVisits = ({ db, outlet }: Shop): boolean =>
  outlet.vertical !== 'fnb' && siteSettingsOf(db, outlet.id).paused;

/** Undefined where nobody serves by appointment. */
export function visitOffer(shop: Shop, lang: ContactLocale, now: string): Offer | undefined {
  const { db, outlet } = shop;
  if (takesNoVisits(shop)) return undefined;
  const { lead_min: leadMin, horizon_days: horizon } = settingsOf(db, outlet.id);
  const kinds = bookingOn(outlet) ? bookableItems(db, outlet) : [];
  if (kinds.length === 0) return undefined;
  const { days, fallback } = hoursOf(db, outlet);
  const spanOn = (weekday: number) => {
    const own = days.find((day) => day.weekday === weekday);
    const hours = own ?? fallback;
    return !hours || own?.closed ? undefined : spanOf(hours.open_min, hours.close_min);
  };
  const priceOf = visitPrices(db, outlet, kinds);
  const priceText = (item: CatalogItem) => {
    const { lowest, costsMore } = priceOf(item);
    const price = formatNumber(lowest);
    return costsMore ? SITE_TEXTS[lang].lowest.replace('{price}', price) : price;
  };
  const offer = offerOf(outlet, { lang, now, leadMin, horizon }, spanOn);
  return {
    ...offer,
    kinds: kinds
      .map((item) => ({
        value: item.id,
        label: `${pickName(item, LOCALES[lang])}, ${priceText(item)}`,
        late: Math.max(0, Math.ceil((leastMinutes(item) - LAST_GUESTS) / STEP)),
      }))
      .filter((kind) => offer.days.length === 0 || offer.days.some((day) => fits(day, kind, day.from))),
  };
}

/** Of its shortest size: which one it is to be is said at the till. */
function leastMinutes({ duration_minutes, variants = [] }: CatalogItem): number {
  const sizes = variants.length > 0 ? variants.map((size) => size.duration_minutes) : [undefined];
  const known = sizes.flatMap((own) => serviceBookingLineDuration(own, duration_minutes) ?? []);
  return known.length > 0 ? Math.min(...known) : LAST_GUESTS;
}

/** Whether somebody may come at that clock, and is served before the outlet closes. */
export const fits = ({ from, to }: Offer['days'][number], kind: Kind | undefined, clock: string): boolean =>
  from <= clock && minutesInto(clock) <= minutesInto(to) - (kind?.late ?? 0) * STEP;

/** "Billiard VIP": each kind has a regular class. */
export function kindName({ kelas, categories }: RentalConfig, id: string): string {
  const own = kelas.find((each) => each.id === id);
  const category = categories.find((each) => each.id === own?.category_id);
  return [category?.name, own?.name].filter(Boolean).join(' ');
}

/** What can be rented there now or later. */
export function unitsAt(db: Db, { id }: Outlet) {
  const { feature_enabled, units } = rentalConfigOf(db);
  return feature_enabled
    ? units.filter(({ outlet_id, maintenance_at }) => outlet_id === id && !maintenance_at)
    : [];
}

/** By weekday, 1 for Monday. Without hours of their own, units are rented while the outlet is open. */
function playHours(db: Db, outlet: Outlet): (weekday: number) => Span | undefined {
  const { hours = [] } = db.find(rentalOutlets, outlet.id) ?? {};
  const always = { from: 0, to: DAY - STEP };
  if (hours.length === 0) {
    const [opens, closes] = [clockMinutes(outlet.opens_at), clockMinutes(outlet.closes_at)];
    const usual = opens === null || closes === null ? always : (spanOf(opens, closes) ?? always);
    return () => usual;
  }
  return (weekday) => {
    const day = hours.find((each) => each.weekday === weekday);
    if (!day || day.closed) return undefined;
    return spanOf(day.open_min, day.close_min) ?? always;
  };
}

/** Undefined for what never closes. */
function spanOf(opens: number, closes: number): Span | undefined {
  if (opens === closes) return undefined;
  return {
    from: Math.ceil(opens / STEP) * STEP,
    to: Math.floor(((closes > opens ? closes : closes + DAY) - LAST_GUESTS) / STEP) * STEP,
  };
}

function offerOf(
  outlet: Outlet,
  {
    lang,
    now,
    leadMin = 0,
    horizon = DAYS,
  }: { lang: ContactLocale; now: string; leadMin?: number; horizon?: number },
  spanOn: (weekday: number) => Span | undefined,
): Offer {
  const wall = Date.parse(now) + utcOffsetOf(outlet) * MINUTE_MS;
  const soonest = (Math.floor(wall / MINUTE_MS) % DAY) + leadMin;
  // After midnight, the evening before goes on until it is over.
  const days = Array.from({ length: Math.min(DAYS, horizon + 1) + 1 }, (_, at) => {
    const ahead = at - 1;
    const day = new Date(wall + ahead * DAY * MINUTE_MS);
    const span = spanOn(day.getUTCDay() || 7);
    if (!span) return undefined;
    const next = (Math.floor((soonest - ahead * DAY) / STEP) + 1) * STEP;
    return { day, ahead, from: Math.max(span.from, next), to: span.to };
  }).filter((each) => each !== undefined && each.from <= each.to) as (Span & { day: Date; ahead: number })[];
  const [first, last] = [Math.min(...days.map(({ from }) => from)), Math.max(...days.map(({ to }) => to))];
  const clocks = Array.from({ length: days.length && (last - first) / STEP + 1 }, (_, at) =>
    clockOf(first + at * STEP),
  );
  return {
    days: days.map(({ day, ahead, from, to }) => ({
      value: day.toISOString().slice(0, 10),
      label: dayOn(outlet, new Date(Date.parse(now) + ahead * DAY * MINUTE_MS), lang),
      from: clockOf(from),
      to: clockOf(to),
    })),
    clocks: clocks.map((value) => ({ value, label: clockLabel(value, lang) })),
  };
}

const clockOf = (minute: number): string =>
  [Math.floor(minute / 60), minute % 60].map((part) => String(part).padStart(2, '0')).join(':');

/** How far a clock is into its day; "24:30" is half past midnight. */
export function minutesInto(clock: string): number {
  const [hours = 0, minutes = 0] = clock.split(':').map(Number);
  return hours * 60 + minutes;
}

function clockLabel(clock: string, lang: ContactLocale): string {
  const minute = minutesInto(clock);
  const shown = clockText(clockOf(minute % DAY), lang);
  return minute < DAY ? shown : SITE_TEXTS[lang].afterMidnight.replace('{time}', shown);
}
