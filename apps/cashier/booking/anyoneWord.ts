import type { BookingSettings } from '@meradin/wire/booking/bookingSettings';
import type { Translate } from '../i18n/translate';

/** What customers say who don't mind whom they get; some outlets have their own word. */
export const anyoneWord = (settings: BookingSettings | undefined, t: Translate): string =>
  settings?.any_staff_label || t('booking.create.anyone');
