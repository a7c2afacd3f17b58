import { localIDPhone } from '@meradin/domain/contact/localIDPhone';
import { shopName } from '@meradin/domain/contact/shopName';
import { waMeLink } from '@meradin/domain/contact/waMeLink';
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import type { SiteRequest } from '@meradin/wire/guests/siteRequests';
import { getPairing } from '../api/device/pairing';
import { clockNow } from '../api/http/serverClock';
import { getOutlet, outletUtcOffsetMin } from '../api/outlet/outlets';
import { cachedTenantDisplayName } from '../api/session/me';
import { fmtWall } from '../kit/format/clock';
import { fmtIDR } from '../kit/format/money';

/** Guests are written to in the country's language, whatever the till's is. */
const LOCALE = 'id-ID';

export const clockOf = ({ outlet_id }: SiteRequest, at: string, locale = LOCALE): string =>
  fmtWall(Date.parse(at), outletUtcOffsetMin(outlet_id), locale);

const shopOf = ({ outlet_id }: SiteRequest): string =>
  shopName(cachedTenantDisplayName(getPairing()?.tenantId ?? ''), getOutlet(outlet_id)?.name ?? '') ||
  'toko kami';

/** "0812-3456-7890" */
export const prettyPhone = (phone: string): string =>
  localIDPhone(phone).replace(/^(0\d{3})(\d{3,4})(\d{3,})$/, '$1-$2-$3');

/** Asks a guest before anything is cooked. */
export function siteFoodCheckWhatsApp(request: SiteRequest): string | null {
  const { contact_name: name, quote_total_minor = 0 } = request;
  const total = fmtIDR(quote_total_minor);
  const at = clockOf(request, request.wanted_at);
  return waMeLink(
    request.contact_phone,
    `Halo Kak ${name}, ini ${shopOf(request)}. Pesanan Anda lewat situs: total sekitar ${total}, ambil jam ${at}. Sudah benar?`,
  );
}

/** "Jumat, 25 Desember pukul 19.00" */
export function whenOf({ outlet_id, wanted_at }: SiteRequest, locale = LOCALE): string {
  const wall = Date.parse(wanted_at) + outletUtcOffsetMin(outlet_id) * 60_000;
  const options = { weekday: 'long', day: 'numeric', month: 'long', timeZone: 'UTC' } as const;
  const clock = fmtWall(wall, 0, locale);
  const day = new Intl.DateTimeFormat(locale, options).format(wall);
  return locale === LOCALE ? `${day} pukul ${clock}` : `${day} ${clock}`;
}

/** When an order is fetched: the hour, and the day unless that is today. */
export function pickupOf(request: SiteRequest, locale = LOCALE): string {
  const clock = outletClock(getOutlet(request.outlet_id));
  const isToday = businessToday(Date.parse(request.wanted_at), clock) === businessToday(clockNow(), clock);
  return isToday ? clockOf(request, request.wanted_at, locale) : whenOf(request, locale);
}

export const isFood = ({ kind }: SiteRequest): boolean => kind === 'food_order';
/** A table to eat at is reserved; an hour of somebody's work, or on a court, is booked. */
export const isBooking = ({ kind }: SiteRequest): boolean => !!NOUNS[kind];

const NOUNS: Partial<Record<SiteRequest['kind'], string>> = {
  rental_booking: 'booking meja',
  service_booking: 'booking',
};
const nounOf = ({ kind }: SiteRequest) => NOUNS[kind] ?? 'reservasi';

interface Reply {
  outcome: 'accepted' | 'declined';
  reason?: string | undefined;
  orderNumber?: string | undefined;
}

/** What a guest is told whose page is closed by now. */
export function siteRequestWhatsApp(request: SiteRequest, reply: Reply): string | null {
  const text = isFood(request) ? foodReply(request, reply) : bookingReply(request, reply);
  return waMeLink(request.contact_phone, `Halo ${request.contact_name}, ${text}`);
}

const because = (reason?: string) => (reason ? `: ${reason}` : '');

function foodReply(request: SiteRequest, { outcome, reason, orderNumber }: Reply): string {
  if (outcome === 'declined') {
    return `maaf pesanan Anda di ${shopOf(request)} belum bisa kami terima${because(reason)}. Terima kasih sudah memesan.`;
  }
  const number = orderNumber ? ` (no. ${orderNumber})` : '';
  const at = pickupOf(request);
  return `pesanan Anda di ${shopOf(request)} sudah kami terima${number}. Siap diambil sekitar ${at}, bayar di kasir saat ambil. Terima kasih!`;
}

function bookingReply(request: SiteRequest, { outcome, reason }: Reply): string {
  const what = `${nounOf(request)} Anda di ${shopOf(request)} untuk ${whenOf(request)}`;
  return outcome === 'accepted'
    ? `${what} sudah kami terima. Sampai jumpa!`
    : `maaf ${what} belum bisa kami terima${because(reason)}. Terima kasih sudah menghubungi kami.`;
}
