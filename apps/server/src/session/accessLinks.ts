import type { ContactLocale } from '@meradin/domain/contact/contactLocale';
import { shortName } from '@meradin/domain/text/shortName';
import { Id, LooseId, Time } from '@meradin/wire/fields';
import { IdentifierKind } from '@meradin/wire/session/identifiers';
import Type from 'typebox';
import { readerLanguage } from '../core/answer/page.ts';
import type { BusinessCall, Call, OpenCall, Telling } from '../core/call.ts';
import { accounts, newRole, tenants, type UserRow, users } from '../core/identity.ts';
import { publishIn } from '../core/publishIn.ts';
import { resource } from '../core/resource.ts';
import type { Sender } from '../core/sender.ts';
import type { Db, Store } from '../core/store/store.ts';
import { type RowOf, table } from '../core/store/table.ts';
import { serveAgain } from '../service/serviceStaff.ts';
import { invitations } from '../team/invitationRows.ts';
import { isMember } from '../team/staffRules.ts';
import { type AccountRow, giveProven, hashOfNew, holderOf, opensWith, setPassword } from './accounts.ts';
import { checkCodeOfStranger, issueCode, minutesAfter, newKey, useProof } from './codes.ts';
import { type Contact, masked, type Proven } from './contacts.ts';
import {
  donePage,
  gonePage,
  noticeOf,
  noticeOfCode,
  type PasswordForm,
  passwordPage,
} from './passwordPage.ts';

const DAYS = 7;

/** Links that give a person an own sign-in in a business. */
const accessLinks = table(
  'access_links',
  Type.Object({
    id: Id,
    hash: Type.String(),
    /** Of the part that only the message to the person holds. With it, the link proves the contact. */
    proof_hash: Type.String(),
    kind: IdentifierKind,
    value: Type.String(),
    /** The invitation or the staff member. */
    subject_id: LooseId,
    expires_at: Time,
    /** The message went to the person. Else it lies in the inbox, where others could open it. */
    was_sent: Type.Optional(Type.Boolean()),
  }),
  { indexes: [['subject_id']], lookups: [['hash']] },
);
type Invitation = RowOf<typeof invitations>;

/** Who brings people to a business. Samples write to nobody: their people are made up, and a number may be somebody's. */
export function inviterIn({ sender, senderOf }: Call, tenantId: string): Sender {
  const own = senderOf(tenantId);
  return own.keeps ? own : sender;
}

export interface NewLink {
  /** For passing on by hand: opening it takes a code as well. */
  url: string;
  /** For the message to the person. */
  ownUrl: string;
  expires_at: string;
}

/** A link for an invitation or a staff member, which replaces the one before. */
export function newAccessLink(
  call: BusinessCall,
  subjectId: string,
  { contact: { kind, value }, wasSent }: Proven,
): NewLink {
  const { db, hasher, settings, now } = call;
  endAccessLinks(db, subjectId);
  const [key, proof] = [newKey(), newKey()];
  const { expires_at } = db.insert(accessLinks, {
    hash: hasher.findable(key),
    proof_hash: hasher.findable(proof),
    kind,
    value,
    subject_id: subjectId,
    expires_at: minutesAfter(now, DAYS * 24 * 60),
    was_sent: wasSent,
  });
  const url = `${settings.url}/v1/join/${key}`;
  return { url, ownUrl: `${url}.${proof}`, expires_at };
}

export function endAccessLinks(db: Db, subjectId: string): void {
  for (const { id } of db.list(accessLinks, { subject_id: subjectId })) db.remove(accessLinks, id);
}

/** When the links of these people end, by their ids. */
export const linkEnds = (db: Db): Map<string, string> =>
  new Map(db.list(accessLinks).map(({ subject_id, expires_at }) => [subject_id, expires_at]));

const TEXTS = {
  id: {
    title: (business: string) => `Bergabung dengan ${business}`,
    about: (name: string, contact: string) => `Halo, ${name}. Anda masuk ke Meradin dengan ${contact}.`,
    done: 'Selesai. Sekarang Anda bisa masuk ke Meradin.',
  },
  en: {
    title: (business: string) => `Join ${business}`,
    about: (name: string, contact: string) => `Hello ${name}. You sign in to Meradin with ${contact}.`,
    done: 'Done. You can sign in to Meradin now.',
  },
  zh: {
    title: (business: string) => `加入 ${business}`,
    about: (name: string, contact: string) => `${name}，您好！您登录 Meradin 的账号是 ${contact}。`,
    done: '完成。您现在可以登录 Meradin。',
  },
};

const Form = Type.Object({
  action: Type.Optional(Type.String()),
  code: Type.Optional(Type.String({ maxLength: 20 })),
  password: Type.Optional(Type.String({ maxLength: 200 })),
});

const BY_LINK = { anyone: 'The key in the link can’t be guessed.' };

export const accessLinkRoutes = resource('access_links', (route) => {
  route.open.get('/v1/join/:key', { who: BY_LINK }, (call) => {
    const lang = readerLanguage(call);
    const opened = open(call, call.params.key);
    return opened ? passwordPage(lang, formFor(lang, opened)) : gonePage(lang, 'Meradin');
  });

  route.open.post(
    '/v1/join/:key',
    {
      who: BY_LINK,
      body: Form,
      prepare: async (call) => {
        const opened = open(call, call.params.key);
        if (!opened) return {};
        const { action, code, password } = call.body;
        const order = { purpose: 'join', contact: opened.contact };
        try {
          if (action === 'send') {
            const asked = { ...order, wishes: { locale: readerLanguage(call) } };
            return {
              notice: noticeOfCode(
                await issueCode({ ...call, sender: inviterIn(call, opened.db.tenantId!) }, asked),
              ),
            };
          }
          const hash = password ? await hashOfNew(call, password) : null;
          return {
            hash,
            proof: opened.isProven ? null : checkCodeOfStranger(call, order, { otp_code: code }),
          };
        } catch (error) {
          return { notice: noticeOf(error) };
        }
      },
    },
    (call) => {
      const { store, ready, params } = call;
      const lang = readerLanguage(call);
      const opened = open(call, params.key);
      if (!opened) return gonePage(lang, 'Meradin');
      const form = formFor(lang, opened);
      if (ready.notice) return passwordPage(lang, form, ready.notice);
      const known = accountOf(store, opened);
      if (isSomeoneElse(opened, known)) return passwordPage(lang, form, 'failed');
      if (ready.proof) useProof(call, ready.proof);
      const account = join(call, opened, known, ready.proof ?? opened);
      if (ready.hash) setPassword(store, account, ready.hash);
      return donePage(lang, form.title, TEXTS[lang].done);
    },
  );
});

interface Opened extends Proven {
  db: Db;
  /** The link itself came from the message. Else a code has to prove the contact. */
  isProven: boolean;
  /** Whom it lets in: someone new, or a staff member. */
  subject: Invitation | UserRow;
}

function open({ store, hasher, now }: OpenCall, fullKey: string): Opened | undefined {
  const [key = '', proof = ''] = fullKey.split('.');
  const hash = hasher.findable(key);
  const [tenantId] = store.locate(accessLinks, { hash });
  if (!tenantId) return undefined;
  const db = store.business(tenantId);
  const link = db.first(accessLinks, { hash })!;
  const staff = db.find(users, link.subject_id);
  const subject = staff ?? db.find(invitations, link.subject_id);
  if (!subject || staff?.archived_at || link.expires_at <= now) return undefined;
  const contact = { kind: link.kind, value: link.value };
  const isProven = link.proof_hash === hasher.findable(proof);
  return { db, contact, subject, isProven, wasSent: link.was_sent === true };
}

const formFor = (lang: ContactLocale, { db, subject, contact, isProven }: Opened): PasswordForm => ({
  title: TEXTS[lang].title(db.get(tenants, db.tenantId!).display_name),
  // Whoever was only handed the link may not learn the whole number or address from it.
  about: TEXTS[lang].about(shortName(subject.display_name), isProven ? contact.value : masked(contact)),
  password: 'optional',
  ...(!isProven && { codeTo: masked(contact) }),
});

/** The account that the person has already, if any. */
function accountOf(store: Store, { contact, subject }: Opened): AccountRow | undefined {
  if ('account_id' in subject && subject.account_id) return store.server.get(accounts, subject.account_id);
  const holder = holderOf(store, contact);
  return holder && opensWith(holder, contact.kind) ? holder : undefined;
}

/** Two people of one business can't share an account. Whoever has left and was taken on again is the same person. */
function isSomeoneElse({ db, subject }: Opened, account: AccountRow | undefined): boolean {
  const theirs = account && personOf(db, account);
  return 'account_id' in subject && theirs !== undefined && theirs.id !== subject.id && !theirs.archived_at;
}

/** Gives the person an account and their place in the business. */
function join(call: OpenCall, opened: Opened, known: AccountRow | undefined, proof: Proven): AccountRow {
  const { store, now } = call;
  const { db, contact, subject } = opened;
  const invitation = 'account_id' in subject ? undefined : subject;
  // Whoever is promoted works here already, under a number or address that only this link has proven.
  const person =
    'account_id' in subject ? subject : ((known && personOf(db, known)) ?? withoutAccount(db, contact));
  // A staff member's first account has their own id, so that the till sees one person.
  const id = person && !store.server.find(accounts, person.id) ? person.id : undefined;
  const made =
    known ??
    store.server.insert(accounts, {
      ...(id && { id }),
      display_name: subject.display_name,
      session_version: 1,
    });
  const account = giveProven(store, made.id, proof, now);
  endAccessLinks(db, subject.id);
  const publish = publishIn(call, db);
  if (invitation) admitMember({ db, now, publish }, invitation, { account, person });
  else {
    const before = personOf(db, account);
    if (before) db.update(users, before.id, { account_id: null });
    db.update(users, subject.id, { account_id: account.id });
  }
  publish(null, { kind: 'settings_changed' });
  return account;
}

const personOf = (db: Db, { id }: AccountRow) => db.first(users, { account_id: id });

const withoutAccount = (db: Db, { kind, value }: Contact): UserRow | undefined =>
  db.first(users, { account_id: null, [kind === 'phone' ? 'phone_e164' : 'email']: value });

function admitMember(
  call: Telling,
  { id, role, display_name }: Invitation,
  { account, person }: { account: AccountRow; person: UserRow | undefined },
): void {
  const { db, now } = call;
  db.remove(invitations, id);
  const { email, phone_e164 } = account;
  const everywhere = { email, phone_e164, account_id: account.id, outlet_ids: [] };
  if (!person) {
    const ownId = !db.find(users, account.id) && { id: account.id };
    db.insert(users, { ...ownId, display_name, role, ...everywhere });
  } else if (person.archived_at || !isMember(person)) {
    // Nobody loses the business by opening an old link.
    if (person.archived_at) serveAgain(call, person);
    db.update(users, person.id, { ...newRole(person, role, now), ...everywhere, archived_at: null });
  }
}
