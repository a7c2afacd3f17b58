/*
 * Keeps the list of doubtful check-ins that staff should look at, one row per kind and ref_id.
 * noteMemberMatter adds a row, and settling stamps reviewed_at, which takes it off the outlet's
 * list without deleting it. The review route and dropMatters both end in settleMemberMatter.
 */
import { Id, IdOf, Nullable, Time } from '@meradin/wire/fields';
import {
  MemberAttention,
  MemberAttentionItem,
  ReviewMemberAttention,
} from '@meradin/wire/membership/memberships';
import Type from 'typebox';
import { refuseElsewhere } from '../core/ownOutlets.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { type NewRow, type RowOf, table } from '../core/store/table.ts';
import { customers } from '../customers/rows.ts';
import { outlets } from '../outlet/outlets.ts';
import { memberships } from './rows.ts';

/**
 * The customer's name and the membership's dates are no columns here. The list reads them afresh,
 * so a later renewal or new name shows at once.
 */
const { customer_name: _name, starts_on: _from, ends_on: _until, ...fields } = MemberAttentionItem.properties;
const memberAttention = table(
  'member_attention',
  Type.Object({ id: Id, outlet_id: IdOf('outlets'), ...fields, reviewed_at: Nullable(Time) }),
  { indexes: [['outlet_id', 'reviewed_at'], ['ref_id']] },
);

const path = '/v1/memberships/attention';

export const memberAttentionRoutes = resource('member_attention', (route) => {
  const who = { can: 'member.checkin.record' } as const;
  route.get(
    path,
    { who, query: Type.Object({ outlet_id: IdOf('outlets') }), answer: MemberAttention },
    ({ db, query }) => ({
      items: db
        .list(memberAttention, { outlet_id: db.get(outlets, query.outlet_id).id, reviewed_at: null })
        .map(({ kind, ref_id, at, customer_id, membership_id, said_from, said_until }) => ({
          kind,
          ref_id,
          at,
          customer_id,
          membership_id,
          said_from,
          said_until,
          ...daysOf(db, membership_id),
          customer_name: db.find(customers, customer_id)?.name,
        })),
    }),
  );

  route.post(`${path}/reviewed`, { who, body: ReviewMemberAttention, tells: 'members_changed' }, (call) => {
    const { db, body, now, user } = call;
    const { kind, ref_id } = body;
    // Every matching row is checked against the user's outlets before the first one is settled.
    for (const { outlet_id } of db.list(memberAttention, { kind, ref_id }))
      refuseElsewhere(user, [outlet_id]);
    settleMemberMatter(db, body, now);
  });
});

function daysOf(db: Db, id: string | null | undefined): Pick<MemberAttentionItem, 'starts_on' | 'ends_on'> {
  // A matter may have no membership; both dates are then left undefined.
  const { starts_on, ends_on } = db.find(memberships, id) || {};
  return { starts_on, ends_on };
}

export function noteMemberMatter(db: Db, matter: NewRow<RowOf<typeof memberAttention>>): void {
  const { kind, ref_id } = matter;
  // Looks for reviewed rows too, so a matter that has been settled doesn't come up again when it
  // is noted a second time.
  if (!db.first(memberAttention, { kind, ref_id })) db.insert(memberAttention, matter);
}

/** What it was about has been taken back. */
export function dropMatters(db: Db, ref_id: string, now: string): void {
  for (const { kind } of db.list(memberAttention, { ref_id })) settleMemberMatter(db, { kind, ref_id }, now);
}

export function settleMemberMatter(
  db: Db,
  { kind, ref_id }: Pick<MemberAttentionItem, 'kind' | 'ref_id'>,
  now: string,
): void {
  // Only open rows are touched, so settling twice keeps the time of the first review.
  for (const { id } of db.list(memberAttention, { kind, ref_id, reviewed_at: null })) {
    db.update(memberAttention, id, { reviewed_at: now });
  }
}
