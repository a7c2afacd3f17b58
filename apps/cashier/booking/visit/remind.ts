import { waMeLink } from '@meradin/domain/contact/waMeLink';
import type { ServiceBooking } from '@meradin/wire/booking/bookings';
import { Linking } from 'react-native';
import type { Translate } from '../../i18n/translate';
import { fmtWall } from '../../kit/format/clock';

type Reminded = Pick<ServiceBooking, 'contact_name' | 'contact_phone_e164' | 'starts_at'>;

export const canRemind = ({ contact_phone_e164 }: Pick<Reminded, 'contact_phone_e164'>): boolean =>
  waMeLink(contact_phone_e164, '') !== null;

/** A chat with the customer, with the words already typed. Rejects when nothing can open it. */
export async function chatWith(phone: string, message: string): Promise<void> {
  const link = waMeLink(phone, message);
  if (link) await Linking.openURL(link);
}

export const remind = (booking: Reminded, t: Translate, utcOffsetMin: number): Promise<void> =>
  chatWith(
    booking.contact_phone_e164,
    t('booking.remindText', {
      name: booking.contact_name,
      time: fmtWall(Date.parse(booking.starts_at), utcOffsetMin, 'id-ID'),
    }),
  );
