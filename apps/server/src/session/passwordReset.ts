/*
 * Sets a new password for people who can't sign in, by a mailed link or by a code sent to their
 * phone. In both, prepare checks the proof and does the slow hashing, then the handler uses up the
 * proof and calls resetFor, which finds the account and writes. That order matters: a bad guess
 * costs no hash, and a password that is refused leaves the link or code usable. The link's page
 * comes from the shared password page, so refusals there turn into notices instead of error codes.
 */
import type { ContactLocale } from '@meradin/domain/contact/contactLocale';
import { contactLocale } from '@meradin/domain/contact/contactLocale';
import { ForgotPassword, PasswordLinkAsked, ResetByPhone } from '@meradin/wire/session/passwordReset';
import Type from 'typebox';
import { readerLanguage } from '../core/answer/page.ts';
import type { OpenCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { giveProven, hashOfNew, holderOf, opensWith, setPassword } from './accounts.ts';
import { checkCodeOfStranger, delivers, issueKey, PER_ADDRESS, proofOfKey, useProof } from './codes.ts';
import { type Contact, contactOf, type Proven, readContact } from './contacts.ts';
import { donePage, gonePage, noticeOf, passwordPage } from './passwordPage.ts';

/**
 * Both the key's lifetime and the text of the mail use this, so what people read stays true if it
 * changes.
 */
const LINK_MINUTES = 60;

const TEXTS = {
  id: {
    mail: (url: string) => `Buat kata sandi Meradin yang baru: ${url}\nLink berlaku ${LINK_MINUTES} menit.`,
    title: 'Kata sandi baru',
    done: 'Kata sandi tersimpan. Masuklah dengan kata sandi baru. Kasir yang terhubung tetap bisa dibuka dengan PIN. Kalau ada yang hilang, lepas di “Perangkat kasir”.',
  },
  en: {
    mail: (url: string) =>
      `Choose a new Meradin password: ${url}\nThe link works for ${LINK_MINUTES} minutes.`,
    title: 'New password',
    done: 'Password saved. Sign in with it. Connected tills still open with a PIN. Remove a lost one under “Tills”.',
  },
  zh: {
    mail: (url: string) => `设置新的 Meradin 密码：${url}\n链接在 ${LINK_MINUTES} 分钟内有效。`,
    title: '新密码',
    done: '密码已保存，请使用新密码登录。已连接的收银设备仍可用 PIN 打开。丢失的设备请在“收银设备”中移除。',
  },
};

const BY_LINK = { anyone: 'The key in the message can’t be guessed.' };

export const passwordResetRoutes = resource('password_reset', (route) => {
  route.open.post(
    '/v1/auth/forgot',
    {
      who: { anyone: 'Whoever forgot their password can’t sign in.' },
      body: ForgotPassword,
      answer: PasswordLinkAsked,
      prepare: async ({ body, countAttempt, address }) => {
        // Null when the text can't be read as an address. The handler then gives the usual answer
        // instead of an error.
        const contact = readContact('email', body.email);
        // Comes before the count per mailbox: once an asker is shut out, their further requests
        // leave no row for each new address. It also counts requests whose address can't be read.
        countAttempt(`codes for ${address}`, PER_ADDRESS);
        // Protects one mailbox from many askers: five mails in ten minutes and twenty a day.
        if (contact) countAttempt(`forgot ${contact.value}`, { burst: 5, burstSeconds: 600, daily: 20 });
        return contact;
      },
    },
    (call) => {
      const { store, body, ready: contact, settings, sender } = call;
      // Depends on the server's sender alone. All three returns below give this same answer, so it
      // can't show whether an account exists.
      const answer = sender.keeps ? { is_kept: true } : {};
      if (!contact) return answer;
      const account = holderOf(store, contact);
      // Made for strangers, too, and then thrown away: the time would tell who has an account.
      const key = issueKey(call, { purpose: 'reset', contact, wasSent: !sender.keeps }, LINK_MINUTES);
      // An account that the address may not open is treated like no account at all: no mail, the
      // same answer.
      if (!account || !opensWith(account, 'email')) return answer;
      const { mail } = TEXTS[contactLocale(body.locale ?? null)];
      // Nobody waits for it, for the same reason.
      call.afterCommit(() => void delivers(sender, contact, mail(`${settings.url}/v1/auth/reset/${key}`)));
      return answer;
    },
  );

  route.open.post(
    '/v1/auth/reset-by-phone',
    {
      who: { anyone: 'A code proves whose number it is.' },
      body: ResetByPhone,
      prepare: async (call) => {
        const { phone, new_password, otp_code, otp_token } = call.body;
        const contact = contactOf('phone', phone);
        // Asked first, so that a request with neither code nor token isn't counted as a wrong
        // guess.
        if (!otp_code && !otp_token) refuse(422, 'otp_required');
        // First, so that a guess costs no hash.
        const proof = checkCodeOfStranger(call, { purpose: 'reset', contact }, call.body);
        // Only the check has happened by now. If the new password is refused here, the handler
        // never runs and the code stays unused.
        return { proof, hash: await hashOfNew(call, new_password) };
      },
    },
    (call) => {
      const { proof, hash } = call.ready;
      // Two requests with the same code can both get past prepare. This step lets the first one
      // through and refuses the second, so it must come before the password is written.
      useProof(call, proof);
      resetFor(call, proof, hash);
    },
  );

  // Looking at the page only reads the key, so opening the link several times doesn't use it up.
  // An unknown, used or expired key shows the page for dead links.
  route.open.get('/v1/auth/reset/:key', { who: BY_LINK }, (call) => {
    const lang = readerLanguage(call);
    const proof = proofOfKey(call, 'reset', call.params.key);
    return proof ? passwordPage(lang, formFor(lang, proof.contact)) : gonePage(lang, TEXTS[lang].title);
  });

  route.open.post(
    '/v1/auth/reset/:key',
    {
      who: BY_LINK,
      body: Type.Object({ password: Type.String({ maxLength: 200 }) }),
      prepare: async (call) => {
        // Whoever has no key costs no hash. The handler tells them.
        if (!proofOfKey(call, 'reset', call.params.key)) return {};
        try {
          return { hash: await hashOfNew(call, call.body.password) };
        } catch (error) {
          // The refusal is kept as a notice, so that the handler can show the form again with the
          // reason. noticeOf throws anything that isn't a refusal.
          return { notice: noticeOf(error) };
        }
      },
    },
    (call) => {
      const { ready, params } = call;
      const lang = readerLanguage(call);
      const { title, done } = TEXTS[lang];
      // Looked up again, because the key may have been used or have expired while the password was
      // being hashed.
      const proof = proofOfKey(call, 'reset', params.key);
      if (!proof) return gonePage(lang, title);
      // No hash means that the password was refused. The key is left unused, and the same link
      // takes another try.
      if (!ready.hash) return passwordPage(lang, formFor(lang, proof.contact), ready.notice);
      useProof(call, proof);
      resetFor(call, proof, ready.hash);
      return donePage(lang, title, done);
    },
  );
});

/**
 * Sets no `codeTo`, so the page asks for no code: the link is the proof already.
 */
const formFor = (lang: ContactLocale, { value }: Contact) => ({
  title: TEXTS[lang].title,
  about: value,
  password: 'required' as const,
});

function resetFor({ store, now }: OpenCall, proof: Proven, hash: string): void {
  const { contact } = proof;
  // The account is looked up now and not taken from the proof, which names only a contact. By
  // phone, this is where somebody who has proven a number learns that no account has it.
  const account = holderOf(store, contact) ?? refuse(404, 'no_account');
  // An address or number that the account holds without having proven it may not set its password.
  if (!opensWith(account, contact.kind)) refuse(403, 'identifier_unproven');
  // giveProven runs first, being an argument, and its result is what setPassword works on.
  setPassword(store, giveProven(store, account.id, proof, now), hash);
}
