import { BillLine } from '@meradin/wire/bills/bills';
import { EventId, IdOf, Nullable, OneOf, Time } from '@meradin/wire/fields';
import { SiteLine, SiteOrderSettings, SiteRequest } from '@meradin/wire/guests/siteRequests';
import Type from 'typebox';
import { type RowOf, table } from '../core/store/table.ts';

const {
  prior_orders: _orders,
  prior_no_shows: _missed,
  order_number: _number,
  ...fields
} = SiteRequest.properties;

/** What guests asked for on the outlet's page. What runs out, and what was fetched, is worked out when somebody asks. */
export const siteRequests = table(
  'site_requests',
  Type.Object({
    ...fields,
    /** Made by the guest's phone. */
    client_event_id: EventId,
    /** Of the address that it came from; those of one line look alike. */
    address_hash: Type.Optional(Type.String()),
    status: OneOf(['open', 'accepted', 'declined', 'expired', 'no_show']),
    lines: Type.Array(SiteLine),
    /** The same, as they go onto the bill. */
    bill_lines: Type.Array(BillLine),
    /** Of the press that accepted it. */
    accept_tap: Nullable(Type.String()),
    reason: Nullable(Type.String()),
    /** The reservation that answered it. */
    reservation_id: Nullable(IdOf('reservations')),
  }),
  {
    unique: [['client_event_id']],
    indexes: [['status', 'outlet_id'], ['contact_phone'], ['order_id']],
  },
);
export type SiteRequestRow = RowOf<typeof siteRequests>;

/** The id is the outlet's. */
export const siteSettings = table(
  'site_settings',
  Type.Object({
    id: Type.String(),
    ...SiteOrderSettings.properties,
    /** When a pause ends by itself. */
    paused_until: Type.Optional(Nullable(Time)),
  }),
);

/** Phone numbers that didn't come for what they had ordered. */
export const siteBlocks = table(
  'site_blocks',
  Type.Object({
    id: Type.String(),
    phone: Type.String(),
    blocked_at: Time,
    /** What happened before was forgiven. */
    lifted_at: Nullable(Time),
  }),
  { indexes: [['phone']] },
);
