import { useOnlineStatus } from '../../api/online/onlineStatus';
import { useT } from '../../i18n/I18nProvider';
import { Note } from '../../kit/settings/Note';

/** Without the server nobody could sign in again, and the till would stand still. */
export function OfflineSignOutNote() {
  const t = useT();
  if (useOnlineStatus() !== 'offline') return null;
  return <Note tone="danger">{t('gate.signOutOffline')}</Note>;
}
