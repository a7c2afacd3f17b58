/*
 * Shows what a platform order is worth and asks the cashier to confirm it. The sheet books nothing
 * itself: its button runs onConfirm through useAttempt, and the busy flag from there goes to the
 * sheet. Closing after success is left to the caller, which in PaySheet books the tender first and
 * then ends the sale.
 */
import { formatIDR } from '@meradin/domain/money/formatIDR';
import type { SalesPlatform } from '@meradin/domain/outlet/salesPlatforms';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { PLATFORM_NAME } from '../../order/salesPlatform';
import { FittedAmount } from '../../payment/FittedAmount';

/** The platform has the guest's money already: the till only writes it down. */
export function PlatformPaySheet(props: {
  platform: SalesPlatform;
  amount: number;
  /** Which of its orders; "" while nobody has typed it. */
  orderLabel: string;
  /** Rejects when nothing was written down. */
  onConfirm: () => Promise<void>;
  /**
   * Leaves without booking. PaySheet gives its plain closeSheet here, not the leave that also runs
   * bookHandedOver.
   */
  onClose: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  // When pay rejects, PaySheet's record stops before its success toast and end(), so nothing there
  // reports the order as paid, and the cashier can press again.
  const { busy, attempt } = useAttempt({ inToast: true });
  const platform = PLATFORM_NAME[props.platform];
  return (
    <ButtonSheet
      icon={I.Bag}
      title={t('ojol.pay.title', { platform })}
      subtitle={t('ojol.pay.sub')}
      width={520}
      busy={busy}
      onClose={props.onClose}
      testID="platform-pay-confirm"
      label={t('ojol.pay.cta', { platform, amount: formatIDR(props.amount) })}
      onPress={() => attempt(props.onConfirm)}
    >
      <View style={styles.body}>
        <View testID="platform-pay-amount">
          <FittedAmount
            amount={props.amount}
            size={56}
            lineHeight={68}
            room={310}
            symbolColor={theme.textMuted}
          />
        </View>
        {props.orderLabel !== '' && <Text style={styles.order}>{props.orderLabel}</Text>}
        <SubText style={styles.note}>{t('ojol.pay.note', { platform })}</SubText>
      </View>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  body: { gap: 8, paddingVertical: 8 },
  order: { fontSize: 18, lineHeight: 24, fontWeight: '700' },
  note: { fontSize: 15, lineHeight: 21 },
});
