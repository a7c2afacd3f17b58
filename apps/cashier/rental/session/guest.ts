import type { RentalSession } from '../../api/rental/rentalBoard';

export type SessionGuest =
  { kind: 'member'; name: string; tier: string | null } | { kind: 'guest'; name: string };

const NAME_LENGTH = 80;

type MemberLookup = (id: string) => { name: string; tier?: string | null } | undefined;

/** Who plays, as tiles, panes and bills name them. */
export function sessionGuest(session: RentalSession, memberOf?: MemberLookup): SessionGuest | null {
  const { member_customer_id: id, guest_name, member } = session;
  if (!id) {
    const name = guest_name?.trim();
    return name ? { kind: 'guest', name } : null;
  }
  const known = member?.id === id && member.name.trim() ? member : memberOf?.(id);
  // Who had booked has a name before the server has said which member it is.
  const name = known?.name.trim() || guest_name?.trim();
  return name ? { kind: 'member', name, tier: known?.tier || null } : null;
}

/** The name that a start gives to its new bill. Members and open bills have one already. */
export function startGuestName(start: {
  memberCustomerId: string | null;
  existingOrderId: string | null;
  guestName: string | null;
}): string | null {
  if (start.memberCustomerId || start.existingOrderId) return null;
  const name = [...(start.guestName?.trim() ?? '')].slice(0, NAME_LENGTH).join('').trim();
  return name || null;
}
