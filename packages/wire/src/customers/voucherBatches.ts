import Type, { type Static } from 'typebox';
import { Amount, EventId, Id, Nullable, Time } from '../fields.ts';
import { Voucher } from './vouchers.ts';

export const MOST_VOUCHERS = 200;

/** Vouchers that the business gives away, made in one go. */
export const NewVoucherBatch = Type.Object({
  client_event_id: EventId,
  count: Type.Integer({ minimum: 1, maximum: MOST_VOUCHERS }),
  value_minor: Type.Integer({ minimum: 1, maximum: 1e9 }),
  /** They are good until then; null without an end. */
  valid_to: Nullable(Time),
});
export type NewVoucherBatch = Static<typeof NewVoucherBatch>;

export const VoucherBatch = Type.Object({
  id: Id,
  value_minor: Amount,
  valid_to: Nullable(Time),
  vouchers: Type.Array(Type.Pick(Voucher, ['id', 'code', 'status'])),
});
export type VoucherBatch = Static<typeof VoucherBatch>;

/** The newest first. */
export const VoucherBatchList = Type.Object({ batches: Type.Array(VoucherBatch) });
export type VoucherBatchList = Static<typeof VoucherBatchList>;
