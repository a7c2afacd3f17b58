import type { MembershipRow } from '@meradin/wire/membership/memberships';

/** One person with all of their memberships. */
export interface DoorMember {
  customerId: string;
  name: string;
  memberNo: string | null;
  phone: string | null;
  rows: readonly MembershipRow[];
}

/** By one or several words of the name, digits of the phone, or a part of the number. */
function matcherOf(query: string): (row: MembershipRow) => boolean {
  const text = query.trim().toLowerCase();
  const digits = text.replace(/\D/g, '').replace(/^(0|62)/, '');
  const isPhone = digits.length >= 4 && /^[\d\s+().-]+$/.test(text);
  return ({ customer_name, customer_phone, member_no }) =>
    customer_name.toLowerCase().includes(text) ||
    member_no.toLowerCase().includes(text) ||
    (isPhone && customer_phone?.includes(digits) === true);
}

const MOST = 8;
/** Made once: comparing hundreds of names by the language anew takes longer than finding them. */
const byName = new Intl.Collator('id-ID').compare;

/** The people whose name, number or phone matches; names that begin with the text first. */
export function findDoorMembers(rows: readonly MembershipRow[], query: string, limit = MOST): DoorMember[] {
  const text = query.trim().toLowerCase();
  if (!text) return [];
  const isMatch = matcherOf(query);
  const found = new Set<string>();
  for (const row of rows) if (row.customer_id && isMatch(row)) found.add(row.customer_id);
  const groups = new Map<string, MembershipRow[]>([...found].map((id) => [id, []]));
  for (const row of rows) if (row.customer_id) groups.get(row.customer_id)?.push(row);
  const rank = ({ name }: DoorMember) => (name.toLowerCase().startsWith(text) ? 0 : 1);
  return [...groups]
    .map(([customerId, own]) => personOf(customerId, own))
    .sort((a, b) => rank(a) - rank(b) || byName(a.name, b.name))
    .slice(0, limit);
}

export function personOf(customerId: string, rows: readonly MembershipRow[]): DoorMember {
  const named = rows.find(({ customer_name }) => customer_name);
  return {
    customerId,
    name: named?.customer_name ?? '',
    memberNo: rows.find(({ member_no }) => member_no)?.member_no ?? null,
    phone: rows.find(({ customer_phone }) => customer_phone)?.customer_phone ?? null,
    rows,
  };
}

/** A card lets in only the one whose number it is, never somebody whose number looks like it. */
export function memberByCard(rows: readonly MembershipRow[], scanned: string): DoorMember | null {
  const code = scanned.trim().toUpperCase();
  const ids = new Set(
    rows.flatMap(({ member_no, customer_id }) =>
      customer_id && member_no && member_no.toUpperCase() === code ? customer_id : [],
    ),
  );
  const [customerId] = ids;
  if (!customerId || ids.size > 1) return null;
  return personOf(
    customerId,
    rows.filter((row) => row.customer_id === customerId),
  );
}
