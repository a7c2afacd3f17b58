import type { AppLang } from '../../i18n/lang';
import type { SignupLink } from '../../shell/boot/rootParts';

const LANGS: Record<string, AppLang> = { id: 'ID', en: 'EN', zh: '中' };

/** The link `/?daftar=<number or address>&lang=en`, which opens the sign-up with its contact filled in. */
export function readSignupLink(
  query: string,
): { contact: string; lang: AppLang | null; search: string } | null {
  const asked = new URLSearchParams(query);
  const contact = asked.get('daftar')?.trim();
  if (!contact) return null;
  const lang = LANGS[asked.get('lang')?.toLowerCase() ?? ''] ?? null;
  asked.delete('daftar');
  asked.delete('lang');
  const rest = asked.toString();
  return { contact, lang, search: rest && `?${rest}` };
}

let prefilled = '';

/** The number or address that the link named; "" without a link. */
export const prefilledContact = () => prefilled;

/** Counts once: a reload must not open the sign-up again. */
export function takeSignupLink(): SignupLink | null {
  const { location, history } = globalThis;
  const link = location?.search ? readSignupLink(location.search) : null;
  if (!link || !history) return null;
  history.replaceState(history.state, '', location.pathname + link.search + location.hash);
  return {
    lang: link.lang,
    prefill: () => {
      prefilled = link.contact;
    },
  };
}
