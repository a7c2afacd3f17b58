/*
 * Builds the pages that people see behind a link: a password form, a page for dead links and a
 * page for success, each in three languages. A caller turns the outcome of a code or a refusal
 * into a Notice, and passwordPage shows the text under that key. The forms name no target, so the
 * browser posts them back to the link they came from, and the pressed button's `action` value
 * tells sending a code from saving.
 */
import type { ContactLocale } from '@meradin/domain/contact/contactLocale';
import { PASSWORD_MIN_LENGTH } from '@meradin/wire/session/auth';
import type { OtpChallenge } from '@meradin/wire/session/otp';
import type { FileAnswer } from '../core/answer/fileAnswer.ts';
import { escaped, pageAnswer } from '../core/answer/page.ts';
import { Refusal } from '../core/refusal.ts';

/** What a page behind a link asks for. */
export interface PasswordForm {
  title: string;
  /** Who or what it is about. */
  about: string;
  /** 'optional': people may have one already, or sign in with codes. */
  password: 'required' | 'optional';
  /** The masked number or address that a code proves first. */
  codeTo?: string;
}

/**
 * The Indonesian keys define which notices exist, so the other languages need the same ones. Some
 * keys equal refusal codes, such as invalid_otp and rate_limited: rename one and noticeOf falls
 * back to 'failed' for it.
 */
const TEXTS = {
  id: {
    password: `Kata sandi baru (minimal ${PASSWORD_MIN_LENGTH} karakter)`,
    optional: 'Boleh kosong jika Anda sudah punya kata sandi atau ingin masuk dengan kode.',
    // A function, as languages put the address in different places: last in Indonesian and
    // English, first in Chinese.
    code: (to: string) => `Kode untuk ${to}`,
    send: 'Kirim kode',
    save: 'Simpan',
    gone: 'Link ini sudah dipakai atau kedaluwarsa. Minta link baru.',
    open: 'Buka Meradin',
    sent: 'Kode terkirim.',
    undelivered: 'Kode belum terkirim. Coba kirim ulang.',
    kept: 'Server ini belum mengirim pesan. Kodenya ada di kotak pesan server: tanya yang mengurusnya.',
    password_too_short: 'Kata sandi terlalu pendek.',
    invalid_otp: 'Kode salah. Coba lagi.',
    rate_limited: 'Terlalu banyak percobaan. Coba lagi nanti.',
    wa_unavailable: 'WhatsApp sekarang tidak bisa dipakai di sini. Minta undangan lewat email.',
    failed: 'Belum berhasil. Coba lagi.',
  },
  en: {
    password: `New password (at least ${PASSWORD_MIN_LENGTH} characters)`,
    optional: 'Leave it empty if you have one already or want to sign in with codes.',
    code: (to: string) => `Code for ${to}`,
    send: 'Send code',
    save: 'Save',
    gone: 'This link was used already or has expired. Ask for a new one.',
    open: 'Open Meradin',
    sent: 'Code sent.',
    undelivered: 'The code wasn’t sent. Try again.',
    kept: 'This server sends no messages yet. The code lies in its message inbox: ask whoever runs it.',
    password_too_short: 'This password is too short.',
    invalid_otp: 'Wrong code. Try again.',
    rate_limited: 'Too many tries. Try again later.',
    wa_unavailable: 'WhatsApp can’t be used here right now. Ask for an invitation by email.',
    failed: 'That didn’t work. Try again.',
  },
  zh: {
    password: `新密码（至少 ${PASSWORD_MIN_LENGTH} 个字符）`,
    optional: '如果您已有密码或想用验证码登录，可以留空。',
    code: (to: string) => `${to} 的验证码`,
    send: '发送验证码',
    save: '保存',
    gone: '此链接已使用或已过期，请重新获取。',
    open: '打开 Meradin',
    sent: '验证码已发送。',
    undelivered: '验证码没有发出，请重新发送。',
    kept: '此服务器还不能发送消息。验证码在服务器的消息箱里，请向管理服务器的人索取。',
    password_too_short: '密码太短。',
    invalid_otp: '验证码错误，请重试。',
    rate_limited: '尝试次数过多，请稍后再试。',
    wa_unavailable: '这里现在无法使用 WhatsApp，请让对方改用邮箱邀请您。',
    failed: '未成功，请重试。',
  },
};
/**
 * These are announced with the role 'status', which lets a screen reader finish first. Other
 * notices get 'alert', which interrupts.
 */
const GOOD_NEWS: readonly (Notice | undefined)[] = ['sent', 'kept'];
/**
 * `code` is left out because it is a function and can't be shown as it stands.
 */
type Notice = Exclude<keyof (typeof TEXTS)['id'], 'code'>;

/**
 * Text that comes in with the form, `about` and `codeTo`, is escaped before it goes into the
 * markup. The texts above are constants and go in directly.
 */
export function passwordPage(lang: ContactLocale, form: PasswordForm, notice?: Notice): FileAnswer {
  const text = TEXTS[lang];
  const multipart = 'method="post" enctype="multipart/form-data"';
  // A form of its own, or the Enter key would ask for another code instead of saving.
  const ask = form.codeTo
    ? `<form ${multipart}><button class="second" name="action" value="send">${text.send}</button></form>`
    : '';
  // The field is required, which is one more reason for the separate form: the browser would
  // refuse to send off a request for a code while this field is empty.
  const code = form.codeTo
    ? `<label>${escaped(text.code(form.codeTo))}<input name="code" inputmode="numeric" autocomplete="one-time-code" required></label>`
    : '';
  const isOptional = form.password === 'optional';
  // Browsers don't apply minlength to an empty field, so an optional password may stay blank, but
  // once typed it must be long enough. This only spares a round trip; the length has to be checked
  // on the server too.
  const password = `<label>${text.password}<input name="password" type="password" autocomplete="new-password"
minlength="${PASSWORD_MIN_LENGTH}"${isOptional ? '' : ' required'}>${isOptional ? `<small>${text.optional}</small>` : ''}</label>`;
  // The notice stands between the subject and the forms, and is left out when there is none, as on
  // the first visit.
  return pageAnswer({
    lang,
    title: form.title,
    body: `<p>${escaped(form.about)}</p>${notice ? `<p role="${GOOD_NEWS.includes(notice) ? 'status' : 'alert'}">${text[notice]}</p>` : ''}
${ask}<form ${multipart}>${code}${password}<button name="action" value="save">${text.save}</button></form>`,
  });
}

export const gonePage = (lang: ContactLocale, title: string): FileAnswer =>
  pageAnswer({ lang, title, body: `<p>${TEXTS[lang].gone}</p>` });

export const donePage = (lang: ContactLocale, title: string, about: string): FileAnswer =>
  pageAnswer({
    lang,
    title,
    body: `<p>${escaped(about)}</p><a class="button" href="/">${TEXTS[lang].open}</a>`,
  });

/** What became of a code that was asked for. */
export const noticeOfCode = ({ delivery_failed, is_kept }: OtpChallenge): Notice =>
  delivery_failed ? 'undelivered' : is_kept ? 'kept' : 'sent';

/** People who read a page can't do anything with a refusal's code. */
export function noticeOf(error: unknown): Notice {
  // Anything but a refusal is a real failure and is thrown on, so that it isn't passed off as a
  // mistake of the reader.
  if (!(error instanceof Refusal)) throw error;
  // Checks own keys only, so a code can't match something inherited such as 'toString'. For
  // example, 'password_too_short' keeps its own text, while 'otp_consumed' has none and becomes
  // 'failed'.
  return Object.hasOwn(TEXTS.id, error.code) ? (error.code as Notice) : 'failed';
}
