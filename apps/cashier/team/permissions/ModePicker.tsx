import type { CapabilityKey } from '@meradin/domain/access/matrix';
import { type CapMode, isModal } from '@meradin/domain/access/permissions';
import { View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { ChoiceCard } from '../../kit/settings/ChoiceCard';
import { MutedText } from '../../kit/text/Text';
import { PersonErrorText } from '../PersonErrorText';
import { roleName } from '../teamRoles';
import { type DecidedRole, modesOf } from './surfaced';

const SAVE_ERROR = 'perm.saveError';

/** How free a role is in one thing. A press decides it. */
export function ModePicker(props: {
  role: DecidedRole;
  capability: CapabilityKey;
  label: string;
  /** Null while the business hasn't decided it. */
  mode: CapMode | null;
  busy: boolean;
  error: unknown;
  onPick: (mode: CapMode) => void;
  onClose: () => void;
}) {
  const t = useT();
  const { capability, label, busy } = props;
  return (
    <ModalSheet
      onClose={busy ? undefined : props.onClose}
      title={label}
      subtitle={t('perm.modePicker.role', { role: roleName(props.role, t) })}
    >
      <View role="radiogroup" aria-label={label} style={{ gap: 8 }}>
        {modesOf(capability).map((mode) => (
          <View key={mode} style={{ flexDirection: 'row' }}>
            <ChoiceCard
              testID={`perm-mode-option-${mode}`}
              title={t(`perm.mode.${mode}`)}
              desc={t(`perm.mode.${mode}.desc`)}
              selected={mode === props.mode}
              disabled={busy}
              onPress={() => props.onPick(mode)}
            />
          </View>
        ))}
      </View>
      <PersonErrorText error={props.error} fallbackKey={SAVE_ERROR} />
      <MutedText style={{ fontSize: 13, lineHeight: 18, marginTop: 16 }}>
        {isModal(capability) && `${t('perm.modePicker.approvers')}\n`}
        {t('perm.modePicker.enforceNote')}
      </MutedText>
    </ModalSheet>
  );
}
