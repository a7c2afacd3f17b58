import { Amount, Id, IdOf, LooseId, Nullable, OneOf, Time } from '@meradin/wire/fields';
import { Agreed, PayTiming, TitipanBlock, TitipanWorkers } from '@meradin/wire/titipan/titipanBlock';
import { TitipanIssue, TitipanRow, TitipanStatus } from '@meradin/wire/titipan/titipanRow';
import Type from 'typebox';
import type { OrderRow, PaymentRow } from '../bills/rows.ts';
import type { Db } from '../core/store/store.ts';
import { type Change, type RowOf, table } from '../core/store/table.ts';

const { nota_letter, nota_seq } = TitipanBlock.properties;

/**
 * Goods that a customer has left here or has ordered: how far they are, and what was agreed on. Money and lines stand on
 * the order, whose id this row has.
 */
export const titipanStates = table(
  'titipan_states',
  Type.Object({
    id: Id,
    outlet_id: Nullable(IdOf('outlets')),
    kind: Type.Optional(OneOf(['dropoff', 'preorder'])),
    status: TitipanStatus,
    status_changed_at: Time,
    people: Type.Optional(TitipanWorkers),
    goods_ready_qty: Nullable(Type.String()),
    bags_collected: Type.Integer(),
    /** How many of them left each time. Of some that went long ago nobody knows. */
    pickups: Type.Optional(Type.Array(Type.Integer())),

    nota_prefix: Type.String(),
    nota_letter: Type.Optional(nota_letter),
    nota_seq: Type.Optional(nota_seq),
    nota_number: Type.String(),
    /** Another order had this number before. */
    nota_duplicate: Type.Boolean(),
    device_id: Nullable(IdOf('devices')),
    customer_phone: Nullable(Type.String()),
    ...Agreed.properties,
    // The first ones said neither.
    bags: Type.Integer({ default: 1 }),
    pay_timing: Type.Optional(PayTiming),
    // As the outlet had them when the customer agreed.
    cancel_fee_kind: TitipanRow.properties.cancel_fee_kind,
    cancel_fee_value: TitipanRow.properties.cancel_fee_value,
    unclaimed_days: TitipanRow.properties.unclaimed_days,

    // Of preorders only.
    visit_id: Type.Optional(LooseId),
    /** Of goods that came before the others: the order that they were a part of. */
    split_root: Type.Optional(IdOf('orders')),
    dp_forfeit_days: Type.Optional(Type.Integer()),
    goods_ready_at: Nullable(Time),
    /** When somebody last said how much has come: what a queue says of an earlier time counts no longer. */
    goods_marked_at: Type.Optional(Time),
    unavailable_at: Nullable(Time),
    /** Kept when it was cancelled. */
    cancel_fee_minor: Type.Optional(Amount),
    /** All that was fetched and paid in one go. */
    moment_id: Type.Optional(LooseId),
    picked_up_by: Type.Optional(Type.String()),

    reminder_sent_at: Type.Optional(Time),
    final_notice_sent_at: Type.Optional(Time),
    /** Taken off what the customer pays, for what went wrong. */
    compensation_minor: Amount,
    /** What is still to come of the money that a till has taken for it and sends right behind it, and until when. */
    awaited_minor: Type.Optional(Amount),
    awaited_until: Type.Optional(Time),
    /** Of a bill that was paid beyond its total: what the customer left here. */
    overpaid_kept_minor: Amount,
    overpaid_returned_at: Nullable(Time),
    /** The shop still owes it. */
    owes_back: Type.Optional(Type.Boolean()),
    /** How far it was when it ended, and since when. */
    ended_from: Type.Optional(Type.Object({ status: TitipanStatus, since: Time })),
    /** It had ended, and that was wrong: the order that stands for its goods since. */
    taken_up_as: Type.Optional(IdOf('orders')),
    /** It left without all of its money, though the order is closed. */
    left_short: Type.Optional(Type.Boolean()),
    created_at: Time,
    updated_at: Time,
  }),
  {
    indexes: [
      ['outlet_id', 'kind', 'status', 'status_changed_at'],
      ['outlet_id', 'owes_back'],
      ['outlet_id', 'left_short'],
      ['nota_letter', 'nota_seq'],
      ['visit_id'],
      ['split_root'],
      ['moment_id'],
      // For what has changed since a report's days began.
      ['updated_at'],
    ],
    steps: {
      'say of the first ones what they are': "UPDATE titipan_states SET kind = 'dropoff' WHERE kind IS NULL",
      'money that has come isn’t waited for': `UPDATE titipan_states SET awaited_minor = 0 WHERE awaited_minor > 0
          AND EXISTS (SELECT 1 FROM payments WHERE payments.tenant_id = titipan_states.tenant_id AND order_id = titipan_states.id)`,
      'goods keep the days that their owners have': `UPDATE titipan_states SET unclaimed_days = (
          SELECT settings ->> 'final_notice_days' FROM titipan_settings rules
          WHERE rules.tenant_id = titipan_states.tenant_id AND rules.id = outlet_id
            AND settings ->> 'unclaimed_action' = 'manager_close' AND settings ->> 'final_notice_days' > 0)
        WHERE kind = 'dropoff' AND status IN ('received', 'started', 'ready')`,
    },
  },
);
export type TitipanStateRow = RowOf<typeof titipanStates>;

export const titipanIssues = table(
  'titipan_issues',
  Type.Object({
    id: Id,
    order_id: IdOf('orders'),
    ...TitipanIssue.properties,
    actor_user_id: IdOf('users'),
    approved_by_user_id: Nullable(IdOf('users')),
  }),
  { indexes: [['order_id']] },
);

export const OPEN_STATES: TitipanStateRow['status'][] = ['received', 'started', 'ready'];

/** What changes it next names the time of the last change, so no two of them may have the same. */
export function changeState(
  db: Db,
  state: TitipanStateRow,
  now: string,
  change: Change<TitipanStateRow>,
): TitipanStateRow {
  const next = new Date(Math.max(Date.parse(now), Date.parse(state.updated_at) + 1)).toISOString();
  return db.update(titipanStates, state.id, { ...change, updated_at: next });
}

/** The till that took the goods in sends it. What others have taken meanwhile is other money. */
export function noteArrived(db: Db, { order_id, device_id, amount }: PaymentRow): void {
  const state = db.get(titipanStates, order_id);
  const { awaited_minor = 0 } = state;
  if (awaited_minor === 0 || (device_id && device_id !== state.device_id)) return;
  db.update(titipanStates, order_id, { awaited_minor: Math.max(0, awaited_minor - amount) });
}

export const stateOf = (db: Db, { id }: Pick<OrderRow, 'id'>): TitipanStateRow => db.get(titipanStates, id);

/** What its customer has paid beyond the bill and hasn't had back yet. */
export function owedBack(db: Db, { id, titipan }: Pick<OrderRow, 'id' | 'titipan'>): number {
  const state = titipan && db.find(titipanStates, id);
  return state?.owes_back ? state.overpaid_kept_minor : 0;
}
