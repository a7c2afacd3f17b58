/*
 * Stacks two cards: the switch for locking the till automatically, and the list of paired tills.
 * The switch hands its new value straight to setLocks, and its description follows the current
 * one. PairedTills gets no `outdated` here, so it lists every till it reads.
 */
import { StyleSheet, View } from 'react-native';
import { useBoolPref } from '../../../api/outlet/settingsPrefs';
import { useT } from '../../../i18n/I18nProvider';
import { I } from '../../../kit/icons/I';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { ToggleRow } from '../../../kit/settings/ToggleRow';
import { PairedTills } from './PairedTills';

/** Who may come to this till, and which tills the business has. */
export function TillsPanel() {
  const t = useT();
  const [locks, setLocks] = useBoolPref('security.autoLock', true);
  return (
    <View style={styles.cards}>
      <SettingsCard>
        <ToggleRow
          icon={I.Lock}
          label={t('tills.autoLock')}
          desc={t(locks ? 'tills.autoLockOn' : 'tills.autoLockOff')}
          value={locks}
          onChange={setLocks}
          last
        />
      </SettingsCard>
      <PairedTills />
    </View>
  );
}

const styles = StyleSheet.create({ cards: { gap: 16 } });
