import { StyleSheet } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { fmtIDR } from '../kit/format/money';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { DueCard } from './DueCard';

/** What a member has paid ahead. */
export interface MemberSaldo {
  name: string;
  balance: number;
}

/** Nobody hands over anything: the sheet says whose money it is, and how much of it stays. */
export function SaldoPanel({ saldo, due, width }: { saldo: MemberSaldo; due: number; width: number }) {
  const t = useT();
  const theme = useThemeOnly();
  const { name, balance } = saldo;
  const isShort = balance < due;
  return (
    <DueCard ask={t('paysheet.saldo.fromTpl', { name })} due={Math.min(balance, due)} panelWidth={width}>
      <Text style={[styles.left, { color: isShort ? theme.tonesRose.fg : theme.textSub }]}>
        {isShort
          ? t('paysheet.saldo.shortTpl', { amount: fmtIDR(balance), rest: fmtIDR(due - balance) })
          : t('paysheet.saldo.leftTpl', { amount: fmtIDR(balance - due) })}
      </Text>
    </DueCard>
  );
}

const styles = StyleSheet.create({ left: { marginTop: 8, fontSize: 16, lineHeight: 22, fontWeight: '500' } });
