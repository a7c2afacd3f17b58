/*
 * Turns a member's balance, top-up and points into printable pairs in a fixed order. A missing
 * stand, or a missing part of it, just yields fewer rows.
 */
import type { MemberStand } from '@meradin/wire/customers/points';
import { fmtNum } from '../kit/format/money';

/** What a receipt says to its member, under the payments: each a label and an amount. */
export function memberRows(stand: MemberStand | undefined, t: (key: string) => string): [string, string][] {
  const { stored_value: saldo, top_up: topUp, points } = stand ?? {};
  // `|| undefined` also drops a zero: a bonus of 0 prints nothing, while a balance of 0 still
  // does.
  const rows: [string, number | undefined][] = [
    ['slip.member.before', topUp?.before],
    ['slip.member.paid', topUp?.paid],
    ['slip.member.bonus', topUp?.bonus || undefined],
    ['slip.member.after', topUp?.after],
    ['slip.member.saldo', saldo?.balance],
    ['slip.member.earned', points?.earned || undefined],
    ['slip.member.pending', points?.pending || undefined],
    ['slip.member.points', points?.balance || undefined],
  ];
  return rows.flatMap(([key, amount]) => (amount === undefined ? [] : [[t(key), fmtNum(amount)]]));
}
