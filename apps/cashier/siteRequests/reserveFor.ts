import { holderOf } from '@meradin/domain/booking/promised';
import type { SiteRequest } from '@meradin/wire/guests/siteRequests';
import { peekCachedReservations } from '../api/booking/reservations';
import { clockNow } from '../api/http/serverClock';
import { outletUtcOffsetMin } from '../api/outlet/outlets';
import { peekCachedRentalConfig } from '../api/rental/rentalConfig';
import { newGuest } from '../booking/desk';
import { daysAhead } from '../booking/outletDays';
import { openView } from '../shell/currentView';
import { closeSiteRequestsSheet } from './sheet';
import { handOver } from './siteRequestStore';

/** Opens the form of reservations with all that the guests have typed. Saving it answers them. */
export function reserveFor(request: SiteRequest): void {
  const { id, outlet_id, contact_name, contact_phone, party_size = 2, wanted_at, note = '' } = request;
  handOver(request);
  newGuest('reservation', {
    ...{ name: contact_name, phone: contact_phone, size: party_size, note, siteRequestId: id },
    day: daysAhead(wanted_at, clockNow(), outletUtcOffsetMin(outlet_id)),
    at: Date.parse(wanted_at),
    ...(request.duration_minutes && { minutes: request.duration_minutes, tableId: freeUnit(request) }),
  });
  closeSiteRequestsSheet();
  openView('meja');
}

/** Of the class that they want. Where all are promised, the form says to whom. */
function freeUnit({ outlet_id, kelas_id, wanted_at, duration_minutes = 0 }: SiteRequest): string | null {
  const units = (peekCachedRentalConfig()?.units ?? []).filter(
    (unit) => unit.outlet_id === outlet_id && unit.kelas_id === kelas_id && !unit.maintenance_at,
  );
  const promised = peekCachedReservations(outlet_id) ?? [];
  const ends_at = new Date(Date.parse(wanted_at) + duration_minutes * 60_000).toISOString();
  const isFree = ({ table_id }: { table_id: string }) =>
    !holderOf(promised, { table_id, reserved_for: wanted_at, ends_at });
  return (units.find(isFree) ?? units[0])?.table_id ?? null;
}
