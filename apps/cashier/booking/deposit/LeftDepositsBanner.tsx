/*
 * Shows a notice when guests' deposits still wait for a decision, and leads from there to ending
 * the reservation. The outer component checks outlet, permission and tables, and only then mounts
 * the inner one, which reads the reservations. With one guest a press goes straight to the
 * decision, with several it opens a list first. Both ways end in decide, which hands the guest to
 * the sheet of useEndReservation.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import type { Reservation } from '@meradin/wire/booking/reservations';
import { useState } from 'react';
import { useReservations } from '../../api/booking/useGuestLists';
import { clockNow } from '../../api/http/serverClock';
import { outletUtcOffsetMin } from '../../api/outlet/outlets';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtWall } from '../../kit/format/clock';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { GoldNotice } from '../../kit/notice/GoldNotice';
import { useCan } from '../../session/permissions/useCan';
import { useHasTables } from '../../tables/useHasTables';
import { GuestRow } from '../lists/GuestRow';
import { dayOffsetMin } from '../openingHours';
import { dayOfOutlet, daysAhead } from '../outletDays';
import { useEndReservation } from '../useEndReservation';
import { leftDeposits } from './leftDeposits';

/** What guests have paid ahead and is on no bill. They may come back for it to any till. */
export function LeftDepositsBanner({ inset }: { inset?: string }) {
  const outletId = useTillPairing()?.outletId;
  const isHost = useCan('reservation.view');
  const hasTables = useHasTables(outletId);
  // Split in two because hooks can't be called conditionally: the inner part gets an outlet id
  // that is certain, and the reservations are not asked for where the banner has no place.
  return outletId && isHost && hasTables ? <Banner outletId={outletId} inset={inset} /> : null;
}

function Banner({ outletId, inset }: { outletId: string; inset: string | undefined }) {
  const t = useT();
  const locale = useLocale();
  const days = dayOffsetMin(outletId);
  const now = clockNow();
  // Until the list is there it counts as empty, so no banner shows. Left over are waiting deposits
  // of guests who aren't seated; one still booked counts only once the day is past, so a guest due
  // later today is not listed.
  const left = leftDeposits(useReservations(outletId) ?? [], now, days);
  const [isOpen, setOpen] = useState(false);
  const { sheet, end } = useEndReservation();
  const [first] = left;
  // The sheet is returned even with nothing left, because deciding on the last guest empties the
  // list while that sheet may still be open. All hooks stand above this line, so their order is
  // the same either way.
  if (!first) return sheet;

  const decide = (row: Reservation) => {
    // Closes the list first, so the two sheets don't lie on top of each other.
    setOpen(false);
    const { id, contact_name: name, dp_paid: paid = 0, reserved_for } = row;
    const guest = { id, name, paid, outletId, reservedFor: Date.parse(reserved_for) };
    // Still booked means that nobody said whether the guest came, so it is ended as a no-show; any
    // other status is ended as gone.
    void end(guest, row.status === 'booked' ? 'no_show' : 'gone');
  };
  // The day, then what is known of the visit, then the sum, such as three parts joined by dots. A
  // booked row gets its own wording, since its status would say nothing about whether the guest
  // came.
  const about = (row: Reservation) =>
    [
      dayOfOutlet(daysAhead(row.reserved_for, now, days), now, days, locale, t),
      t(row.status === 'booked' ? 'reservasi.deposit.unsaid' : `reservasi.status.${row.status}`),
      t('reservasi.deposit.paidTpl', { amount: fmtIDR(row.dp_paid ?? 0) }),
    ].join(' · ');
  // The sum over all guests listed; with one guest it is simply that deposit, so both labels can
  // use it.
  const amount = fmtIDR(addAmounts(left.map(({ dp_paid = 0 }) => dp_paid)));
  return (
    <>
      <GoldNotice
        testID="left-deposits"
        icon={I.Calendar}
        label={
          left.length === 1
            ? t('reservasi.deposit.leftTpl', { name: first.contact_name, amount })
            : t('reservasi.deposit.leftManyTpl', { n: left.length, amount })
        }
        inset={inset}
        onPress={() => (left.length === 1 ? decide(first) : setOpen(true))}
      />
      <ModalSheet
        open={isOpen}
        title={t('reservasi.deposit.left')}
        width={560}
        onClose={() => setOpen(false)}
      >
        {left.map((row) => (
          <GuestRow
            key={row.id}
            testID={`left-${row.contact_name}`}
            lead={fmtWall(Date.parse(row.reserved_for), outletUtcOffsetMin(outletId), locale)}
            name={row.contact_name}
            about={about(row)}
            next={{ label: t('reservasi.deposit.decide'), onPress: () => decide(row) }}
            isOpen={false}
            more={[]}
          />
        ))}
      </ModalSheet>
      {sheet}
    </>
  );
}
