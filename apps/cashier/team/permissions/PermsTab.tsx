import type { CapabilityKey } from '@meradin/domain/access/matrix';
import { CAP_LINE_CANCEL_PREPARED, type CapMode, isModal } from '@meradin/domain/access/permissions';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { useOutlets } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { FilterChip } from '../../kit/controls/FilterChip';
import { useAttempt } from '../../kit/load/useAttempt';
import { SectionLabel } from '../../kit/settings/SectionLabel';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { trackSave } from '../../kit/settings/saveStatus';
import { MutedText } from '../../kit/text/Text';
import { resolveCapConfigured, resolveCapMode } from '../../session/permissions/capModes';
import {
  patchRolePermissions,
  useEffectiveMatrix,
  useModalSettings,
} from '../../session/permissions/rolePermissions';
import { useCan } from '../../session/permissions/useCan';
import { roleName } from '../teamRoles';
import { ModePicker } from './ModePicker';
import { ModeRow } from './ModeRow';
import { capLabelKey, DECIDED_ROLES, type DecidedRole, decidedKeys, SURFACED, surfacedFor } from './surfaced';

/** What each role may do. */
export function PermsTab({ initialRole }: { initialRole: DecidedRole }) {
  const t = useT();
  const [role, setRole] = useState(initialRole);
  /** What is being decided. */
  const [target, setTarget] = useState<{ capability: CapabilityKey; label: string } | null>(null);
  const settings = useModalSettings();
  const matrix = useEffectiveMatrix();
  const verticals = new Set(useOutlets().map(({ vertical }) => vertical));
  const { busy, error, setError, attempt } = useAttempt();
  const mayDecide = useCan('settings.permissions.manage');
  const online = useOnlineStatus() === 'online';

  // Until the business decides it, the till cancels lines by another rule than any of the modes.
  const modeOf = (capability: CapabilityKey): CapMode | null =>
    isModal(capability) && !resolveCapConfigured(settings, capability)
      ? null
      : resolveCapMode(settings, matrix, role, capability);

  const save = (mode: CapMode) =>
    void attempt(async () => {
      if (!target) return;
      await trackSave(patchRolePermissions([{ role, capability: target.capability, mode }]));
      setTarget(null);
    });
  const close = () => {
    setTarget(null);
    setError(null);
  };

  return (
    <View>
      <View style={styles.roles}>
        {DECIDED_ROLES.map((id) => (
          <FilterChip key={id} label={roleName(id, t)} active={id === role} onPress={() => setRole(id)} />
        ))}
      </View>
      <MutedText style={styles.note}>{t(mayDecide ? 'perm.ownersRowBody' : 'perm.readOnly')}</MutedText>
      {mayDecide && !resolveCapConfigured(settings, CAP_LINE_CANCEL_PREPARED) && (
        <MutedText style={[styles.note, styles.unless]}>
          {t('perm.ownersUnlessTpl', { right: t(`perm.cap.${CAP_LINE_CANCEL_PREPARED}`) })}
        </MutedText>
      )}
      {SURFACED.filter((group) => surfacedFor(group, verticals)).map((group) => (
        <View key={group.area} role="group" aria-label={t(`perm.area.${group.area}`)}>
          <SectionLabel first>{t(`perm.area.${group.area}`)}</SectionLabel>
          <SettingsCard>
            {decidedKeys(group).map((capability, index, { length }) => (
              <ModeRow
                key={capability}
                capability={capability}
                label={t(capLabelKey(group, capability))}
                mode={modeOf(capability)}
                last={index === length - 1}
                onPress={mayDecide && online ? setTarget : undefined}
              />
            ))}
          </SettingsCard>
        </View>
      ))}
      {target && (
        <ModePicker
          role={role}
          {...target}
          mode={modeOf(target.capability)}
          busy={busy}
          error={error}
          onPick={save}
          onClose={close}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  roles: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  note: { marginTop: 12, paddingHorizontal: 4, fontSize: 13, lineHeight: 18 },
  unless: { marginTop: 0 },
});
