import { Amount, Id, IdOf, Nullable, OneOf, Time } from '@meradin/wire/fields';
import { ReturnedUnits } from '@meradin/wire/marketplace/marketplaceOrders';
import Type from 'typebox';
import { type RowOf, table } from '../core/store/table.ts';

/** A shop of the business on a marketplace. Its parcels leave from one outlet. */
export const marketplaceShops = table(
  'marketplace_shops',
  Type.Object({
    id: Id,
    outlet_id: IdOf('outlets'),
    platform: Type.String(),
    name: Type.String(),
    /** False while its orders don't arrive. */
    is_receiving: Type.Boolean(),
  }),
  { indexes: [['outlet_id']], lookups: [['platform']] },
);
export type ShopRow = RowOf<typeof marketplaceShops>;

/** What buyers see there, and what is taken from the shelf for it. */
export const marketplaceListings = table(
  'marketplace_listings',
  Type.Object({
    id: Id,
    shop_id: IdOf('marketplace_shops'),
    /** The marketplace's own. */
    external_id: Type.String({ names: null }),
    title: Type.String(),
    price_minor: Amount,
    /** Null until somebody has said what it is. */
    item_variant_id: Nullable(IdOf('item_variants')),
  }),
  { unique: [['shop_id', 'external_id']] },
);
export type ListingRow = RowOf<typeof marketplaceListings>;

export const MARKETPLACE_STATES = ['to_pack', 'shipped', 'completed', 'cancelled', 'returned'] as const;

export const marketplaceOrders = table(
  'marketplace_orders',
  Type.Object({
    id: Id,
    outlet_id: IdOf('outlets'),
    shop_id: IdOf('marketplace_shops'),
    external_order_no: Type.String(),
    status: OneOf(MARKETPLACE_STATES),
    cancel_requested: Type.Boolean(),
    preorder: Type.Boolean(),
    cod: Type.Boolean(),
    buyer_city: Type.String(),
    buyer_paid_minor: Amount,
    buyer_note: Type.String(),
    courier: Type.String(),
    tracking_no: Type.String(),
    ordered_at: Time,
    ship_by_at: Nullable(Time),
    /** When the courier had it: sold, and owed by the marketplace. */
    shipped_at: Nullable(Time),
    /** When its buyer was content: the marketplace pays. */
    completed_at: Nullable(Time),
    /** When it was over, whichever way. */
    ended_at: Nullable(Time),
    updated_at: Time,
  }),
  {
    unique: [['shop_id', 'external_order_no']],
    indexes: [
      ['outlet_id', 'status'],
      ['outlet_id', 'updated_at'],
    ],
    steps: {
      'parcels know when they left': `UPDATE marketplace_orders AS parcel SET
          shipped_at = COALESCE((
            SELECT MIN(move.at) FROM marketplace_order_lines line JOIN stock_moves move
              ON move.tenant_id = line.tenant_id AND move.source_id = line.id AND move.kind = 'sold'
            WHERE line.tenant_id = parcel.tenant_id AND line.marketplace_order_id = parcel.id), ended_at, updated_at),
          completed_at = IIF(status = 'completed', ended_at, NULL)
        WHERE status IN ('shipped', 'completed', 'returned')`,
    },
  },
);
export type MarketplaceOrderRow = RowOf<typeof marketplaceOrders>;

export const marketplaceLines = table(
  'marketplace_order_lines',
  Type.Object({
    id: Id,
    marketplace_order_id: IdOf('marketplace_orders'),
    listing_id: IdOf('marketplace_listings'),
    title: Type.String(),
    quantity: Type.Integer(),
    cancelled: Type.Integer(),
    unit_price_minor: Amount,
    returned: ReturnedUnits,
  }),
  { indexes: [['marketplace_order_id']] },
);
export type MarketplaceLineRow = RowOf<typeof marketplaceLines>;

/** What the shop asks of the marketplace for goods that came back damaged or not at all. */
export const marketplaceClaims = table(
  'marketplace_return_claims',
  Type.Object({
    id: Id,
    marketplace_order_id: IdOf('marketplace_orders'),
    case_no: Type.String(),
    user_id: IdOf('users'),
    created_at: Time,
  }),
  { indexes: [['marketplace_order_id']] },
);
