import { Amount, Id, IdOf, Nullable, Time } from '@meradin/wire/fields';
import { PrepaidLot } from '@meradin/wire/rental/prepaidTime';
import { Second } from '@meradin/wire/rental/rentalSessions';
import Type from 'typebox';
import { type RowOf, table } from '../../core/store/table.ts';

const {
  lot_id: _id,
  minutes_left: _left,
  value_left: _value,
  reversed: _reversed,
  taken_over: _taken,
  last_day: _day,
  ...sold
} = PrepaidLot.properties;

/** Hours that members have bought. What is left of them is what nobody has played: see `prepaidUses`. */
export const prepaidLots = table(
  'rental_kuota_lots',
  Type.Object({
    id: Id,
    ...sold,
    customer_id: IdOf('customers'),
    outlet_id: IdOf('outlets'),
    /** The sale; null for hours that were bought before there was this till. */
    order_id: Nullable(IdOf('orders')),
    value_minor: Amount,
    reversed_at: Nullable(Time),
  }),
  { indexes: [['customer_id'], ['order_id']] },
);
export type PrepaidLotRow = RowOf<typeof prepaidLots>;

/** What the time on somebody's bill took of their hours. It goes when that time does. */
export const prepaidUses = table(
  'rental_kuota_uses',
  Type.Object({
    id: Id,
    lot_id: IdOf('rental_kuota_lots'),
    session_id: IdOf('rental_sessions'),
    minutes: Type.Integer(),
    value_minor: Amount,
    used_at: Second,
  }),
  { indexes: [['lot_id'], ['session_id']] },
);
