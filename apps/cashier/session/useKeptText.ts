import { useSendsBy } from '../api/session/me';
import { useT } from '../i18n/I18nProvider';

/** Why nobody got a message of the business: it only lies in the inbox of whoever runs the server. */
export function useKeptText(): string {
  const t = useT();
  return t(useSendsBy().length > 0 ? 'kept.sample' : 'kept.server');
}
