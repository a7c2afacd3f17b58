/*
 * Shows an amount that goes on a customer's debt, with what they owe already and how much room
 * their ceiling leaves. The account supplies the name, the notes and the callbacks, and nothing is
 * stored here. Once there is a name, the hint gives way to the line about the debt and the notes
 * field appears; the button is there just when the account has a way to pick.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { TextField } from '../kit/form/TextField';
import { fmtIDR } from '../kit/format/money';
import { I } from '../kit/icons/I';
import { SubText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { DueCard } from './DueCard';
import { type DebtAccount, leftOfCeiling } from './debtAccount';

/** Nobody hands over anything: the sheet says whose name it goes under. */
export function DebtPanel(props: { account: DebtAccount; due: number; width: number; disabled: boolean }) {
  const t = useT();
  const theme = useThemeOnly();
  const { account, due, disabled } = props;
  const { customerName } = account;
  return (
    <View style={styles.panel}>
      <DueCard
        ask={customerName ? t('paysheet.debtOwesTpl', { name: customerName }) : t('paysheet.debtPromptTitle')}
        due={due}
        panelWidth={props.width}
      >
        {!customerName && <SubText style={styles.hint}>{t('paysheet.debtPromptHint')}</SubText>}
        {customerName && <OwedLine account={account} due={due} />}
        {account.onPickCustomer && (
          <GhostButton
            icon={I.User}
            onPress={account.onPickCustomer}
            disabled={disabled}
            style={[styles.pick, { backgroundColor: theme.modalSurface }]}
          >
            {t(customerName ? 'paysheet.debtChangeCustomer' : 'paysheet.debtPickCustomerCta')}
          </GhostButton>
        )}
      </DueCard>
      {customerName && (
        <TextField
          value={account.notes}
          onChangeText={account.onNotes}
          editable={!disabled}
          maxLength={200}
          placeholder={t('paysheet.debtNotes')}
          accessibilityLabel={t('paysheet.debtNotes')}
        />
      )}
    </View>
  );
}

/** So that nobody lets a debt grow without knowing it. */
function OwedLine({ account, due }: { account: DebtAccount; due: number }) {
  const t = useT();
  const theme = useThemeOnly();
  // An account without owed counts as a total of 0 with an unknown number of debts, which leaves
  // out the part about what is owed.
  const { open_total_amount_minor: total = 0, open_count: n } = account.owed ?? {};
  // Undefined means there is no ceiling to tell of. Exactly 0 still counts as within it.
  const after = leftOfCeiling(account, due);
  const isOver = after !== undefined && after < 0;
  // Adding due back gives the room before this payment. With after at -20000 and a due of 50000,
  // the line warns and names 30000; with after at -80000 the sum is -30000 and is shown as 0.
  const left = after !== undefined && fmtIDR(Math.max(0, after + due));
  // Parts that don't apply are false and are filtered out, so the separator stands just between
  // texts that are there.
  const told = [
    total > 0 &&
      (n === undefined
        ? t('paysheet.debtOwedSumTpl', { amount: fmtIDR(total) })
        : t('paysheet.debtOwedTpl', { amount: fmtIDR(total), n })),
    left && t(isOver ? 'paysheet.debtOverTpl' : 'paysheet.debtLeftTpl', { amount: left }),
  ].filter(Boolean);
  if (told.length === 0) return null;
  return (
    <Text style={[styles.hint, { color: isOver ? theme.tonesRose.fg : theme.textSub }]}>
      {told.join(' · ')}
    </Text>
  );
}

const styles = StyleSheet.create({
  panel: { flexGrow: 1, gap: 12 },
  hint: { fontSize: 14, lineHeight: 20 },
  pick: { alignSelf: 'flex-start', marginTop: 20 },
});
