import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { fmtIDR } from '../kit/format/money';
import { I } from '../kit/icons/I';
import { ModalCloseButton } from '../kit/modal/ModalCloseButton';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { CashPanel } from './CashPanel';
import { FittedAmount } from './FittedAmount';
import { HandConfirmPanel } from './HandConfirmPanel';
import { MethodTiles } from './MethodTiles';
import { choiceOfGroup } from './paymentChoice';
import type { Payment } from './usePayment';
import { METHODS_WIDTH, type SheetSize } from './useSheetSize';

interface FormProps {
  due: number;
  title: string;
  payment: Payment;
  size: SheetSize;
  onClose: () => void;
}

/** How the guest pays, what they hand over, and the button that takes it. */
export function PaymentForm(props: FormProps) {
  const theme = useThemeOnly();
  const t = useT();
  const { payment, size, onClose } = props;
  const close = (
    <ModalCloseButton
      accessibilityLabel={t('paysheet.closeA11y')}
      onPress={onClose}
      disabled={payment.isBusy}
      style={styles.close}
    />
  );
  const methods = (
    <MethodTiles
      groups={payment.groups}
      chosen={payment.group.key}
      onPick={(group) => payment.pick(choiceOfGroup(group, group.methods[0]!))}
      isPhone={size.isPhone}
      disabled={payment.isBusy}
    />
  );

  if (size.isPhone) {
    return (
      <View style={styles.phone}>
        <View style={styles.phoneTop}>
          <Due {...props} />
          {close}
        </View>
        <View style={{ backgroundColor: theme.frameBg }}>{methods}</View>
        <ScrollView style={styles.shrink} contentContainerStyle={styles.phonePanel}>
          <Panel {...props} />
        </ScrollView>
        <View style={styles.phoneFoot}>
          <Submit payment={payment} />
        </View>
      </View>
    );
  }
  return (
    <>
      <View style={[styles.methods, { backgroundColor: theme.frameBg }]}>
        <Due {...props} />
        {methods}
      </View>
      <View style={styles.tender}>
        <View style={styles.bar}>{close}</View>
        <ScrollView style={styles.shrink} contentContainerStyle={styles.panel}>
          <Panel {...props} />
        </ScrollView>
        <Submit payment={payment} />
      </View>
    </>
  );
}

function Due({ due, title, size }: FormProps) {
  const theme = useThemeOnly();
  return (
    <View style={size.isPhone ? styles.shrink : styles.due}>
      <Text numberOfLines={1} style={[styles.title, { color: theme.textMuted }]}>
        {title}
      </Text>
      <FittedAmount
        amount={due}
        size={size.isPhone ? 30 : 38}
        room={240}
        symbolColor={theme.textMuted}
        style={!size.isPhone && styles.dueFigure}
      />
    </View>
  );
}

function Panel({ due, payment, size }: FormProps) {
  const t = useT();
  const { choice, group, tick, isBusy } = payment;
  if (payment.isCash || !tick) {
    return (
      <CashPanel
        due={due}
        received={payment.received}
        onReceived={payment.setReceived}
        onEnter={payment.payIfReady}
        width={size.panelWidth}
        keyHeight={size.keyHeight}
        isPhone={size.isPhone}
        disabled={isBusy}
      />
    );
  }
  return (
    <HandConfirmPanel
      due={due}
      ask={t(group.custom ? 'paysheet.ask.own' : `paysheet.ask.${group.key}`, { name: group.label })}
      methods={group.methods.map((method) => ({ method, label: payment.labelOf(method) }))}
      method={choice.method}
      onMethod={(method) => payment.pick(choiceOfGroup(group, method))}
      tick={tick}
      ticked={payment.ticked}
      onTick={payment.setTicked}
      width={size.panelWidth}
      disabled={isBusy}
    />
  );
}

function Submit({ payment }: { payment: Payment }) {
  const t = useT();
  const theme = useThemeOnly();
  const { doubtfulChange, error } = payment;
  const warning = doubtfulChange ? t('paysheet.bigChangeTpl', { amount: fmtIDR(doubtfulChange) }) : undefined;
  return (
    <View style={styles.submit}>
      {(error ?? warning) && (
        <Text
          role="alert"
          style={[styles.notice, { color: error ? theme.tonesRose.fg : theme.tonesGold.fg }]}
        >
          {error ?? warning}
        </Text>
      )}
      <PrimaryCta
        label={t(warning ? 'paysheet.submitAnyway' : 'paysheet.submit')}
        icon={I.Check}
        onPress={payment.pay}
        disabled={!payment.canPay}
        busy={payment.isBusy}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  methods: { width: METHODS_WIDTH, paddingHorizontal: 12, paddingTop: 12 },
  due: { paddingTop: 14, paddingHorizontal: 12, paddingBottom: 18 },
  title: { fontSize: 13, lineHeight: 18 },
  dueFigure: { lineHeight: 48 },
  tender: { flex: 1, paddingHorizontal: 24, paddingBottom: 20 },
  bar: { height: 68, flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-end' },
  close: { marginRight: -12 },
  shrink: { flexShrink: 1, flexGrow: 1 },
  panel: { flexGrow: 1, paddingBottom: 12 },
  submit: { gap: 8 },
  notice: { fontSize: 14, lineHeight: 18, fontWeight: '600', textAlign: 'center' },
  phone: { flex: 1 },
  phoneTop: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: 16,
    paddingTop: 14,
    paddingBottom: 10,
  },
  phonePanel: { flexGrow: 1, paddingHorizontal: 16, paddingTop: 12 },
  phoneFoot: { paddingHorizontal: 16, paddingTop: 12, paddingBottom: 16 },
});
