import Type, { type Static } from 'typebox';
import { EventId, Id, IdOf, OneOf, OrNone } from '../fields.ts';
import { KitchenPrinting, KitchenState } from './bills.ts';

/** What comes with the cancelling of a line that was sent already. */
const LineCancel = {
  reason: Type.Optional(Type.String({ maxLength: 400 })),
  /** A manager approved it at the till, without the server. */
  approver_user_id: Type.Optional(OrNone(IdOf('users'))),
  actor_authenticated_offline: Type.Optional(Type.Boolean()),
  authored_offline: Type.Optional(Type.Boolean()),
  /** The till can't tell the kitchen by paper: another one does. */
  kitchen_needs_printer: KitchenPrinting.kitchen_needs_printer,
};

export const SetKitchenState = Type.Object({
  client_event_id: Type.Optional(EventId),
  state: KitchenState,
  /** Where the sender saw it. Somebody else may have moved it since, and then it stays there. */
  from: Type.Optional(KitchenState),
  ...LineCancel,
});
export type SetKitchenState = Static<typeof SetKitchenState>;

/** Cancels some units of a line; the rest stays on the bill. */
export const SplitCancel = Type.Object({
  client_event_id: EventId,
  cancel_qty: Type.Number({ exclusiveMinimum: 0 }),
  ...LineCancel,
});
export type SplitCancel = Static<typeof SplitCancel>;

export const ChangedLine = Type.Object({
  id: Id,
  order_id: IdOf('orders'),
  kitchen_state: KitchenState,
  quantity: Type.String(),
  /** The line that holds the cancelled units. */
  cancelled_line_id: Type.Optional(IdOf('order_items')),
});
export type ChangedLine = Static<typeof ChangedLine>;

/** What would have to happen before the server accepts a cancel that it refused. */
export const LineCancelStep = Type.Object({
  kind: OneOf(['locked', 'self_pin', 'approval']),
  capability: Type.Optional(OneOf(['sales.line.cancel', 'sales.line.cancel_prepared'])),
});
export type LineCancelStep = Static<typeof LineCancelStep>;

/** The part of a refusal by which the till knows that a line cancel was refused, not just its request. */
export const LineCancelRefused = Type.Object({ error: Type.String(), next_step: LineCancelStep });
export type LineCancelRefused = Static<typeof LineCancelRefused>;
