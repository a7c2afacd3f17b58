import { nameKey } from '@meradin/domain/catalog/nameKey';
import { normalizeIDPhone } from '@meradin/domain/contact/normalizeIDPhone';
import type { BookingCredit } from '@meradin/wire/booking/bookings';
import type { BookingDraft } from './bookingDraft';

/** The deposit that whoever is being written down has put by: known by the member, the number, or the name as typed. */
export function creditOf(
  { customerId, phone, name }: Pick<BookingDraft, 'customerId' | 'phone' | 'name'>,
  credits: readonly BookingCredit[],
): BookingCredit | undefined {
  const number = normalizeIDPhone(phone);
  const typed = nameKey(name);
  return (
    credits.find(({ customer_id }) => customerId !== null && customer_id === customerId) ??
    credits.find(({ contact_phone_e164 }) => number && contact_phone_e164 === number) ??
    credits.find(({ contact_name }) => typed !== '' && nameKey(contact_name) === typed)
  );
}
