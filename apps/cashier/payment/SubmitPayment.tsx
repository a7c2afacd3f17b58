import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { fmtIDR } from '../kit/format/money';
import { I } from '../kit/icons/I';
import { useSlow } from '../kit/load/SlowLine';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import type { Payment } from './usePayment';

/** By then most answers are here. */
const CHECKING_AFTER_MS = 6_000;

/** The button that takes the payment, and above it what speaks against that. */
export function SubmitPayment(props: {
  payment: Payment;
  onDeposit?: ((handedOver: number) => void) | undefined;
  isPhone?: boolean;
  /** In the place of the usual words. */
  label?: string;
}) {
  const { payment, onDeposit } = props;
  const t = useT();
  const theme = useThemeOnly();
  const { panel, doubtfulChange, error, news, canPay, isCovered } = payment;
  /** The bill closes by itself once the guest has paid the code. */
  const isWatched = panel === 'code' && !canPay && !payment.isBusy;
  const isPart = canPay && !isCovered && panel !== 'voucher' && !payment.isFixed;
  const doubt = doubtfulChange ? t('paysheet.bigChangeTpl', { amount: fmtIDR(doubtfulChange) }) : undefined;
  // A balance is only taken by the server itself: a connection that hangs is asked once more.
  const isChecking = useSlow(payment.isBusy, CHECKING_AFTER_MS);
  const told = error ?? doubt ?? (isChecking ? t('paysheet.checking') : news);
  const tone = error ? theme.tonesRose : doubt ? theme.tonesGold : theme.tonesGreen;
  return (
    <View style={styles.foot}>
      {told && (
        <Text role="alert" style={[styles.notice, { color: tone.fg }]}>
          {told}
        </Text>
      )}
      <View style={styles.buttons}>
        {onDeposit && !payment.leave && !payment.isSplit && panel !== 'debt' && payment.credit === 0 && (
          <GhostButton
            onPress={() => onDeposit(panel === 'amount' ? payment.handedOver : 0)}
            disabled={payment.isSumFixed}
            style={styles.second}
          >
            {t(props.isPhone ? 'paysheet.depositChipShort' : 'paysheet.depositChip')}
          </GhostButton>
        )}
        {payment.leave && (
          <GhostButton onPress={payment.leave} disabled={payment.isBusy} style={styles.second}>
            {t('paysheet.leave')}
          </GhostButton>
        )}
        {!isWatched && (
          <PrimaryCta
            style={styles.main}
            label={(!payment.endsCode && props.label) || t(labelOf(payment, isPart))}
            amount={isPart ? payment.handedOver : undefined}
            icon={isPart ? I.Plus : I.Check}
            onPress={payment.pay}
            disabled={!canPay}
            busy={payment.isBusy}
          />
        )}
      </View>
    </View>
  );
}

/** What the button says. */
function labelOf({ panel, tick, canPay, isCovered, ...payment }: Payment, isPart: boolean): string {
  if (payment.endsCode) return 'qris.endAndTake';
  if (payment.leave) return 'common.retry';
  if (payment.doubtfulChange) return 'paysheet.submitAnyway';
  if (panel === 'voucher') return 'voucher.use';
  if (panel === 'debt') return 'paysheet.debtSubmit';
  if (isPart) return 'paysheet.split.add';
  // Nothing was ticked for the last part: it is paid once the cashier says so here.
  const toSee = canPay && isCovered && panel === 'amount' && tick;
  return toSee ? `pay.tick.${toSee}Title` : 'paysheet.submit';
}

const styles = StyleSheet.create({
  foot: { gap: 8 },
  buttons: { flexDirection: 'row', gap: 8 },
  second: { minHeight: 52 },
  main: { flex: 1 },
  notice: { fontSize: 14, lineHeight: 18, fontWeight: '600', textAlign: 'center' },
});
