import { waMeLink } from '@meradin/domain/contact/waMeLink';
import { localDate } from '@meradin/domain/schedule/localDate';
import type { ServiceBooking } from '@meradin/wire/booking/bookings';
import { Linking } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { customerWords } from '../../i18n/customerWords';
import { fmtWall } from '../../kit/format/clock';
import { writtenShopName } from '../../shell/printedBusinessName';
import { longDay } from '../schedule/outletDay';

type Reminded = Pick<ServiceBooking, 'contact_name' | 'contact_phone_e164' | 'starts_at'>;

export const canRemind = ({ contact_phone_e164 }: Pick<Reminded, 'contact_phone_e164'>): boolean =>
  waMeLink(contact_phone_e164, '') !== null;

/** A chat with the customer, with the words already typed. Rejects when nothing can open it. */
export async function chatWith(phone: string, message: string): Promise<void> {
  const link = waMeLink(phone, message);
  if (link) await Linking.openURL(link);
}

export async function remind(booking: Reminded, utcOffsetMin: number): Promise<void> {
  const { name: outlet = '', message_locale } = getTillOutlet() ?? {};
  const { t, locale } = await customerWords(message_locale);
  const start = Date.parse(booking.starts_at);
  const date = localDate(start, utcOffsetMin);
  const isToday = date === localDate(clockNow(), utcOffsetMin);
  const message = t(isToday ? 'booking.remindText' : 'booking.remindDayText', {
    name: booking.contact_name,
    shop: writtenShopName(outlet),
    date: longDay(date, locale),
    time: fmtWall(start, utcOffsetMin, locale),
  });
  return chatWith(booking.contact_phone_e164, message);
}
