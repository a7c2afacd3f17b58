import { shortName } from '@meradin/domain/text/shortName';
import type { ServiceStaff } from '@meradin/wire/service/serviceStaff';
import { useEffect, useState } from 'react';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { loadCachedServiceStaff } from '../api/service/serviceStaff';
import { setStaffLeft } from '../api/service/staffWrites';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { useAttempt } from '../kit/load/useAttempt';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { ToggleRow } from '../kit/settings/ToggleRow';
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
  const outletId = useTillOutlet()?.id ?? '';
  const [serving, setServing] = useState<ServiceStaff>();
  const [stopsServing, setStopsServing] = useState(true);
  useEffect(() => {
    if (!outletId) return;
    const isThem = ({ user_id, archived_at }: ServiceStaff) => user_id === person.id && !archived_at;
    void loadCachedServiceStaff(outletId).then((staff) => setServing(staff?.find(isThem)));
  }, [outletId, person.id]);
  const leave = () =>
    attempt(async () => {
      // First, since whoever has left the team can't be asked about any more.
      if (serving && stopsServing) await setStaffLeft(serving, true);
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
      {serving && (
        <ToggleRow
          last
          label={t('team.leave.serves')}
          desc={t('team.leave.servesDesc')}
          value={stopsServing}
          disabled={busy}
          onChange={setStopsServing}
        />
      )}
      <PersonErrorText error={error} />
    </ModalSheet>
  );
}
