/*
 * Decides who in a business gets the daily sales message and by which channel, and lets each
 * reader change that for themselves. Every route first turns the caller into a business store
 * through `businessOf`, then works on the users that `summaryReadersIn` yields. What a reader gets
 * isn't stored as such: `summaryWays` derives it on each call from the stored choice, the verified
 * contacts of the account and the channels of the sender. The job that sends the messages uses the
 * same two exported functions, so settings and sending follow one rule.
 */
import { Id, Nullable } from '@meradin/wire/fields';
import {
  ChangeOwnSalesSummary,
  OwnSalesSummary,
  SalesSummaryStatus,
} from '@meradin/wire/reports/salesSummary';
import Type from 'typebox';
import type { PersonCall } from '../core/call.ts';
import { accounts, type UserRow, users } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Sender } from '../core/sender.ts';
import type { Db } from '../core/store/store.ts';
import { type RowOf, table } from '../core/store/table.ts';
import { verifiedAt } from '../session/accounts.ts';
import { isMember } from '../team/staffRules.ts';

/** What somebody has chosen, by their user id. */
const summaryReaders = table(
  'summary_readers',
  Type.Object({ id: Id, daily_email: Nullable(Type.Boolean()), daily_whatsapp: Nullable(Type.Boolean()) }),
);

export const salesSummaryRoutes = resource('sales_summary', (route) => {
  route.person.get(
    '/v1/sales-summary-settings/status',
    { who: { signedIn: 'Whoever closes the day is told what goes out.' }, answer: SalesSummaryStatus },
    (call) => {
      const db = businessOf(call);
      const sender = call.senderOf(db.tenantId!);
      // One reader with a channel switched on is enough for a true below. With one at `{
      // daily_whatsapp: true }` and another at `{ daily_email: false }`, the answer is WhatsApp
      // true, e-mail false. Only these totals leave the route, since anybody signed in may ask.
      const ways = summaryReadersIn(db).map((user) => summaryWays(db, user, accountOf(call, user), sender));
      return {
        live: sender.ways.length > 0,
        daily_email: ways.some(({ daily_email }) => daily_email),
        daily_whatsapp: ways.some(({ daily_whatsapp }) => daily_whatsapp),
        ...(sender.keeps && { is_kept: true }),
      };
    },
  );

  const OWN = { signedIn: 'Everybody decides for themselves.' };

  route.person.get('/v1/sales-summary-settings/me', { who: OWN, answer: OwnSalesSummary }, (call) => {
    const db = businessOf(call);
    const reader = readerOf(call, db);
    // Somebody who is no reader gets the same empty answer as a reader without a verified contact;
    // only changing is refused.
    return reader ? summaryWays(db, reader, accountOf(call, reader), call.senderOf(db.tenantId!)) : {};
  });

  route.person.patch(
    '/v1/sales-summary-settings/me',
    { who: OWN, body: ChangeOwnSalesSummary, answer: OwnSalesSummary },
    (call) => {
      const db = businessOf(call);
      // The language belongs to the account in the server's store, the rest to the business's own
      // row, so they are split before writing.
      const { locale, ...ways } = call.body;
      const reader = readerOf(call, db) ?? refuse(403, 'capability_denied');
      db.put(summaryReaders, { id: reader.id, ...ways });
      // The `!` holds because `summaryReadersIn` drops users without an account.
      if (locale) call.store.server.update(accounts, reader.account_id!, { locale });
      return summaryWays(db, reader, accountOf(call, reader), call.senderOf(db.tenantId!));
    },
  );
});

/** The sums of a business are its owners' and administrators'. */
export const summaryReadersIn = (db: Db): UserRow[] =>
  db.list(users, { archived_at: null }).filter((user) => user.account_id && isMember(user));

/** Until they choose, they get them once: by WhatsApp, or else by e-mail. Nothing goes where nobody has proven to be. */
export function summaryWays(
  db: Db,
  { id }: UserRow,
  account: RowOf<typeof accounts> | undefined,
  sender: Sender,
): OwnSalesSummary {
  // No row yet, or null in a column, both mean "not chosen" and fall to the defaults below; a
  // stored false stays false.
  const chosen = db.find(summaryReaders, id);
  const { ways } = sender;
  const hasPhone = ways.includes('whatsapp') && account?.phone_e164 && verifiedAt(account, 'phone', sender);
  const hasEmail = ways.includes('email') && account?.email && verifiedAt(account, 'email', sender);
  // A channel that can't be used is left out rather than set to false, and callers rely on that
  // difference. Without a choice, phone and e-mail both verified give WhatsApp true and e-mail
  // false; e-mail alone gives true. Switching WhatsApp off doesn't switch e-mail on, as the
  // default looks at `hasPhone`, not at the choice.
  return {
    ...(hasPhone && { daily_whatsapp: chosen?.daily_whatsapp ?? true }),
    ...(hasEmail && { daily_email: chosen?.daily_email ?? !hasPhone }),
  };
}

type Asking = Pick<PersonCall, 'store' | 'person'>;

const accountOf = ({ store }: Pick<PersonCall, 'store'>, { account_id }: UserRow) =>
  account_id ? store.server.find(accounts, account_id) : undefined;

const businessOf = ({ store, person }: Asking): Db =>
  store.business(person.tenantId ?? refuse(400, 'tenant_required'));

/**
 * The caller is known by account, the readers are users of this business, so the two are matched
 * by `account_id`.
 */
const readerOf = ({ person }: Asking, db: Db): UserRow | undefined =>
  summaryReadersIn(db).find(({ account_id }) => account_id === person.accountId);
