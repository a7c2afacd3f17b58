import { shortName } from '@meradin/domain/text/shortName';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { useAttempt } from '../kit/load/useAttempt';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { PersonErrorText } from './PersonErrorText';
import { letPersonLeave } from './savePerson';
import type { TeamPerson } from './teamView';

/** Asks before someone can't sign in any more. */
export function LeaveSheet(props: {
  person: TeamPerson;
  businessId: string;
  onBack: () => void;
  onLeft: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { busy, error, attempt } = useAttempt();
  const { person } = props;
  const name = shortName(person.name);
  const leave = () =>
    attempt(async () => {
      await letPersonLeave(person, props.businessId);
      props.onLeft();
    });
  return (
    <ModalSheet
      open
      onClose={busy ? undefined : props.onBack}
      title={t('team.leave.titleTpl', { name })}
      footer={
        <>
          <GhostButton disabled={busy} onPress={props.onBack} style={{ flex: 1 }}>
            {t('common.cancel')}
          </GhostButton>
          <PrimaryCta
            tone="danger"
            label={t('team.leave.yes')}
            busy={busy}
            onPress={() => void leave()}
            style={{ flex: 1 }}
          />
        </>
      }
    >
      <Text style={{ color: theme.textSub, fontSize: 15, lineHeight: 22 }}>
        {t(person.kind === 'staff' ? 'team.leave.staffBody' : 'team.leave.memberBody')}
      </Text>
      <PersonErrorText error={error} />
    </ModalSheet>
  );
}
