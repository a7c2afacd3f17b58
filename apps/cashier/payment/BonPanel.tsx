import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { TextField } from '../kit/form/TextField';
import { I } from '../kit/icons/I';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { FittedAmount } from './FittedAmount';

/** The till's side of a payment that is written down and paid later. */
export interface BonAccount {
  /** Who owes it; missing until somebody is picked. */
  customerName?: string | undefined;
  onPickCustomer: () => void;
  notes: string;
  onNotes: (notes: string) => void;
}

/** Nobody hands over anything: the sheet says whose name it goes under. */
export function BonPanel(props: { account: BonAccount; due: number; width: number; disabled: boolean }) {
  const t = useT();
  const theme = useThemeOnly();
  const { account, due, disabled } = props;
  const { customerName } = account;
  return (
    <View style={styles.panel}>
      <View style={[styles.bill, { backgroundColor: theme.chip }]}>
        <Text style={[styles.ask, { color: theme.textSub }]}>
          {customerName ? t('paysheet.bonOwesTpl', { name: customerName }) : t('paysheet.bonPromptTitle')}
        </Text>
        <FittedAmount
          amount={due}
          size={84}
          lineHeight={96}
          room={props.width - 64}
          symbolColor={theme.textMuted}
          symbolScale={0.42}
        />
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
      </View>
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
  bill: {
    flexGrow: 1,
    justifyContent: 'center',
    paddingHorizontal: 32,
    paddingVertical: 24,
    borderRadius: 22,
  },
  ask: { fontSize: 18, lineHeight: 24, fontWeight: '600', marginBottom: 4 },
  hint: { fontSize: 14, lineHeight: 20 },
  pick: { alignSelf: 'flex-start', marginTop: 20 },
});
