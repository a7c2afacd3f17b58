import Type, { type Static } from 'typebox';
import { Amount, EventId, Id, IdOf, Nullable, Time } from '../fields.ts';

const terms = {
  /** "" for "Layanan gratis". */
  name: Type.String({ maxLength: 80 }),
  stamps_required: Type.Integer({ minimum: 1, maximum: 100 }),
  /** 0: the whole service, whatever it costs. */
  reward_cap_minor: Amount,
  /** 0: stamps never lapse. */
  expiry_months: Type.Integer({ minimum: 0, maximum: 60 }),
  /** Empty: every service. */
  qualifying_item_ids: Type.Array(IdOf('items'), { maxItems: 500 }),
};
export const StampProgram = Type.Object({ id: Id, ...terms, version: Type.Integer() });
export type StampProgram = Static<typeof StampProgram>;
export const StampProgramAnswer = Type.Object({ program: Nullable(StampProgram) });
export const StampProgramChange = Type.Object({
  ...Type.Partial(Type.Object(terms)).properties,
  expected_version: Type.Integer(),
  client_event_id: Type.Optional(EventId),
});
export type StampProgramChange = Static<typeof StampProgramChange>;

/** A customer's stamps for a free service. Below 0 when a till without a connection gave one too early. */
export const StampCard = Type.Object({
  program: StampProgram,
  status: Type.Object({ filled: Type.Integer(), ready: Type.Boolean(), left: Type.Integer() }),
  balance: Type.Integer(),
  expires_at: Nullable(Time),
});
export type StampCard = Static<typeof StampCard>;
export const StampCardAnswer = Type.Object({ card: Nullable(StampCard) });

export const StampAttention = Type.Object({
  items: Type.Array(
    Type.Object({ customer_id: IdOf('customers'), customer_name: Type.String(), balance: Type.Integer() }),
  ),
});
export type StampAttention = Static<typeof StampAttention>;
