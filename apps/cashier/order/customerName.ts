/** Counted by characters as people see them, so that no emoji is cut in half. */
export const ORDER_CUSTOMER_NAME_MAX = 80;

export const normalizeCustomerName = (text: string): string | null =>
  [...text.trim()].slice(0, ORDER_CUSTOMER_NAME_MAX).join('').trimEnd() || null;

/** Whose order it is: a member's, or just somebody's whose name was typed. */
export const effectiveCustomerName = (
  member: { name: string } | null | undefined,
  typed: string | undefined,
): string | null => normalizeCustomerName(member?.name ?? '') ?? normalizeCustomerName(typed ?? '');

export function looksLikePhone(text: string): boolean {
  const typed = text.trim();
  return /^[\d +()-]+$/.test(typed) && typed.replace(/\D/g, '').length >= 4;
}

/** What was typed to find a member may be the name of a guest who is none. */
export const nameCandidateFromQuery = (query: string): string | null =>
  looksLikePhone(query) ? null : normalizeCustomerName(query);

export type CustomerChipState = { kind: 'member' | 'name'; name: string } | { kind: 'empty' };

export function customerChipState(
  memberName: string | undefined,
  typed: string | undefined,
): CustomerChipState {
  if (memberName) return { kind: 'member', name: memberName };
  const name = normalizeCustomerName(typed ?? '');
  return name ? { kind: 'name', name } : { kind: 'empty' };
}

/** What an open bill is told. A member's own name counts, whatever was typed before. */
export const customerNamePatch = (member: { id: string; name: string } | null, typed: string) => ({
  customer_id: member?.id ?? null,
  customer_name: effectiveCustomerName(member, member ? '' : typed),
});

export const withCustomerName = (title: string, typed: string): string =>
  [title, normalizeCustomerName(typed)].filter(Boolean).join(' · ');
