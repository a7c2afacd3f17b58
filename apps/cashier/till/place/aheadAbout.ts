import { seatOf } from '@meradin/domain/booking/holds';
import { localIDPhone } from '@meradin/domain/contact/localIDPhone';
import type { Reservation } from '@meradin/wire/booking/reservations';
import { clockNow } from '../../api/http/serverClock';
import { outletUtcOffsetMin } from '../../api/outlet/outlets';
import { peekCachedTables } from '../../api/tables/tables';
import type { Translate } from '../../i18n/translate';
import { bookingTimeLabel } from '../../tables/states/bookingTimeLabel';

/** What tells guests from others of their name: "19.00 · Meja 7 · 0812…". */
export function aheadAbout(row: Reservation, locale: string, t: Translate): string {
  const { outlet_id, reserved_for, contact_phone } = row;
  const table = peekCachedTables(outlet_id)?.find(({ id }) => id === seatOf(row));
  return [
    bookingTimeLabel(reserved_for, clockNow(), locale, outletUtcOffsetMin(outlet_id)),
    table && t('sellCart.tableTpl', { code: table.code }),
    localIDPhone(contact_phone ?? ''),
  ]
    .filter(Boolean)
    .join(' · ');
}
