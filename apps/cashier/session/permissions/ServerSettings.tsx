import type { CapabilityKey } from '@meradin/domain/access/matrix';
import type { ReactNode } from 'react';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { useT } from '../../i18n/I18nProvider';
import { Note } from '../../kit/settings/Note';
import { SettingsLock, useSettingsLocked } from '../../kit/settings/settingsLock';
import { useCan, useRoleCan } from './useCan';

/** Why somebody can only look at settings, and who can help them. */
export function RightNote({ needs }: { needs: CapabilityKey }) {
  const t = useT();
  const can = useCan(needs);
  const managersMay = useRoleCan('manager', needs);
  return can ? null : <Note>{t(managersMay ? 'settings.lock.right' : 'settings.lock.owner')}</Note>;
}

/**
 * Around settings that the server keeps for all tills: without the right or a connection they can only be read. The
 * page says above them that the connection is missing; the missing right is said here.
 */
export function ServerSettings(props: { needs: CapabilityKey; children: ReactNode }) {
  const can = useCan(props.needs);
  const isOffline = useOnlineStatus() !== 'online';
  const isLocked = useSettingsLocked();
  return (
    <SettingsLock value={!can || isOffline || isLocked}>
      <RightNote needs={props.needs} />
      {props.children}
    </SettingsLock>
  );
}
