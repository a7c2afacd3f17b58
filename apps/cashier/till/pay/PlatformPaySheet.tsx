import { formatIDR } from '@meradin/domain/money/formatIDR';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import type { SalesPlatform } from '../../order/orderType';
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
  onClose: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  const [isBusy, setBusy] = useState(false);
  // Two taps may come before React has drawn the first.
  const isRunning = useRef(false);
  const platform = PLATFORM_NAME[props.platform];
  const confirm = async () => {
    if (isRunning.current) return;
    isRunning.current = true;
    setBusy(true);
    try {
      await props.onConfirm();
    } catch (error) {
      toast.show(translateApiError(error, t), { tone: 'danger' });
    } finally {
      isRunning.current = false;
      setBusy(false);
    }
  };
  return (
    <ModalSheet
      open
      icon={I.Bag}
      title={t('ojol.pay.title', { platform })}
      subtitle={t('ojol.pay.sub')}
      width={520}
      onClose={isBusy ? undefined : props.onClose}
      footer={
        <PrimaryCta
          testID="platform-pay-confirm"
          label={t('ojol.pay.cta', { platform, amount: formatIDR(props.amount) })}
          busy={isBusy}
          onPress={confirm}
          style={styles.main}
        />
      }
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
        <Text style={[styles.note, { color: theme.textSub }]}>{t('ojol.pay.note', { platform })}</Text>
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  main: { flex: 1 },
  body: { gap: 8, paddingVertical: 8 },
  order: { fontSize: 18, lineHeight: 24, fontWeight: '700' },
  note: { fontSize: 15, lineHeight: 21 },
});
