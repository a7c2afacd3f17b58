/*
 * Lays out the payment sheet when nothing is left to pay: a tip if offered, the parts already
 * paid, the way to hand money back, a panel with the result and the closing button. `handBack` is
 * the cash and `returned` what goes back by other ways; both may occur together, and they decide
 * the wording, while the cash alone decides the colour and the button. No state is kept here, so
 * changes go out through `payment`, `tip`, `handBackWay` and `onClose`.
 */
import type { RefundTenderPlan } from '@meradin/domain/refund/planRefundTenders';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { SegmentedTabs } from '../kit/controls/SegmentedTabs';
import { ModalCloseButton } from '../kit/modal/ModalCloseButton';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { FittedAmount } from './FittedAmount';
import { ReturnedParts } from './ReturnedParts';
import { SplitParts } from './SplitParts';
import { SubmitPayment } from './SubmitPayment';
import { TipButton } from './tip/TipButton';
import { TipChoice } from './tip/TipChoice';
import type { TipOffer } from './tip/tipOffer';
import type { Payment } from './usePayment';
import type { SheetSize } from './useSheetSize';

/** Not all of it came in cash, so the guest may want it back over the same way. */
export interface HandBackWay {
  /**
   * True selects the `original` tab, false the `cash` tab. Nothing is recalculated here on a
   * change, so the caller has to pass a `handBack` and `returned` that fit the new choice.
   */
  asItCame: boolean;
  onChange: (asItCame: boolean) => void;
}

interface NothingDueProps {
  title: string;
  /** Paid ahead beyond the bill. */
  handBack: number;
  /**
   * An empty list hides the section. With no cash to hand back but entries here, the panel says
   * that no cash is due instead of that nothing is.
   */
  returned: RefundTenderPlan;
  handBackWay?: HandBackWay | undefined;
  /** Whoever has paid ahead may still be pleased. */
  tip?: TipOffer | undefined;
  /**
   * Two locks come from it: `isFixed` stops changes to the tip and the parts, `isBusy` stops
   * closing. They are separate, so a payment that is fixed but not busy can still be closed.
   */
  payment: Payment;
  size: SheetSize;
  onClose: () => void;
}

/** The bill has been paid ahead, or costs nothing: no pad, only what goes back to the guest. */
export function NothingDue(props: NothingDueProps) {
  const t = useT();
  const theme = useThemeOnly();
  const { title, handBack, returned, handBackWay: way, tip, payment, size, onClose } = props;
  // Green would say that it is done already.
  const { bg, fg } = handBack > 0 ? theme.tonesGold : theme.tonesSteel;
  // On a phone the tip shrinks to a button beside the close button; otherwise it gets a row of its
  // own.
  const { isPhone } = size;
  // The room for the figure is the sheet's width less the paddings of form and panel on both
  // sides: 2 × (16 + 20) = 72 on a phone, 2 × (24 + 36) = 120 elsewhere. Whoever changes these
  // paddings has to change the two numbers too, or the figure is fitted to the wrong width.
  return (
    <View style={[styles.form, isPhone && styles.phone]}>
      <View style={styles.top}>
        <Text role="heading" numberOfLines={1} style={styles.title}>
          {title}
        </Text>
        <View style={styles.end}>
          {isPhone && tip && <TipButton tip={tip} disabled={payment.isFixed} />}
          <ModalCloseButton
            accessibilityLabel={t('paysheet.closeA11y')}
            onPress={onClose}
            disabled={payment.isBusy}
            style={styles.close}
          />
        </View>
      </View>
      {!isPhone && tip && <TipChoice tip={tip} disabled={payment.isFixed} />}
      {payment.parts.length > 0 && (
        <SplitParts
          parts={payment.parts}
          labelOf={payment.labelOf}
          onRemove={(part) => payment.onKey({ kind: 'removePart', part })}
          disabled={payment.isFixed}
        />
      )}
      {way && (
        <SegmentedTabs
          segments={[
            { id: 'cash', label: t('paymentMethod.cash') },
            { id: 'original', label: t('paidAhead.asItCame') },
          ]}
          value={way.asItCame ? 'original' : 'cash'}
          onChange={(id) => way.onChange(id === 'original')}
          fullWidth
        />
      )}
      <View style={[styles.panel, isPhone && styles.phonePanel, { backgroundColor: bg }]}>
        <Text style={[styles.label, handBack === 0 && styles.alone, { color: fg }]}>
          {t(
            handBack > 0
              ? 'paidAhead.inCash'
              : returned.length > 0
                ? 'paidAhead.noCash'
                : 'paysheet.nothingDue',
          )}
        </Text>
        {handBack > 0 && (
          <FittedAmount
            amount={handBack}
            size={isPhone ? 64 : 96}
            lineHeight={isPhone ? 76 : 110}
            room={size.width - (isPhone ? 72 : 120)}
            color={fg}
            symbolColor={fg}
            symbolScale={0.38}
          />
        )}
        {(handBack > 0 || returned.length > 0) && (
          <Text style={[styles.hint, { color: fg }]}>{t('paysheet.paidTooMuch')}</Text>
        )}
        {returned.length > 0 && (
          <View style={styles.returned}>
            <ReturnedParts parts={returned} labelOf={payment.labelOf} color={fg} />
          </View>
        )}
      </View>
      <SubmitPayment
        payment={payment}
        label={t(handBack > 0 ? 'paysheet.handBackCta' : 'paysheet.closePaid')}
      />
    </View>
  );
}

/**
 * Later styles in a list win, so `alone` enlarges the label from 20 to 32 when no figure stands
 * below it. `panel` takes the height that is left over, which keeps the submit button at the
 * bottom.
 */
const styles = StyleSheet.create({
  form: { flex: 1, gap: 16, paddingHorizontal: 24, paddingTop: 16, paddingBottom: 20 },
  phone: { paddingHorizontal: 16, paddingBottom: 16 },
  top: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  title: { flexShrink: 1, fontSize: 20, lineHeight: 26, fontWeight: '700' },
  end: { flexDirection: 'row', alignItems: 'center' },
  close: { marginRight: -12 },
  panel: { flex: 1, justifyContent: 'center', paddingHorizontal: 36, borderRadius: 22 },
  phonePanel: { paddingHorizontal: 20 },
  label: { fontSize: 20, lineHeight: 26, fontWeight: '600' },
  returned: { marginTop: 20 },
  alone: { fontSize: 32, lineHeight: 40, fontWeight: '800' },
  hint: { fontSize: 15, lineHeight: 20, fontWeight: '500', marginTop: 8 },
});
