import { useOnlineStatus } from '../../api/online/onlineStatus';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { clockAt, onOutletWall } from '../../kit/format/clock';
import { formatDay } from '../../kit/format/days';
import { SubText } from '../../kit/text/Text';
import { useOfflineManagers } from './offlineManagers';

/** Without a connection: until when a PIN still approves here, or who has to sign in once before it does again. */
export function OfflineApprovers({
  otherwise,
  requireOnline,
}: {
  otherwise?: string;
  /** The server itself has to see the PIN. */
  requireOnline?: boolean | undefined;
}) {
  const t = useT();
  const text = useOfflineApprovalText();
  const isOffline = useOnlineStatus() === 'offline';
  const why = requireOnline ? t('error.code.managerRequiresOnline') : text;
  const said = isOffline ? why : otherwise;
  return said ? <SubText style={{ marginTop: 8, fontSize: 14, lineHeight: 20 }}>{said}</SubText> : null;
}

/** The same in words, also while there is a connection; undefined until it is known. */
export function useOfflineApprovalText(): string | undefined {
  const t = useT();
  const locale = useLocale();
  const managers = useOfflineManagers();
  if (!managers) return undefined;
  const { names, untilMs } = managers;
  if (untilMs !== null)
    return t('approval.untilTpl', {
      names: names.join(', '),
      time: `${formatDay(onOutletWall(untilMs), locale)} ${clockAt(untilMs, locale)}`,
    });
  return names.length > 0 ? t('approval.signInTpl', { names: names.join(', ') }) : t('approval.noneSeen');
}
