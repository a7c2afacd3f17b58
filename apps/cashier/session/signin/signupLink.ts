import type { AppLang } from '../../i18n/lang';
import type { SignupLink } from '../../shell/boot/rootParts';

const LANGS: Record<string, AppLang> = { id: 'ID', en: 'EN', zh: '中' };

/** The link `/?daftar=<number or address>&lang=en`, which opens the sign-up with its contact filled in. */
export function signupLinkFromSearch(query: string): { contact: string; lang: AppLang | null } | null {
  const asked = new URLSearchParams(query);
  const contact = asked.get('daftar')?.trim();
  if (!contact) return null;
  return { contact, lang: LANGS[asked.get('lang')?.toLowerCase() ?? ''] ?? null };
}

export function searchWithoutSignupLink(query: string): string {
  const asked = new URLSearchParams(query);
  asked.delete('daftar');
  asked.delete('lang');
  const rest = asked.toString();
  return rest && `?${rest}`;
}

let prefill = '';
const setSignupPrefill = (contact: string) => {
  prefill = contact;
};

/** The number or address that the link named; "" without a link. */
export const peekSignupPrefill = () => prefill;

/** Counts once: a reload must not open the sign-up again. */
export function consumeSignupDeepLink(): SignupLink | null {
  const { location, history } = globalThis;
  const link = location?.search ? signupLinkFromSearch(location.search) : null;
  if (!link || !history) return null;
  const search = searchWithoutSignupLink(location.search);
  history.replaceState(history.state, '', location.pathname + search + location.hash);
  return { lang: link.lang, prefill: () => setSignupPrefill(link.contact) };
}
