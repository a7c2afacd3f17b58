import type { RentalKuotaLot } from '@meradin/domain/rental/types';
import type { BillLine } from '@meradin/wire/bills/bills';
import type { OrderLine } from '@meradin/wire/bills/orders';
import type {
  BillRentalOvertime,
  NewRentalEvent,
  NewRentalSession,
  NewRentalTicket,
  StopRental,
} from '@meradin/wire/rental/rentalSessions';
import type { EntryCommon, WriteKinds, Written } from '../outbox/queue/kind';
import { rentalSentAt } from '../outbox/rentalSentAt';

/** How time stands on a bill, until the server's own lines do. */
export interface QueuedTimeLine {
  /** Without it, played time. */
  line_kind?: 'time_adjust';
  name: string;
  unit_price: number;
  tax_rate_fixed: string;
  tax_amount_fixed: number;
  time_service_minor?: number;
  rental_detail?: OrderLine['rental_detail'];
}

/** What a start puts on its bills, and who plays at an open table. */
export interface WithPlayers {
  /** The food of a package, until the server's own lines stand on the bill. */
  dishes?: BillLine[];
  players?: (NonNullable<NewRentalSession['players']>[number] & { localOrderId: string })[];
  /** What each player pays for their time, and how that stands on their bill. */
  ticket?: { price: number; durationMin: number; line?: QueuedTimeLine };
}

/** A player of an open table: known by id, or made with the ticket. */
type RentalPlayerRef =
  | { id: string }
  | {
      new: {
        label: string;
        memberCustomerId: string | null;
        bonMode: 'existing' | 'new';
        bonClientEventId?: string;
      };
    };

/** The clock of a session counts in seconds since 1970. */
export interface RentalWrites {
  rentalStart: WithPlayers & {
    sessionId: string;
    outletId?: string;
    tableId?: string;
    localOrderId: string;
    billMode: 'new' | 'existing';
    billClientEventId?: string;
    /** The queued down payment that was taken with the start. */
    dpClientEventId?: string;
    reservationId?: string;
    /** The prepaid time that pays for it, until the server's own board says what is left. */
    kuota?: RentalKuotaLot[];
    body: Omit<NewRentalSession, 'client_event_id' | 'session_id' | 'table_id' | 'bill'>;
  };
  rentalEvent: {
    sessionId: string;
    localOrderId?: string | null;
    body: NewRentalEvent;
    /** Of a start that is taken back: the events that made its bills, which go too while nothing else is on them. */
    madeBills?: readonly string[];
  };
  rentalStop: {
    sessionId: string;
    localOrderId?: string | null;
    body: StopRental;
    timeLines?: QueuedTimeLine[];
  };
  rentalTicket: {
    sessionId: string;
    player: RentalPlayerRef;
    localOrderId: string;
    packageId: string;
    soldAtDevice: number;
    deviceId: string;
    label?: string;
    durationMin?: number;
    price?: number;
    /** How it stands on the player's bill. */
    line?: QueuedTimeLine;
    /** Where the bill belongs that is made for it. */
    billAt?: { outletId: string; tableId: string };
    /** Of who had paid ahead: whether they say that they have played since that ticket ran out. */
    playedOn?: boolean;
  };
  rentalOvertime: {
    sessionId: string;
    playerId: string;
    localOrderId: string;
    billedAt: number;
    deviceId?: string;
    charged: { minutes: number; net: number; tax: number };
    /** How it stands on the player's bill; null where nothing is owed any more. */
    line: QueuedTimeLine | null;
  };
  rentalOpenTableClose: { sessionId: string; localOrderId?: string | null; body: StopRental };
}

const pathOf = ({ sessionId }: { sessionId: string }, action: string) =>
  `/v1/rental/sessions/${encodeURIComponent(sessionId)}/${action}`;

/** What the players were asked for, whatever the ticket costs by the time that the server hears of it. */
export const toldTicket = ({ price, durationMin }: { price?: number; durationMin?: number } = {}) =>
  price === undefined || !durationMin ? undefined : { price, duration_min: durationMin };

const leaving = <Body extends { device_sent_at: number }>({
  body,
  enqueuedAt,
}: {
  body: Body;
  enqueuedAt: string;
}): Body => ({ ...body, device_sent_at: rentalSentAt(body.device_sent_at, enqueuedAt) });

const offline = ({ authoredOffline }: EntryCommon) =>
  authoredOffline === true ? { authored_offline: true } : {};

export const rentalWrites: WriteKinds<RentalWrites> = {
  rentalStart: {
    money: true,
    body: true,
    needs: ({ billMode, localOrderId }) => ({ 'parent tab': billMode === 'existing' ? localOrderId : null }),
    request: (entry) => ({
      path: '/v1/rental/sessions',
      body: {
        client_event_id: entry.clientEventId,
        session_id: entry.sessionId,
        table_id: entry.tableId,
        ...leaving(entry),
        ticket_told: toldTicket(entry.ticket),
        bill:
          entry.billMode === 'new'
            ? { new: { client_event_id: entry.billClientEventId } }
            : { order_id: entry.localOrderId },
      },
    }),
  },
  rentalEvent: {
    money: true,
    body: true,
    request: (entry) => ({ path: pathOf(entry, 'events'), body: leaving(entry), late: offline(entry) }),
  },
  rentalStop: {
    money: true,
    body: true,
    request: (entry) => ({ path: pathOf(entry, 'stop'), body: leaving(entry) }),
  },
  rentalTicket: {
    money: true,
    request: (entry) => ({
      path: pathOf(entry, 'tickets'),
      body: {
        client_event_id: entry.clientEventId,
        player: playerOnWire(entry),
        package_id: entry.packageId,
        ticket_told: toldTicket(entry),
        sold_at_device: entry.soldAtDevice,
        device_sent_at: rentalSentAt(entry.soldAtDevice, entry.enqueuedAt),
        device_id: entry.deviceId,
        ...(entry.playedOn && { played_on: true }),
      } satisfies NewRentalTicket,
      late: offline(entry),
    }),
  },
  rentalOvertime: {
    money: true,
    request: (entry) => ({
      path: pathOf(entry, 'overtime'),
      body: {
        client_event_id: entry.clientEventId,
        player_id: entry.playerId,
        billed_at_device: entry.billedAt,
        device_sent_at: rentalSentAt(entry.billedAt, entry.enqueuedAt),
        device_id: entry.deviceId,
        charged: entry.charged,
      } satisfies BillRentalOvertime,
    }),
  },
  rentalOpenTableClose: {
    money: true,
    body: true,
    request: (entry) => ({ path: pathOf(entry, 'close-open-table'), body: leaving(entry) }),
  },
};

function playerOnWire(
  entry: Written<'rentalTicket', RentalWrites['rentalTicket']>,
): NewRentalTicket['player'] {
  if ('id' in entry.player) return entry.player;
  const { label, memberCustomerId, bonMode, bonClientEventId } = entry.player.new;
  return {
    new: {
      label,
      member_customer_id: memberCustomerId,
      ...(bonMode === 'existing'
        ? { order_id: entry.localOrderId }
        : { client_event_id: bonClientEventId ?? entry.clientEventId }),
    },
  };
}
