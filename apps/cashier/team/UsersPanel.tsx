/*
 * Switches between the team list and the permissions, and remembers which role the permissions
 * should open with. TeamTab can ask for a role's permissions through openPerms, which sets the
 * role and changes the tab in one go.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { Segmented } from '../kit/settings/Segmented';
import { hydrateRolePermissions } from '../session/permissions/rolePermissions';
import { useWantedRow } from '../shell/settingsPanel';
import { PermsTab } from './permissions/PermsTab';
import { DECIDED_ROLES, type DecidedRole } from './permissions/surfaced';
import { TeamTab } from './TeamTab';

/** Who works here, and what each may do. */
export function UsersPanel() {
  const t = useT();
  // Undefined when no row is wanted, which leads to the team tab. It only picks the first tab; a
  // later change doesn't switch it.
  const isLedToRight = useWantedRow()?.labelKey.startsWith('perm.');
  const [tab, setTab] = useState<'team' | 'perms'>(isLedToRight ? 'perms' : 'team');
  const [role, setRole] = useState<DecidedRole>('cashier');
  useEffect(() => void hydrateRolePermissions(), []);
  const openPerms = (wanted: string) => {
    // Owners and administrators may do everything: there is nothing to show for them.
    setRole((now) => DECIDED_ROLES.find((known) => known === wanted) ?? now);
    setTab('perms');
  };
  // Only the chosen tab is mounted, so leaving the team tab also drops the sheet open in it.
  return (
    <>
      <View style={styles.tabs}>
        <Segmented
          full
          options={[
            { id: 'team', label: t('settings.users.tab.team') },
            { id: 'perms', label: t('settings.users.tab.perms') },
          ]}
          value={tab}
          onChange={setTab}
        />
      </View>
      {tab === 'team' ? <TeamTab onOpenPerms={openPerms} /> : <PermsTab initialRole={role} />}
    </>
  );
}

const styles = StyleSheet.create({ tabs: { marginBottom: 16 } });
