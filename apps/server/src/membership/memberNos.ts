import { memberNoOf } from '@meradin/domain/membership/memberNo';
import { Id } from '@meradin/wire/fields';
import { MemberNoBlock } from '@meradin/wire/membership/memberships';
import Type from 'typebox';
import { devices } from '../core/identity.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';
import { memberSettingsOf } from './memberSettings.ts';
import { memberships } from './rows.ts';

/** By the id of the till that has it; the server's own one has the id of the business. */
const memberNoBlocks = table(
  'member_no_blocks',
  Type.Object({ id: Id, block: Type.String(), sequence: Type.Integer() }),
  { unique: [['block']] },
);

export const memberNoRoutes = resource('member_no_blocks', (route) => {
  route.post(
    '/v1/devices/:device_id/member-no-blocks',
    { who: { can: 'sales.order.create' }, answer: MemberNoBlock },
    ({ db, params }) => ({ block: blockOf(db, db.get(devices, params.device_id).id).block }),
  );
});

function blockOf(db: Db, id: string) {
  const known = db.find(memberNoBlocks, id);
  if (known) return known;
  const [{ given = 0 } = {}] = db.select<{ given: number }>('SELECT COUNT(*) AS given FROM member_no_blocks');
  return db.insert(memberNoBlocks, { id, block: String(given + 1).padStart(3, '0'), sequence: 0 });
}

export function nextMemberNo(db: Db, outletId: string): string {
  const { id, block, sequence } = blockOf(db, db.tenantId!);
  db.update(memberNoBlocks, id, { sequence: sequence + 1 });
  const number = memberNoOf(memberSettingsOf(db, outletId).member_no_prefix, block, sequence + 1);
  // Somebody may have brought that very number along on an old card.
  return db.first(memberships, { member_no: number }) ? nextMemberNo(db, outletId) : number;
}

/** The number that somebody is known by already; "" for none. */
export function memberNoOfCustomer(db: Db, customer_id: string): string {
  const [known] = db.select<{ member_no: string }>(
    `SELECT member_no FROM memberships WHERE customer_id = :customer AND member_no <> ''
     ORDER BY sold_at DESC LIMIT 1`,
    { customer: customer_id },
  );
  return known?.member_no ?? '';
}

/** Whether the number is one that a till may give. */
export const isGivenBlock = (db: Db, member_no = ''): boolean =>
  db.first(memberNoBlocks, { block: /-(\d{3})\d{4,}$/.exec(member_no)?.[1] ?? '' }) !== undefined;

/** The one that a till has given, if nobody else has it. */
export const isFreeMemberNo = (db: Db, member_no: string, customer_id: string | null): boolean =>
  db.list(memberships, { member_no }).every((row) => row.customer_id === customer_id);
