import { seatOf, tablesOf } from '@meradin/domain/booking/holds';
import type { Reservation } from '@meradin/wire/booking/reservations';
import type { ComponentProps } from 'react';
import { outletUtcOffsetMin } from '../../api/outlet/outlets';
import { useLocale, useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';
import { fmtWall } from '../../kit/format/clock';
import { fmtIDR } from '../../kit/format/money';
import type { BoardTable } from '../../tables/board/useTablesBoard';
import { GuestRow } from './GuestRow';

/** What the rows of a list have in common. */
export interface ListBoard {
  outletId: string;
  places: readonly BoardTable[];
  /** Of a place that is rented by the hour; empty for a table. */
  kindOf: (tableId: string) => string;
  now: number;
}

export const placeOf = (row: Reservation, { places }: Pick<ListBoard, 'places'>) =>
  places.find(({ table }) => table.id === seatOf(row));

/** A reservation in the list: its hour, how many they are, where they sit and what they have paid. */
export function ReservationRow({
  row,
  board,
  before = [],
  ...rest
}: Omit<ComponentProps<typeof GuestRow>, 'lead' | 'name' | 'about'> & {
  row: Reservation;
  board: ListBoard;
  /** What is said first about them. */
  before?: readonly string[];
}) {
  const t = useT();
  const locale = useLocale();
  return (
    <GuestRow
      {...rest}
      lead={fmtWall(Date.parse(row.reserved_for), outletUtcOffsetMin(board.outletId), locale)}
      name={row.contact_name}
      about={[...before, ...aboutReservation(row, board.places, t)].join(' · ')}
    />
  );
}

function aboutReservation(row: Reservation, places: readonly BoardTable[], t: Translate): string[] {
  const kept = tablesOf(row);
  const code = places
    .filter(({ table }) => kept.includes(table.id))
    .map(({ table }) => table.code)
    .join(', ');
  return [
    t('reservasi.partyCount', { n: row.party_size }),
    code ? t('sellCart.tableTpl', { code }) : t('reservasi.noTable'),
    row.booking_platform && ['AYO', row.booking_platform_ref].filter(Boolean).join(' #'),
    row.dp_paid ? t('reservasi.deposit.paidTpl', { amount: fmtIDR(row.dp_paid) }) : null,
    row.dp_forfeited ? t('reservasi.deposit.lostTpl', { amount: fmtIDR(row.dp_forfeited) }) : null,
    (row.dp_amount ?? 0) > (row.dp_paid ?? 0)
      ? t('reservasi.deposit.unpaidTpl', { amount: fmtIDR(row.dp_amount! - (row.dp_paid ?? 0)) })
      : null,
    row.note?.trim(),
  ].filter((part): part is string => Boolean(part));
}
