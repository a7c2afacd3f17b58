import { roleFromServer } from '@meradin/domain/access/roles';
import { useEffect, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { DisplayError } from '../../api/http/apiError';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { getCachedStaff } from '../../api/team/staff';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { ownIdHere } from '../../session/account/ownIdHere';
import { ManagerPinSheet } from '../../session/approval/ManagerPinSheet';
import { useManagers } from '../../session/approval/useManagers';
import { GateChip } from '../../session/gate/GateBar';
import { leaveForKitchen } from '../../session/gate/leaveForKitchen';
import { getSession } from '../../session/merchantSession';
import { roleCan } from '../../session/permissions/can';
import type { MerchantSession } from '../../session/types';
import { EntryFacts } from './EntryFacts';
import { enterKitchen } from './enterKitchen';
import { refusalKey } from './refusalKey';

const WORDS_FROM = 1000;

/** The device asks in the name of its account, so that one has to hold the right, whoever shows a PIN. */
function mayManage({ user }: MerchantSession): boolean {
  if (user.kind !== 'tenant_user') return true;
  const person = getCachedStaff()?.find(({ id }) => id === ownIdHere(user));
  return roleCan(roleFromServer(person?.role ?? ''), 'settings.outlet.manage');
}

/** Before anybody has come in: a manager's PIN sends the tablet to the kitchen. */
export function PinKitchenModeEntry() {
  const t = useT();
  const { width } = useWindowDimensions();
  const outlet = useTillOutlet();
  const managers = useManagers();
  const [account, setAccount] = useState<MerchantSession | null>(null);
  const [asks, setAsks] = useState(false);
  useEffect(() => {
    void getSession().then(setAccount);
  }, []);
  if (outlet?.vertical !== 'fnb' || !account || !mayManage(account)) return null;
  return (
    <>
      <GateChip
        icon={I.ChefHat}
        label={t('kitchenEntry.chip')}
        iconOnly={width < WORDS_FROM}
        onPress={() => setAsks(true)}
      />
      <ManagerPinSheet
        open={asks}
        outletId={outlet.id}
        managers={managers}
        requireOnline
        icon={I.ChefHat}
        title={t('kitchenEntry.title')}
        subtitle={outlet.name}
        hint={t('kitchenEntry.pinHint')}
        confirmLabel={t('kitchenEntry.confirm')}
        onCancel={() => setAsks(false)}
        onAccepted={async () => {
          const refusal = await enterKitchen(outlet, leaveForKitchen);
          if (refusal) throw new DisplayError(t(refusalKey(refusal)));
        }}
      >
        <View style={styles.facts}>
          <EntryFacts outletName={outlet.name} />
        </View>
      </ManagerPinSheet>
    </>
  );
}

const styles = StyleSheet.create({ facts: { paddingVertical: 12 } });
