import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { DownPaymentSheet } from '../DownPaymentSheet';
import type { BookingDraft } from './bookingDraft';

/** What is paid ahead: now, or for a visit that was called off. */
export function DepositPart(props: {
  draft: BookingDraft;
  change: (next: Partial<BookingDraft>) => void;
  total: number;
  /** What the outlet asks for. */
  asked: number;
  byCode: boolean;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const [isPaying, setPaying] = useState(false);
  const { draft, change, asked } = props;
  const { credit, deposit } = draft;
  const state = credit
    ? t('booking.create.credit', { amount: fmtIDR(credit.amount), name: credit.name })
    : deposit
      ? t('booking.create.dp', { amount: fmtIDR(deposit.amount), how: deposit.label })
      : asked > 0
        ? t('booking.create.dpAsked', { amount: fmtIDR(asked) })
        : t('booking.create.noDp');
  const act = credit
    ? 'booking.create.creditNo'
    : deposit
      ? 'booking.create.change'
      : 'booking.create.takeDp';
  return (
    <>
      <Press
        testID="bk-dp"
        onPress={() => (credit ? change({ credit: undefined }) : setPaying(true))}
        style={styles.row}
      >
        <SubText style={styles.state}>{state}</SubText>
        <Text style={styles.act}>{t(act)}</Text>
        {!credit && <I.Chevron size={18} color={theme.textSub} />}
      </Press>
      {isPaying && (
        <DownPaymentSheet
          title={t('booking.list.takeDp')}
          dp={deposit}
          full={props.total}
          least={asked}
          byCode={props.byCode}
          onTake={(next) => change({ deposit: next })}
          onClose={() => setPaying(false)}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 52, flexDirection: 'row', alignItems: 'center', gap: 8, marginTop: -12, marginBottom: 8 },
  state: { flex: 1, minWidth: 0, fontSize: 14, lineHeight: 19, fontWeight: '500' },
  act: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
