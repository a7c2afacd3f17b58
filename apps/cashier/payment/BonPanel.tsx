/*
 * Shows the amount due with the name it is put under, a button to pick or change the customer, and
 * a field for notes. It keeps no state: name and notes come in through the account, and picks and
 * edits go back through its callbacks. Whether a name is there decides the heading, the hint, the
 * button's label and whether notes can be written.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { TextField } from '../kit/form/TextField';
import { I } from '../kit/icons/I';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { DueCard } from './DueCard';

/** The till's side of a payment that is written down and paid later. */
export interface BonAccount {
  /** Who owes it; missing until somebody is picked. */
  customerName?: string | undefined;
  onPickCustomer: () => void;
  notes: string;
  /**
   * Gets the full text after an edit. The field shows account.notes, so the owner has to store the
   * text for the edit to stay.
   */
  onNotes: (notes: string) => void;
}

/** Nobody hands over anything: the sheet says whose name it goes under. */
export function BonPanel(props: { account: BonAccount; due: number; width: number; disabled: boolean }) {
  const t = useT();
  const theme = useThemeOnly();
  const { account, due, disabled } = props;
  // Tested for truth below, so an empty name counts as nobody picked.
  const { customerName } = account;
  return (
    <View style={styles.panel}>
      <DueCard
        ask={customerName ? t('paysheet.bonOwesTpl', { name: customerName }) : t('paysheet.bonPromptTitle')}
        due={due}
        panelWidth={props.width}
      >
        {!customerName && (
          <Text style={[styles.hint, { color: theme.textSub }]}>{t('paysheet.bonPromptHint')}</Text>
        )}
        <GhostButton
          icon={I.User}
          onPress={account.onPickCustomer}
          disabled={disabled}
          style={[styles.pick, { backgroundColor: theme.modalSurface }]}
        >
          {t(customerName ? 'paysheet.bonChangeCustomer' : 'paysheet.bonPickCustomerCta')}
        </GhostButton>
      </DueCard>
      {customerName && (
        <TextField
          value={account.notes}
          onChangeText={account.onNotes}
          editable={!disabled}
          maxLength={200}
          placeholder={t('paysheet.bonNotes')}
          accessibilityLabel={t('paysheet.bonNotes')}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { flexGrow: 1, gap: 12 },
  hint: { fontSize: 14, lineHeight: 20 },
  pick: { alignSelf: 'flex-start', marginTop: 20 },
});
