import { SITE_REASON } from '@meradin/domain/outlet/siteOrders';
import Type, { type Static } from 'typebox';
import { KitchenPrintMode, KitchenPrintOwner } from '../bills/bills.ts';
import { Amount, Id, IdOf, LooseId, OneOf, Time } from '../fields.ts';

/** What guests ask for on the business's own page, without an account. */
export const SITE_REQUEST_KINDS = [
  'food_order',
  'rental_booking',
  'service_booking',
  'table_reservation',
] as const;

export const SiteLine = Type.Object({
  name: Type.String(),
  quantity: Type.Integer(),
  item_id: IdOf('items'),
  variant_id: Type.Optional(IdOf('item_variants')),
  line_total_quoted: Amount,
  modifier_names: Type.Optional(Type.Array(Type.String())),
  note: Type.Optional(Type.String()),
});
export type SiteLine = Static<typeof SiteLine>;

export const SiteRequest = Type.Object({
  id: Id,
  outlet_id: IdOf('outlets'),
  kind: OneOf(SITE_REQUEST_KINDS),
  created_at: Time,
  /** When the guest wants to fetch the food, or to begin. */
  wanted_at: Time,
  /** Of food that takes longer than the guest wished. */
  ready_at: Type.Optional(Time),
  /** Who has no answer by then looks elsewhere. */
  expires_at: Type.Optional(Time),
  contact_name: Type.String(),
  contact_phone: Type.String(),
  party_size: Type.Optional(Type.Integer()),
  duration_minutes: Type.Optional(Type.Integer()),
  /** Of a unit that is rented by the hour: the class, which `wish` names. */
  kelas_id: Type.Optional(IdOf('rental_kelas')),
  wish: Type.Optional(Type.String()),
  note: Type.Optional(Type.String()),
  /** What the page told the guest. */
  quote_total_minor: Type.Optional(Amount),
  lines: Type.Optional(Type.Array(SiteLine)),
  /** Of the same phone number, at this business. */
  prior_orders: Type.Optional(Type.Integer()),
  prior_no_shows: Type.Optional(Type.Integer()),
  /** Of an accepted order: its bill. */
  order_id: Type.Optional(IdOf('orders')),
  order_number: Type.Optional(Type.String()),
});
export type SiteRequest = Static<typeof SiteRequest>;

export const SiteRequestQuery = Type.Object({ outlet_id: IdOf('outlets') });

export const SiteRequestList = Type.Object({
  requests: Type.Array(SiteRequest),
  /** Accepted, and not fetched yet. */
  accepted_food: Type.Array(SiteRequest),
  decline_reasons: Type.Array(Type.String()),
  /** Somebody has stopped the page for the rest of the day. */
  is_paused_today: Type.Optional(Type.Boolean()),
});
export type SiteRequestList = Static<typeof SiteRequestList>;

export const AcceptSiteOrder = Type.Object({
  kitchen_print_client_mode: KitchenPrintMode,
  /** The same for every try of one press, whose answer may have been lost. */
  accept_tap: LooseId,
});

export const AcceptedSiteOrder = Type.Object({
  order_id: IdOf('orders'),
  order_number: Type.String(),
  total_minor: Amount,
  /** It had been accepted before, by this very press. */
  idempotent: Type.Boolean(),
  same_tap: Type.Boolean(),
  kitchen_print_owner: KitchenPrintOwner,
  lines: Type.Array(SiteLine),
});
export type AcceptedSiteOrder = Static<typeof AcceptedSiteOrder>;

export const DeclineSiteRequests = Type.Object({
  ids: Type.Array(IdOf('site_requests'), { minItems: 1, maxItems: 100 }),
  reason: Type.String({ maxLength: 200 }),
});

/** Those that this call declined; others had an answer already. */
export const DeclinedSiteRequests = Type.Object({ requests: Type.Array(SiteRequest) });
export type DeclinedSiteRequests = Static<typeof DeclinedSiteRequests>;

/** Nobody came for it: its bill is taken back. */
export const SiteNoShow = Type.Object({ client_event_id: LooseId });

export const SiteOrderSettings = Type.Object({
  /** The page takes no orders for now. */
  paused: Type.Boolean(),
  /** So long an order takes at least. */
  lead_minutes: Type.Integer({ minimum: 5, maximum: 240 }),
  decline_reasons: Type.Array(Type.String({ minLength: SITE_REASON.min, maxLength: SITE_REASON.max }), {
    maxItems: SITE_REASON.most,
  }),
});
export type SiteOrderSettings = Static<typeof SiteOrderSettings>;

/** Without an outlet: all of the business. */
export const SiteSettingsQuery = Type.Object({ outlet_id: Type.Optional(IdOf('outlets')) });
export type SiteSettingsQuery = Static<typeof SiteSettingsQuery>;
export const SiteSettingsChange = Type.Partial(
  Type.Object({
    ...SiteOrderSettings.properties,
    /** A pause of a busy evening is over when the next business day begins. */
    only_today: Type.Boolean(),
  }),
);
export type SiteSettingsChange = Static<typeof SiteSettingsChange>;

export const SiteSettingsAnswer = Type.Object({
  settings: SiteOrderSettings,
  /** They didn't come for what they had ordered, again and again. */
  blocked: Type.Array(Type.Object({ phone: Type.String(), blocked_at: Time })),
  /** Where guests order; the outlet's id follows it. */
  page_url: Type.String(),
});
export type SiteSettingsAnswer = Static<typeof SiteSettingsAnswer>;

export const UnblockSitePhone = Type.Object({ phone: Type.String({ maxLength: 40 }) });
