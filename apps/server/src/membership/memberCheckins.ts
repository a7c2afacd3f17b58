/*
 * Takes in visits that tills have recorded, possibly long after the fact, and judges each again as
 * of the moment it happened. The door's decision stands either way; where an 'in' doesn't fit the
 * server's judgement, a matter goes to memberAttention.ts for someone to look at. Each new visit
 * is judged, stored, counted and, unless refused, passed on to the classes. Undoing keeps the row
 * but turns it into a refusal, then takes back its matters and class attendance and counts again.
 */
import { type DoorJudged, judgeAtDoor } from '@meradin/domain/membership/judgeAtDoor';
import { judgedMembership } from '@meradin/domain/membership/judgedMembership';
import { businessDayStart, outletClock } from '@meradin/domain/schedule/businessDay';
import {
  type MemberCheckin,
  MemberCheckinDay,
  MemberCheckinQuery,
  NewMemberCheckins,
} from '@meradin/wire/membership/memberCheckins';
import type { MemberSettings } from '@meradin/wire/membership/memberSettings';
import { attendOnCheckin, leaveAfterCheckin } from '../classes/classEnrolments.ts';
import type { BusinessCall } from '../core/call.ts';
import { happenedAt } from '../core/happenedAt.ts';
import { devices, users } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { customers } from '../customers/rows.ts';
import { businessDate } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { approvalOf } from '../session/approvals.ts';
import { dropMatters, noteMemberMatter } from './memberAttention.ts';
import { memberSettingsOf } from './memberSettings.ts';
import { memberCheckins, memberships, recountVisits } from './rows.ts';

const DAY_MS = 86_400_000;

export const memberCheckinRoutes = resource('member_checkins', (route) => {
  const path = '/v1/member-checkins';
  route.get(
    path,
    { who: { can: 'member.checkin.record' }, query: MemberCheckinQuery, answer: MemberCheckinDay },
    ({ db, query: { outlet_id, date } }) => {
      // The day starts when the outlet's business day does, not at midnight UTC. The start belongs
      // to the day and the end doesn't, so a visit at the very moment of change is listed once.
      const from = businessDayStart(date, outletClock(db.get(outlets, outlet_id)));
      const found = db.where(
        memberCheckins,
        'outlet_id = :outlet AND at >= :from AND at < :until ORDER BY at DESC',
        {
          outlet: outlet_id,
          from: from.toISOString(),
          until: new Date(from.getTime() + DAY_MS).toISOString(),
        },
      );
      return {
        date,
        checkins: found.map(({ shown_judged: _, outlet_id: _outlet, device_id: _device, ...row }) => ({
          ...row,
          customer_name: db.get(customers, row.customer_id).name,
          approver_name: row.approved_by_user_id ? db.get(users, row.approved_by_user_id).display_name : null,
        })),
      };
    },
  );

  route.post(
    path,
    {
      who: { canWithPin: 'member.checkin.record' },
      fromQueue: true,
      body: NewMemberCheckins,
      tells: 'members_changed',
    },
    (call) => {
      const { db, body, now } = call;
      for (const { override_token, approver_user_id, ...checkin } of body.checkins) {
        // The queue may send a batch again. Check-ins that are already stored are skipped one by
        // one, so the rest of the batch still gets in.
        if (db.find(memberCheckins, checkin.id)) continue;
        db.get(outlets, checkin.outlet_id);
        db.get(devices, checkin.device_id);
        db.get(customers, checkin.customer_id);
        const at = happenedAt(call, checkin.at, checkin);
        // Judged before the insert: the search for the last visit includes the moment itself, so a
        // stored row would find itself and count as a duplicate.
        const judged = judge(db, { ...checkin, at });
        // Only a plain 'in' can be doubtful. With 'in_override' somebody has already answered for
        // it, and a refusal let nobody in.
        if (checkin.decision === 'in') noteDoubts(db, { ...checkin, at }, judged);
        db.insert(memberCheckins, {
          ...checkin,
          at,
          membership_id: usedMembership(db, checkin, judged),
          ...(checkin.decision === 'in_override'
            ? approvedBy(call, checkin.id, override_token, approver_user_id)
            : { is_unproven: false }),
          received_at: now,
        });
        // Comes after the insert, so that the new visit is already in the table.
        recountVisits(db, checkin.customer_id, now);
        if (checkin.decision !== 'refused') attendOnCheckin(call, { ...checkin, at });
      }
    },
  );

  /** Somebody else with that name stood there: the visit is theirs again. */
  route.post(
    `${path}/:member_checkin_id/undo`,
    { who: { canWithPin: 'member.checkin.record' }, tells: 'members_changed' },
    (call) => {
      const { db, params, now } = call;
      const checkin = db.get(memberCheckins, params.member_checkin_id);
      // A second undo ends here, as does one of a visit that was refused at the door.
      if (checkin.decision === 'refused') return;
      // The row stays as a record. As a refusal it no longer counts as the last visit when the
      // next one is judged.
      db.update(memberCheckins, checkin.id, { decision: 'refused' });
      dropMatters(db, checkin.id, now);
      leaveAfterCheckin(call, checkin);
      recountVisits(db, checkin.customer_id, now);
    },
  );
});

/** Whoever let someone in against the membership: by a PIN, or because they may do it and send it now. */
function approvedBy(
  call: BusinessCall,
  subject: string,
  token: string | undefined,
  approverId: string | undefined,
) {
  // One request carries many check-ins, each with its own token. approvalOf is therefore given a
  // header function that answers with this check-in's token and passes other names through.
  const header = (name: string) => (name === 'x-manager-override' ? token : call.header(name));
  const approval = approvalOf(
    { ...call, header },
    { subject, capability: 'member.checkin.override', approverId, decidedOffline: true },
  );
  if (approval) return { approved_by_user_id: approval.approver.id, is_unproven: !approval.isProven };
  // Without an approval the sender must have the right themselves, and is then written down as the
  // approver.
  if (!call.can('member.checkin.override')) refuse(403, 'checkin_needs_manager');
  return { approved_by_user_id: call.user.id, is_unproven: false };
}

/** Whether the door lets them in without a manager, although it has seen this. */
const mayLetIn = (judged: DoorJudged, { door_expired, door_not_started }: MemberSettings): boolean =>
  judged === 'duplicate' ||
  (judged === 'not_started' && door_not_started === 'allow_flag') ||
  ((judged === 'expired' || judged === 'over_limit') && door_expired === 'allow_flag');

/** How a member stood as they came. */
function judge(
  db: Db,
  { outlet_id, customer_id, at }: Pick<MemberCheckin, 'outlet_id' | 'customer_id' | 'at'>,
) {
  const { duplicate_window_min: duplicateWindowMin, expiring_days: expiringDays } = memberSettingsOf(
    db,
    outlet_id,
  );
  const day = businessDate(db.get(outlets, outlet_id), at);
  // Only visits up to this one's own time count, so one that arrives late from a queue isn't
  // measured against later visits.
  const [last] = db.select<{ at: string | null }>(
    `SELECT MAX(at) AS at FROM member_checkins
     WHERE customer_id = :customer AND decision <> 'refused' AND at <= :at`,
    { customer: customer_id, at },
  );
  const rows = db.list(memberships, { customer_id });
  return judgeAtDoor(
    rows.map((row) => judgedMembership(row, day)),
    { day, now: Date.parse(at), lastCheckinAt: last?.at ?? null, duplicateWindowMin, expiringDays },
  );
}
type Judged = ReturnType<typeof judge>;

/** Whose visit it is: what the door has shown, or what runs on that day. */
function usedMembership(
  db: Db,
  { membership_id, customer_id, kind }: Pick<MemberCheckin, 'membership_id' | 'customer_id' | 'kind'>,
  { membership, judged }: Judged,
): string | null {
  // Such a visit comes with a class and uses up no membership.
  if (kind === 'class_only') return null;
  // A till names what it has sold itself by an id of its own.
  const shown = db.find(memberships, membership_id);
  // The membership that the door has shown wins, but only if it belongs to this customer.
  // Otherwise the judged one is taken.
  if (shown?.customer_id === customer_id) return shown.id;
  // A membership that has ended or not begun isn't charged with the visit, even though the
  // judgement names it.
  return judged === 'expired' || judged === 'not_started' ? null : (membership?.id ?? null);
}

/** Two doors without a connection let the same person in twice, or one whose membership had ended elsewhere. */
function noteDoubts(
  db: Db,
  {
    id,
    outlet_id,
    customer_id,
    at,
    kind,
    shown_judged,
  }: Omit<MemberCheckin, 'shown_judged'> & { shown_judged: unknown },
  { judged, membership }: Judged,
): void {
  // Nothing is noted if the door saw the same thing and the settings let it pass. With
  // door_expired at 'allow_flag', a door that showed 'expired' is in order, while one that showed
  // 'ok' for the same member leaves a matter.
  const isKnown = judged === shown_judged && mayLetIn(judged, memberSettingsOf(db, outlet_id));
  if (judged === 'ok' || isKnown || kind === 'class_only') return;
  // The check-in's id is the ref_id, which is how undo finds the matter again. Any judgement other
  // than 'ok' or 'duplicate' is filed as 'checkin_inactive'.
  noteMemberMatter(db, {
    kind: judged === 'duplicate' ? 'checkin_duplicate' : 'checkin_inactive',
    ref_id: id,
    at,
    outlet_id,
    customer_id,
    membership_id: membership?.id ?? null,
  });
}
