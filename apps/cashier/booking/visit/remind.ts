import { localDate } from '@meradin/domain/booking/day/board';
import { waMeLink } from '@meradin/domain/contact/waMeLink';
import type { ServiceBooking } from '@meradin/wire/booking/bookings';
import { Linking } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { langToLocale } from '../../i18n/lang';
import { currentLang, type Translate } from '../../i18n/translate';
import { fmtWall } from '../../kit/format/clock';
import { longDay } from '../schedule/outletDay';

type Reminded = Pick<ServiceBooking, 'contact_name' | 'contact_phone_e164' | 'starts_at'>;

export const canRemind = ({ contact_phone_e164 }: Pick<Reminded, 'contact_phone_e164'>): boolean =>
  waMeLink(contact_phone_e164, '') !== null;

/** A chat with the customer, with the words already typed. Rejects when nothing can open it. */
export async function chatWith(phone: string, message: string): Promise<void> {
  const link = waMeLink(phone, message);
  if (link) await Linking.openURL(link);
}

export function remind(booking: Reminded, t: Translate, utcOffsetMin: number): Promise<void> {
  const start = Date.parse(booking.starts_at);
  const date = localDate(start, utcOffsetMin);
  const isToday = date === localDate(clockNow(), utcOffsetMin);
  const message = t(isToday ? 'booking.remindText' : 'booking.remindDayText', {
    name: booking.contact_name,
    date: longDay(date, langToLocale(currentLang() ?? 'ID')),
    time: fmtWall(start, utcOffsetMin, 'id-ID'),
  });
  return chatWith(booking.contact_phone_e164, message);
}
