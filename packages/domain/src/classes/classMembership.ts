/*
 * Turns a stored membership into what the class rules read, its status judged for the given date.
 * A plan that says nothing about classes opens none, since access falls back to "none".
 */
import { judgedMembership, type MembershipRecord } from '../membership/judgedMembership.ts';
import { memberStatus } from '../membership/memberStatus.ts';
import type { ClassMembership } from './classRules.ts';

type Row = MembershipRecord & {
  plan: { class_access?: ClassMembership['classAccess'] | undefined; class_items?: string[] | undefined };
};

/** A membership as classes of that day look at it. */
export const classMembership = (row: Row, date: string): ClassMembership => ({
  id: row.id,
  status: memberStatus(judgedMembership(row, date), date, 0, 0).status,
  classAccess: row.plan.class_access ?? 'none',
  classItemIds: row.plan.class_items ?? [],
});
