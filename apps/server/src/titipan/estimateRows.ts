import { Amount, Id, IdOf, Money, OneOf, Time } from '@meradin/wire/fields';
import { AddedWork, AskedWork } from '@meradin/wire/titipan/addedWork';
import type { TitipanEstimate } from '@meradin/wire/titipan/titipanRow';
import Type from 'typebox';
import { type RowOf, table } from '../core/store/table.ts';

/** Prices that customers were asked to agree to before somebody works on their things. */
export const titipanEstimates = table(
  'titipan_estimates',
  Type.Object({
    id: Id,
    order_id: IdOf('orders'),
    /** By which the customer opens it, without a sign-in. */
    link_token: Type.String(),
    /** "replaced": the shop has asked for another price since. */
    state: OneOf(['sent', 'approved', 'rejected', 'replaced']),
    /** What comes along with a yes. */
    work: Type.Array(AddedWork),
    /** The lines that go with it. */
    replaces: AskedWork.properties.replaces,
    /** Missing where all work was sent anew. */
    repriced: AskedWork.properties.repriced,
    /** As the customer reads them. */
    shown: Type.Array(Type.Object({ name: Type.String(), quantity: Type.Integer(), amount: Amount })),
    /** What comes on top of the prices; rounding may be below zero. */
    charges: Type.Optional(
      Type.Array(Type.Object({ kind: OneOf(['off', 'service', 'tax', 'rounding']), amount: Money })),
    ),
    total_minor: Amount,
    expires_at: Time,
    sent_count: Type.Integer(),
    last_sent_at: Time,
    created_at: Time,
    /** Who has agreed in the shop; missing where the customer did by themselves. */
    approved_by_user_id: Type.Optional(IdOf('users')),
    author_user_id: IdOf('users'),
  }),
  { indexes: [['order_id']], lookups: [['link_token']] },
);
export type TitipanEstimateRow = RowOf<typeof titipanEstimates>;

export const ESTIMATE_PATH = '/v1/titipan/yes';

export const estimateState = (
  { state, expires_at }: TitipanEstimateRow,
  now: string,
): TitipanEstimate['state'] =>
  state === 'replaced' || (state === 'sent' && expires_at <= now) ? 'expired' : state;

export const estimateOf = (
  row: TitipanEstimateRow,
  { serverUrl, now }: { serverUrl: string; now: string },
): TitipanEstimate => ({
  id: row.id,
  state: estimateState(row, now),
  total_minor: row.total_minor,
  ...(row.state === 'approved' && !row.approved_by_user_id && { is_by_customer: true }),
  ...(row.state === 'sent' &&
    row.repriced && { asked: { lines: row.work, replaces: row.replaces, repriced: row.repriced } }),
  expires_at: row.expires_at,
  url: `${serverUrl}${ESTIMATE_PATH}/${row.link_token}`,
  sent_count: row.sent_count,
  last_sent_at: row.last_sent_at,
});
