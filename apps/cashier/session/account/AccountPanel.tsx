import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { SettingsRow } from '../../kit/settings/SettingsRow';
import { ChangePinSheet } from './ChangePinSheet';
import { DeleteAccountSheet } from './DeleteAccountSheet';
import { IdentifiersCard } from './IdentifiersCard';
import { leaveDeletedAccount } from './leaveDeletedAccount';
import { SummaryCard } from './SummaryCard';
import { useOwnAccount } from './useOwnAccount';

/** What belongs to the person at the till: the PIN, and the account if it is theirs. */
export function AccountPanel() {
  const t = useT();
  const account = useOwnAccount();
  const [open, setOpen] = useState<'pin' | 'delete' | null>(null);
  const close = () => setOpen(null);
  return (
    <View style={styles.cards}>
      <SettingsCard>
        <SettingsRow icon={I.Lock} label={t('account.pin')} desc={t('account.pinHint')} last controlEnd>
          <GhostButton onPress={() => setOpen('pin')}>{t('changePin.title')}</GhostButton>
        </SettingsRow>
      </SettingsCard>
      {account && <IdentifiersCard />}
      <SummaryCard />
      {account && (
        <SettingsCard>
          <SettingsRow
            icon={I.Trash}
            label={t('account.delete.title')}
            desc={t('account.delete.hint')}
            last
            controlEnd
          >
            <GhostButton tone="danger" onPress={() => setOpen('delete')}>
              {t('account.delete.open')}
            </GhostButton>
          </SettingsRow>
        </SettingsCard>
      )}
      {open === 'pin' && <ChangePinSheet onClose={close} />}
      {open === 'delete' && account && (
        <DeleteAccountSheet onClose={close} onDeleted={() => leaveDeletedAccount(account)} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ cards: { gap: 16 } });
