/*
 * Shows the PIN row to whoever works the till, and adds the account's cards according to what
 * useOwnAccount returns. Buttons only set which sheet is open; the sheets do the work and report
 * back through callbacks. Proving an identifier remounts the summary, and a finished deletion
 * hands the account to leaveDeletedAccount.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { SettingsRow } from '../../kit/settings/SettingsRow';
import { BusinessSignOutSheet } from '../gate/BusinessSignOutSheet';
import { useSignOut } from '../gate/useSignOut';
import { useStaffSession } from '../staffSession';
import { ChangePinSheet } from './ChangePinSheet';
import { DeleteAccountSheet } from './DeleteAccountSheet';
import { IdentifiersCard } from './IdentifiersCard';
import { leaveDeletedAccount } from './leaveDeletedAccount';
import { SummaryCard } from './SummaryCard';
import { useOwnAccount } from './useOwnAccount';

/** What belongs to the person at the till: the PIN, and the account if it is theirs. */
export function AccountPanel() {
  const t = useT();
  // Three outcomes matter: an account shows the identifier and deletion cards, null offers an
  // owner a new sign-in, and undefined shows neither.
  const account = useOwnAccount();
  // One value for three sheets, so that no two of them can be open together.
  const [open, setOpen] = useState<'pin' | 'delete' | 'signOut' | null>(null);
  // Serves as the key of SummaryCard. Going from 0 to 1 makes React discard the old card and mount
  // a new one, with its state started afresh.
  const [proven, setProven] = useState(0);
  const close = () => setOpen(null);
  // The staff role decides this, as there is no account to ask when the sign-in row is needed.
  const isMember = useStaffSession()?.roleKey === 'owner';
  const isPhone = useIsPhone();
  // On a phone, signOut runs only after BusinessSignOutSheet is confirmed; elsewhere the button
  // calls it directly. The sheets it returns must be rendered for either way.
  const { signOut, sheets } = useSignOut('till');
  return (
    <View style={styles.cards}>
      <SettingsCard>
        <SettingsRow icon={I.Lock} label={t('account.pin')} desc={t('account.pinHint')} last controlEnd>
          <GhostButton onPress={() => setOpen('pin')}>{t('changePin.title')}</GhostButton>
        </SettingsRow>
      </SettingsCard>
      {account && <IdentifiersCard onProven={() => setProven((times) => times + 1)} />}
      {account === null && isMember && (
        <SettingsCard>
          <SettingsRow
            icon={I.User}
            label={t('account.away.title')}
            desc={t('account.away.hint')}
            last
            controlEnd
          >
            <GhostButton onPress={isPhone ? () => setOpen('signOut') : signOut}>
              {t('account.away.signIn')}
            </GhostButton>
          </SettingsRow>
        </SettingsCard>
      )}
      {/* The sums go only where somebody has proven to be. */}
      <SummaryCard key={proven} />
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
      {sheets}
      <BusinessSignOutSheet open={open === 'signOut'} onClose={close} onConfirm={signOut} />
      {open === 'pin' && <ChangePinSheet onClose={close} />}
      {open === 'delete' && account && (
        <DeleteAccountSheet onClose={close} onDeleted={() => leaveDeletedAccount(account)} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ cards: { gap: 16 } });
