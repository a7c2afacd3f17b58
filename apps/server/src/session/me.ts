/*
 * Answers what signed-in people may read about themselves: their profile, the settings of their
 * businesses, and their workplaces with outlets. Accounts and passwords lie in the server-wide
 * store, while users, PINs, tenants and outlets lie in a store per business, so the routes join
 * the two. userIn finds the person's row in one business, and placesOf repeats that over several
 * and drops those where the person is gone. The profile route calls userIn directly; the other two
 * build on placesOf.
 */
import type { IdentifierKind } from '@meradin/wire/session/identifiers';
import { type IdentifierStatus, Me, MeAccess, WorkplaceList } from '@meradin/wire/session/me';
import type { PersonCall } from '../core/call.ts';
import { accounts, passwords, pins, tenants, type UserRow, users } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { worksAt } from '../core/rights.ts';
import { outlets } from '../outlet/outlets.ts';
import { verifiedAt } from './accounts.ts';

const OWN = { signedIn: 'Tells only what is theirs.' };

export const meRoutes = resource('me', (route) => {
  route.person.get('/v1/me', { who: OWN, answer: Me }, ({ store, person, sender }) => {
    const { accountId, tenantId } = person;
    const here = tenantId ? userIn({ store, person }, tenantId) : undefined;
    const account = accountId ? store.server.get(accounts, accountId) : undefined;
    // The account wins over the user row for email and phone, but the answer below prefers the
    // user row for id and name, since those can differ from shop to shop. With neither row the
    // request ends here with a 403.
    const known = account ?? here ?? refuse(403, 'user_archived');
    // Proof times are kept with the account, so somebody without one has no proven contact, even
    // if their user row holds an address or number.
    const provenAt = (kind: IdentifierKind) => (account && verifiedAt(account, kind, sender)) ?? '';
    return {
      user_id: here?.id ?? known.id,
      display_name: here?.display_name ?? known.display_name,
      email: known.email ?? '',
      phone: known.phone_e164 ?? '',
      email_verified_at: provenAt('email'),
      phone_verified_at: provenAt('phone'),
      has_password: accountId !== null && store.server.find(passwords, accountId) !== undefined,
      identifier_status: {
        email: identifierStatus(known.email, provenAt('email')),
        phone: identifierStatus(known.phone_e164, provenAt('phone')),
      },
      resolved_role: here?.role === 'owner' ? 'business_owner' : here?.role,
      cashier_pin_set: here && store.business(tenantId!).find(pins, here.id) !== undefined,
    };
  });

  route.person.get('/v1/me/access', { who: OWN, answer: MeAccess }, ({ store, person, senderOf }) => {
    const businesses = placesOf({ store, person });
    // Falls back to the first business when the session names none, or one that placesOf dropped.
    // With no business at all, the id comes from the claims, and the spread below leaves out
    // sends_by and is_sample altogether.
    const here = businesses.find(({ tenant }) => tenant.id === person.tenantId) ?? businesses[0];
    return {
      user_id: here?.user.id ?? person.claims.sub,
      tenants: businesses.map(({ tenant }) => ({
        id: tenant.id,
        display_name: tenant.display_name,
        cash_rounding_step: tenant.cash_rounding_step,
        cash_rounding_direction: tenant.cash_rounding_direction,
        item_tax_inclusive_default: tenant.item_tax_inclusive_default,
        manual_discount_limit_pct: tenant.manual_discount_limit_pct,
        manual_discount_limit_all: tenant.manual_discount_limit_all,
        manual_discount_includes_presets: tenant.manual_discount_includes_presets,
        discount_owner_code: tenant.discount_owner_code,
      })),
      wa_receipts_enabled: here?.tenant.wa_receipts_enabled ?? true,
      ...(here && {
        sends_by: [...senderOf(here.tenant.id).ways],
        is_sample: here.tenant.is_sample ?? false,
      }),
    };
  });

  // Suspended businesses stay in the list and are marked as such. Archived outlets are left out,
  // and so are those where worksAt denies this user.
  route.person.get('/v1/me/workplaces', { who: OWN, answer: WorkplaceList }, (call) => ({
    workplaces: placesOf(call).map(({ tenant, user, db }) => ({
      tenant_id: tenant.id,
      tenant_name: tenant.display_name,
      business_name: tenant.legal_name || tenant.display_name,
      role: user.role,
      suspended: tenant.suspended_at !== null,
      outlets: db
        .list(outlets, { archived_at: null })
        .filter(({ id }) => worksAt(user, id))
        .map(({ id, name, vertical, address_line1 = '' }) => ({
          id,
          name,
          vertical,
          address: address_line1,
        })),
    })),
  }));
});

type Asking = Pick<PersonCall, 'store' | 'person'>;

/** The businesses where the person works. An employer can reset a PIN, which tells nothing of other employers then. */
function placesOf({ store, person }: Asking) {
  const { accountId, claims } = person;
  // Only a staff session whose user is the owner in the business named by the claims counts here.
  const isOwnPin = claims.kind === 'staff' && userIn({ store, person }, claims.tenant)?.role === 'owner';
  // Such an owner, if they have an account, gets every business where a user row carries that
  // account. Everyone else gets just the ids that came with the call.
  const ids = accountId && isOwnPin ? store.locate(users, { account_id: accountId }) : person.tenantIds;
  return ids.flatMap((id) => {
    const user = userIn({ store, person }, id);
    const db = store.business(id);
    // An empty array makes flatMap skip the business, so one where the person is unknown or
    // archived vanishes without an error.
    return user && !user.archived_at ? [{ db, user, tenant: db.get(tenants, id) }] : [];
  });
}

/**
 * With an account, the row is found by its link to the account, because a user's id need not be
 * the account's id. Without one, claims.sub is itself the user id. It doesn't look at archived_at,
 * which placesOf checks for itself.
 */
function userIn({ store, person }: Asking, tenantId: string): UserRow | undefined {
  const { accountId, claims } = person;
  const db = store.business(tenantId);
  return accountId ? db.first(users, { account_id: accountId }) : db.find(users, claims.sub);
}

/**
 * A missing identifier comes first: null with an old proof time is still 'none'. An address
 * without a proof time is 'unverified', with one 'verified'.
 */
export const identifierStatus = (identifier: string | null, verifiedAt: string | null): IdentifierStatus =>
  !identifier ? 'none' : verifiedAt ? 'verified' : 'unverified';
