import { Id, IdOf, Time } from '@meradin/wire/fields';
import { AskRentalApproval, RentalApproval } from '@meradin/wire/rental/rentalCorrections';
import Type from 'typebox';
import type { BusinessCall } from '../core/call.ts';
import { type RowOf, table } from '../core/store/table.ts';
import type { RentalSessionRow } from './rows.ts';

export const APPROVALS_CHANGED = { kind: 'rental_approvals_changed' } as const;

export const rentalApprovals = table(
  'rental_approvals',
  Type.Object({
    id: Id,
    outlet_id: IdOf('outlets'),
    session_id: IdOf('rental_sessions'),
    kind: Type.String(),
    ask: AskRentalApproval.properties.ask,
    status: RentalApproval.properties.status,
    reason: Type.String(),
    requested_by: IdOf('users'),
    expires_at: Time,
    /** No owner has heard of it. */
    is_unheard: Type.Optional(Type.Boolean()),
  }),
  {
    indexes: [
      ['session_id', 'status'],
      ['outlet_id', 'status', 'expires_at'],
    ],
    gone: ['hash'],
  },
);
export type RentalApprovalRow = RowOf<typeof rentalApprovals>;

/** Each owner has a link of their own: whoever opens it has agreed, and nobody else. */
export const rentalYesLinks = table(
  'rental_yes_links',
  Type.Object({
    id: Id,
    hash: Type.String(),
    approval_id: IdOf('rental_approvals'),
    owner_id: IdOf('users'),
  }),
  { lookups: [['hash']] },
);

/** One of several players, where it is about one. */
export const playerAsked = ({ ask }: Pick<RentalApprovalRow, 'ask'>): string | null =>
  'void_player' in ask ? ask.void_player.player_id : null;

/**
 * Somebody at hand has done what the owner was asked for: a late yes must not do it again. Without a kind, nothing of
 * the session can be changed any more.
 */
export function takeBackAsked(
  { db, publish }: BusinessCall,
  { id: session_id, outlet_id }: RentalSessionRow,
  kind?: RentalApproval['kind'],
  playerId: string | null = null,
): void {
  const asked = db
    .list(rentalApprovals, { session_id, status: 'pending' })
    .filter((row) => !kind || (row.kind === kind && playerAsked(row) === playerId));
  for (const { id } of asked) db.update(rentalApprovals, id, { status: 'cancelled' });
  if (asked.length > 0) publish(outlet_id, APPROVALS_CHANGED);
}
