import { nameKey } from '../catalog/nameKey.ts';

/** How an outlet knows somebody. */
export interface KnownBy {
  customer_id: string | null;
  contact_name: string;
  contact_phone_e164: string | null;
}

const isOnlyNamed = ({ customer_id, contact_phone_e164 }: KnownBy): boolean =>
  !customer_id && !contact_phone_e164;

/** Without a doubt: by member or number. */
export const isKnownAs = (one: KnownBy, other: KnownBy): boolean =>
  (Boolean(one.customer_id) && one.customer_id === other.customer_id) ||
  (Boolean(one.contact_phone_e164) && one.contact_phone_e164 === other.contact_phone_e164);

/** There is more than one Joko: a name counts only where one of the two has nothing else. */
export function isSamePerson(one: KnownBy, other: KnownBy): boolean {
  if (isKnownAs(one, other)) return true;
  const name = nameKey(one.contact_name);
  return name !== '' && name === nameKey(other.contact_name) && (isOnlyNamed(one) || isOnlyNamed(other));
}

/** Of what was put by, that of somebody: by whatever tells them best. */
export function creditOf<Credit extends KnownBy>(
  person: KnownBy,
  credits: readonly Credit[],
): Credit | undefined {
  const own = credits.filter((credit) => isSamePerson(credit, person));
  return (
    own.find(({ customer_id }) => customer_id && customer_id === person.customer_id) ??
    own.find(({ contact_phone_e164: phone }) => phone && phone === person.contact_phone_e164) ??
    own[0]
  );
}
