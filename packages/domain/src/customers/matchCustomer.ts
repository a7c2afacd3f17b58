/**
 * Matches a typed query as plain text first, across name, phone and email, and then as a phone
 * number. The second try compares digits alone and lets a leading 0 and a leading 62 stand for
 * each other.
 */
export interface FindableCustomer {
  name?: string | null;
  phone?: string | null;
  email?: string | null;
}

/** Whether what somebody typed means this customer, however they write the number. */
export function customerMatchesQuery(customer: FindableCustomer, query: string): boolean {
  const typed = query.trim().toLowerCase();
  if (!typed) return true;
  const { name, phone, email } = customer;
  if (`${name ?? ''} ${phone ?? ''} ${email ?? ''}`.toLowerCase().includes(typed)) return true;
  const digits = typed.replace(/\D/g, '');
  if (!phone || !/^[\d\s+().-]+$/.test(typed) || digits.length < 4) return false;
  const stored = phone.replace(/\D/g, '');
  const bare = digits.replace(/^(0|62)/, '');
  // 0811 is also looked for as 62811, and 62811 as 0811.
  const swapped = digits.startsWith('0') ? `62${bare}` : digits.startsWith('62') ? `0${bare}` : digits;
  return (
    stored.includes(digits) ||
    stored.includes(swapped) ||
    (bare !== digits && bare.length >= 3 && stored.startsWith(bare))
  );
}
