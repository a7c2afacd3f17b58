/*
 * Takes a batch of check-ins and stores each under the id it came with, after looking up its
 * outlet, device and customer. The time passes through `tillTime` before it is kept. A check-in
 * let in by override also carries the user who answers for it, found by `approverOf`; the others
 * carry null there.
 */
import { MemberCheckin, NewMemberCheckins } from '@meradin/wire/customers/memberCheckins';
import { Id, Nullable } from '@meradin/wire/fields';
import Type from 'typebox';
import type { BusinessCall } from '../core/call.ts';
import { devices } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { table } from '../core/store/table.ts';
import { tillTime } from '../core/tillTime.ts';
import { outlets } from '../outlet/outlets.ts';
import { approvalOf } from '../session/approvals.ts';
import { customers } from './rows.ts';

export const memberCheckins = table(
  'member_checkins',
  Type.Object({ ...MemberCheckin.properties, approved_by_user_id: Nullable(Id) }),
  { indexes: [['outlet_id', 'at'], ['customer_id']] },
);

export const memberCheckinRoutes = resource('member_checkins', (route) => {
  route.post(
    '/v1/member-checkins',
    { who: { canWithPin: 'member.checkin.record' }, fromQueue: true, body: NewMemberCheckins },
    (call) => {
      const { db, body, now } = call;
      for (const { override_token, ...checkin } of body.checkins) {
        // The same batch may arrive twice, so an id that is stored already is passed over and its
        // first row stays as it was.
        if (db.find(memberCheckins, checkin.id)) continue;
        db.get(outlets, checkin.outlet_id);
        db.get(devices, checkin.device_id);
        db.get(customers, checkin.customer_id);
        db.insert(memberCheckins, {
          ...checkin,
          at: tillTime(checkin.at, now),
          approved_by_user_id:
            checkin.decision === 'in_override' ? approverOf(call, checkin.id, override_token) : null,
        });
      }
    },
  );
});

/** Whoever let someone in against the membership: by the token of a PIN, or by who sends it now. */
function approverOf(call: BusinessCall, subject: string, token: string | undefined): string {
  // A batch holds many check-ins but a request has one set of headers, so each check-in's own
  // token stands in for this header. Without a token it reads as undefined, even if the request
  // carries one.
  const header = (name: string) => (name === 'x-manager-override' ? token : call.header(name));
  const approval = approvalOf({ ...call, header }, { subject, capability: 'member.checkin.override' });
  if (approval) return approval.approver.id;
  return call.can('member.checkin.override') ? call.user.id : refuse(403, 'checkin_needs_manager');
}
