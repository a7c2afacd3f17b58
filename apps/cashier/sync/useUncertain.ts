/*
 * Collects open member writes, open prepaid sales and uncertain bookings, keeps those that
 * isOwnPayment accepts, and words each one, members before bookings.
 */
import { useUncertainBookings } from '../api/booking/paidBookings';
import { getCachedCustomerById } from '../api/customers/customersCache';
import { useOpenMemberWrites } from '../api/customers/memberWrites';
import { useOpenPrepaidSales } from '../api/rental/prepaidTime';
import { isOwnPayment } from '../api/write/openPayments';
import { useT } from '../i18n/I18nProvider';

/** Where a person can find out whether money was booked, each place in words. */
export function useUncertain(): readonly string[] {
  const t = useT();
  const ofMembers = [...useOpenMemberWrites(), ...useOpenPrepaidSales()].filter(isOwnPayment);
  const ofBookings = useUncertainBookings().filter(isOwnPayment);
  // One line for each write, not for each customer. A customer who isn't in the cache gets an
  // empty name, and trim takes away the space this may leave at an end.
  return [
    ...ofMembers.map(({ customerId }) =>
      t('sync.unsure.memberTpl', { name: getCachedCustomerById(customerId)?.name ?? '' }).trim(),
    ),
    ...ofBookings.map(({ body }) => t('sync.unsure.bookingTpl', { name: body.contact_name })),
  ];
}
