import Type, { type Static } from 'typebox';
import { FulfillmentType, KitchenPrintOwner } from '../bills/bills.ts';
import { Id, IdOf, Nullable, OneOf, Time } from '../fields.ts';
import { KitchenTicketRow } from './kitchenTickets.ts';

/** What else than new dishes a slip tells the kitchen. */
export const KitchenNews = Type.Object({
  /** They must not be made any more. */
  cancelled: Type.Optional(
    Type.Object({
      by: Type.String(),
      reason: Type.Optional(Type.String()),
      /** By line, where its guests have paid for more and still want that. */
      units: Type.Optional(Type.Record(Type.String(), Type.Number())),
    }),
  ),
  /** Their guests sit elsewhere now: the codes of both tables, and the number on the tickets that it has. */
  moved: Type.Optional(Type.Object({ order_number: Type.String(), from: Type.String(), to: Type.String() })),
});
export type KitchenNews = Static<typeof KitchenNews>;

/** What the kitchen reads on paper, with what is left to print of it. */
export const KitchenPrintJob = Type.Object({
  id: Id,
  /** The event that brought the round. */
  round: Type.String(),
  order_id: IdOf('orders'),
  order_number: Type.String(),
  table_code: Nullable(Type.String()),
  created_at: Time,
  fulfillment_type: Type.Optional(FulfillmentType),
  customer_name: Type.Optional(Type.String()),
  wanted_at: KitchenTicketRow.properties.wanted_at,
  kitchen_ticket_order: OneOf(['category', 'entry']),
  lines: Type.Array(
    Type.Object({
      ...KitchenTicketRow.properties,
      /** Of cancelled dishes: how many still have to be made. */
      remaining: Type.Optional(Type.Number()),
    }),
  ),
  /** Somebody began to print it and was never heard of again: it may be on paper. */
  maybe_printed: Type.Boolean(),
  /** Too old to come out by itself. */
  stale: Type.Optional(Type.Boolean()),
  /** Whichever till has a printer does it at once; the others are told of it once it is late. */
  by_tills: Type.Optional(Type.Boolean()),
  ...KitchenNews.properties,
});
export type KitchenPrintJob = Static<typeof KitchenPrintJob>;

export const KitchenPrintJobs = Type.Object({ jobs: Type.Array(KitchenPrintJob) });
export type KitchenPrintJobs = Static<typeof KitchenPrintJobs>;

export const ClaimPrints = Type.Object({
  limit: Type.Integer({ minimum: 1, maximum: 50 }),
  /** Only dishes of these; "" is the main kitchen. */
  stations: Type.Optional(Type.Array(Type.String({ maxLength: 100 }), { minItems: 1, maxItems: 100 })),
  /** None of these just now: their printer doesn’t answer. */
  except_stations: Type.Optional(Type.Array(Type.String({ maxLength: 100 }), { maxItems: 100 })),
});
export type ClaimPrints = Static<typeof ClaimPrints>;

const JobIds = Type.Array(IdOf('kitchen_prints'), { minItems: 1, maxItems: 100 });
/** Of a till that stands in. The kitchen's device is known by its bearer. */
const device_id = Type.Optional(IdOf('devices'));

export const PrintJobIds = Type.Object({ job_ids: JobIds, device_id });
export type PrintJobIds = Static<typeof PrintJobIds>;

const OfJob = Type.Optional(Type.Record(Type.String(), Type.Array(Type.String({ maxLength: 100 }))));
export const ReleasePrints = Type.Object({
  ...PrintJobIds.properties,
  /** By job, what has come out: stations, or the ids of lines. */
  printed_stations: OfJob,
  printed_lines: OfJob,
  /** Jobs whose paper broke off or ran out. */
  maybe_printed: Type.Optional(JobIds),
});
export type ReleasePrints = Static<typeof ReleasePrints>;

export const OverduePrintsQuery = Type.Object({
  outlet_id: IdOf('outlets'),
  /** Missing for tills of earlier versions, which know of new dishes only. */
  device_id: Type.Optional(IdOf('devices')),
  /** It has a printer for the kitchen, or one that only shows the tickets on its screen. */
  prints: Type.Optional(OneOf(['1', 'on_screen'])),
});
export type OverduePrintsQuery = Static<typeof OverduePrintsQuery>;

/** Whose printer the kitchen would get a ticket from now. */
export const PrintOwnerNow = Type.Object({ kitchen_print_owner: KitchenPrintOwner });
export type PrintOwnerNow = Static<typeof PrintOwnerNow>;

export const FallbackClaim = Type.Object({ job_id: IdOf('kitchen_prints'), device_id: IdOf('devices') });
export type FallbackClaim = Static<typeof FallbackClaim>;
/** Null when somebody else has it, or nothing is left to print. */
export const FallbackClaimed = Type.Object({ job: Nullable(KitchenPrintJob) });
export type FallbackClaimed = Static<typeof FallbackClaimed>;

export const DismissPrint = Type.Object({ job_id: IdOf('kitchen_prints') });
/** What stands on a till's paper, which couldn't wait for the server's number. */
export const RoundNumber = Type.Object({
  round: Type.String({ minLength: 1, maxLength: 100 }),
  number: Type.String({ minLength: 1, maxLength: 20 }),
});

export const RoundPrinted = Type.Object({
  outlet_id: IdOf('outlets'),
  round: RoundNumber.properties.round,
  number: Type.Optional(RoundNumber.properties.number),
});

export const CalledNumber = Type.Object({ called: Type.Optional(Type.String()) });
export type CalledNumber = Static<typeof CalledNumber>;
