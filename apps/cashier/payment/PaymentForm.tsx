/*
 * Lays out a payment that is still to be made: the sum due, the ways to pay, the panel of the
 * chosen way and the button that takes the money. No state is kept here; taps go to
 * `payment.onKey` as keys, and the next render reads the outcome from `payment`. An upright phone
 * gets one column, while a sideways phone and larger sheets get two side by side. Panel settles
 * what scrolls, and PanelOfMethod picks what is drawn from `payment.panel`, `tick` and the data
 * the panel needs.
 */
import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { Segment, SegmentTrack } from '../kit/controls/Segment';
import { I } from '../kit/icons/I';
import { KeyboardScrollView } from '../kit/keyboard/KeyboardScrollView';
import { ModalCloseButton } from '../kit/modal/ModalCloseButton';
import { Press } from '../kit/Press';
import { PadScrollView } from '../kit/pad/PadScrollView';
import { SubText } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { AmountPanel } from './AmountPanel';
import { DebtPanel } from './DebtPanel';
import { DueHead, type DueHeadProps, type DueRow } from './DueHead';
import type { DebtAccount } from './debtAccount';
import { HandConfirmPanel } from './HandConfirmPanel';
import { MethodTiles } from './MethodTiles';
import { usualMethodOf } from './methodGroups';
import { PayCustomerChip } from './PayCustomerChip';
import { PointsPanel } from './PointsPanel';
import { isOfMember } from './payingNow';
import { choiceOfGroup } from './paymentChoice';
import { QrisPanel } from './qris/QrisPanel';
import { SaldoPanel } from './SaldoPanel';
import { SubmitPayment } from './SubmitPayment';
import { TipButton } from './tip/TipButton';
import { TipChoice } from './tip/TipChoice';
import type { TipOffer } from './tip/tipOffer';
import type { Payment } from './usePayment';
import { METHODS_WIDTH, type SheetSize, SIDEWAYS_METHODS_WIDTH } from './useSheetSize';
import { VoucherCovers, VoucherPanel } from './VoucherPanel';

/** Beside the ways to pay, the words of one or of both buttons are cut below these. Their pictures say enough. */
const WORDS_FROM = { one: 800, both: 920 };

/**
 * `payment` carries the state and takes the keys, while the callbacks lead away from the form.
 * Without `onSplitBill` its button isn't drawn, and without `tip` neither of the two tip controls
 * is.
 */
interface FormProps {
  due: number;
  title: string;
  facts: readonly DueRow[];
  offer: DueHeadProps['offer'];
  payment: Payment;
  size: SheetSize;
  onClose: () => void;
  onDeposit?: ((handedOver: number) => void) | undefined;
  onSplitBill?: (() => void) | undefined;
  /** Whose sale it is. */
  customer: DebtAccount | undefined;
  tip: TipOffer | undefined;
  /**
   * Whether the sum may be divided over several ways to pay. False takes the choice between full
   * and split away in both layouts.
   */
  inParts: boolean;
}

/** How the guest pays, what they hand over, and the button that takes it. */
export function PaymentForm(props: FormProps) {
  const theme = useThemeOnly();
  const t = useT();
  const { payment, size, onClose, tip } = props;
  // `isSumFixed` locks what could change the sum or whose sale it is: the tip, the customer and
  // splitting the bill. The tiles and the methods inside a panel have a lock of their own,
  // `payment.isFixed`.
  const { isSumFixed, onKey } = payment;
  // Whoever has handed over something has agreed to the sum.
  const offer = isSumFixed || payment.ticked || payment.credit > 0 ? undefined : props.offer;
  // It is the window that is measured, not the sheet, and `onSplitBill` alone decides which limit
  // counts. At a width of 850 the words are shown without it (850 >= 800) and cut with it (850 <
  // 920).
  const hasWords = useWindowDimensions().width >= (props.onSplitBill ? WORDS_FROM.both : WORDS_FROM.one);
  // Built once and placed by either layout: beside the head on an upright phone, else in the bar
  // above the panel. The tip button belongs here on a phone only, as larger sheets show TipChoice
  // under the head. Closing is barred by `isBusy` alone, so the guest can still turn back when the
  // sum is fixed.
  const close = (
    <View style={styles.row}>
      {size.isPhone && tip && <TipButton tip={tip} disabled={isSumFixed} />}
      {props.customer?.onPickCustomer && (
        <PayCustomerChip account={props.customer} disabled={isSumFixed} hasWords={hasWords} />
      )}
      {props.onSplitBill && (
        <Press
          label={t('split.title')}
          disabled={isSumFixed || payment.credit > 0}
          onPress={props.onSplitBill}
          style={[styles.splitBill, (isSumFixed || payment.credit > 0) && styles.off]}
        >
          <I.Users size={20} color={theme.textSub} />
          {hasWords && <SubText style={styles.title}>{t('split.title')}</SubText>}
        </Press>
      )}
      <ModalCloseButton
        accessibilityLabel={t('paysheet.closeA11y')}
        onPress={onClose}
        disabled={payment.isBusy}
        style={styles.close}
      />
    </View>
  );
  // A tile stands for a group, but a `way` key needs a single method, so the group's usual one is
  // filled in. The panel can then switch to another method of the same group. The tiles form a row
  // only on an upright phone.
  const methods = (
    <MethodTiles
      groups={payment.groups}
      labelOf={payment.labelOf}
      chosen={payment.group.key}
      holdings={payment.holdings}
      onPick={(group) => onKey({ kind: 'way', way: choiceOfGroup(group, usualMethodOf(group)) })}
      isPhone={size.isPhone}
      isRow={size.isPhone && !size.isSideways}
      isTight={size.isTight}
      disabled={payment.isFixed}
      voucher={payment.voucher}
      onRemoveVoucher={() => onKey({ kind: 'removeVoucher' })}
    />
  );

  // A phone held sideways skips this branch and takes the two columns below, with their sideways
  // widths and paddings. Here the head, the tiles and the foot stay put, and the middle part is
  // the one that may shrink and scroll.
  if (size.isPhone && !size.isSideways) {
    return (
      <View style={styles.phone}>
        <View style={[styles.phoneTop, size.isTight && styles.tightTop]}>
          <DueHead {...props} offer={offer} />
          {close}
        </View>
        <View style={{ backgroundColor: theme.frameBg }}>{methods}</View>
        <Panel
          {...props}
          scrolling={(content) => (
            <KeyboardScrollView
              style={[styles.fill, props.inParts && styles.choice]}
              contentContainerStyle={[styles.phonePanel, size.isTight && styles.tightPanel]}
            >
              {/* Once there are parts, there is nothing to choose. */}
              {props.inParts && !(size.isTight && payment.parts.length > 0) && (
                <FullOrSplit payment={payment} isPhone />
              )}
              {content}
            </KeyboardScrollView>
          )}
        />
        <View style={[styles.phoneFoot, size.isTight && styles.tightFoot]}>
          <SubmitPayment payment={payment} onDeposit={props.onDeposit} isPhone />
        </View>
      </View>
    );
  }
  // Two siblings without a wrapper, since the container in PaymentSheet is already a row: the left
  // one has a set width and `tender` takes the rest. The panel scrolls as a whole here, so Panel
  // gets no `scrolling`. The empty View holds the left place in the bar, because `space-between`
  // would move a lone child to the left edge.
  return (
    <>
      <View
        style={[
          styles.methods,
          size.isSideways && styles.sidewaysMethods,
          { backgroundColor: theme.frameBg },
        ]}
      >
        <DueHead {...props} offer={offer} />
        {tip && !size.isPhone && <TipChoice tip={tip} disabled={isSumFixed} />}
        {methods}
      </View>
      <View style={[styles.tender, size.isSideways && styles.sidewaysTender]}>
        <View style={[styles.bar, size.isSideways && styles.sidewaysBar]}>
          {props.inParts ? <FullOrSplit payment={payment} isWhole={!size.isSideways} /> : <View />}
          {close}
        </View>
        <PadScrollView style={styles.fill} contentContainerStyle={styles.panel}>
          <Panel {...props} />
        </PadScrollView>
        <View style={styles.foot}>
          <SubmitPayment payment={payment} onDeposit={props.onDeposit} isPhone={size.isPhone} />
        </View>
      </View>
    </>
  );
}

/**
 * Sends a `split` key for either choice and keeps nothing itself. The two segments lock
 * differently: with one part paid and `isFixed` still false, split can be pressed and full can't.
 * `isPhone` lets both grow to fill the track.
 */
function FullOrSplit(props: {
  payment: Payment;
  isPhone?: boolean;
  /** Beside a long name, it is the name that gets shorter. */
  isWhole?: boolean;
}) {
  const { payment, isPhone, isWhole } = props;
  const t = useT();
  const { isSplit, isFixed, parts, onKey } = payment;
  const share = isPhone && styles.fill;
  return (
    <SegmentTrack role="radiogroup" style={isWhole && styles.whole}>
      <Segment
        role="radio"
        label={t('paysheet.full')}
        selected={!isSplit}
        onPress={() => onKey({ kind: 'split', isSplit: false })}
        // What was already paid would be forgotten.
        disabled={isFixed || parts.length > 0}
        style={share}
      />
      <Segment
        role="radio"
        label={t('paysheet.split')}
        selected={isSplit}
        onPress={() => onKey({ kind: 'split', isSplit: true })}
        disabled={isFixed}
        style={share}
      />
    </SegmentTrack>
  );
}

/**
 * Puts content into the caller's scroll view. It is a function and not a finished element, so that
 * a panel can decide which of its pieces go inside.
 */
type Scrolling = (content: ReactNode) => ReactNode;

/** With `scrolling`, only an amount and its keys stay where they are. */
function Panel({ scrolling, ...props }: FormProps & { scrolling?: Scrolling }) {
  if (!scrolling) return <PanelOfMethod {...props} />;
  // The amount panel receives the wrapper and places it itself, while other panels are wrapped
  // whole. On a phone the wrapper also brings the choice between full and split, so an amount
  // panel that didn't call it would lose that choice too.
  return props.payment.panel === 'amount' ? (
    <PanelOfMethod {...props} scrolling={scrolling} />
  ) : (
    scrolling(<PanelOfMethod {...props} />)
  );
}

/**
 * The first match returns, so the order counts. Debt, balance and points also need their data;
 * where that is missing they fall through to the last two cases, and `tick` decides between those.
 */
function PanelOfMethod({ payment, size, customer, scrolling }: FormProps & { scrolling?: Scrolling }) {
  const t = useT();
  const { choice, group, panel, tick, open, onKey } = payment;
  const labelOf = (method: string) => {
    const label = payment.labelOf(method);
    // Beside a code for this payment, the tile's own name says nothing.
    return method === 'qris' && label === group.label ? t('paysheet.sticker') : label;
  };
  // Shared by the panels that offer a switch within the group. `onMethod` keeps the group and
  // changes only the method, with the same `way` key that a tile sends.
  const methods = {
    methods: group.methods.map((method) => ({ method, label: labelOf(method) })),
    method: choice.method,
    onMethod: (method: string) => onKey({ kind: 'way', way: choiceOfGroup(group, method) }),
    disabled: payment.isFixed,
  };
  // The panels get what is still open under the name `due`. The form's own `due` isn't used from
  // here on.
  const shown = { due: open, width: size.panelWidth };
  if (panel === 'covered') return <VoucherCovers payment={payment} />;
  if (panel === 'voucher') return <VoucherPanel payment={payment} width={size.panelWidth} />;
  if (panel === 'code') return <QrisPanel {...methods} qris={payment.qris} due={open} size={size} />;
  if (panel === 'debt' && customer) {
    // Whoever is named now would pay that part, too.
    const hasTheirPart = payment.parts.some(isOfMember);
    // A copy without `onPickCustomer` goes to the panel, which keeps the name but not the means to
    // change it. The caller's object stays as it was.
    const account = hasTheirPart ? { ...customer, onPickCustomer: undefined } : customer;
    return <DebtPanel {...shown} account={account} disabled={payment.isFixed} />;
  }
  if (panel === 'balance' && payment.saldo) return <SaldoPanel {...shown} saldo={payment.saldo} />;
  // This is the points offer kept in `payment`, not `props.offer`, which belongs to the head.
  if (panel === 'points' && payment.offer) {
    const pick = (points: number) => onKey({ kind: 'points', points });
    return <PointsPanel {...shown} offer={payment.offer} disabled={payment.isFixed} onPick={pick} />;
  }
  // Also catches a debt, balance or points panel without its data when there is no `tick`. Panel
  // has then wrapped the whole already, and `scrolling` is undefined here.
  if (panel === 'amount' || !tick)
    return <AmountPanel {...methods} payment={payment} size={size} scrolling={scrolling} />;
  // What is left is confirmed by hand, and the tick is kept in `payment`, where it also makes the
  // form withdraw the head's offer. Custom groups share one question filled with their label; any
  // other group that ends up here needs a text under `paysheet.ask.` with its key.
  return (
    <HandConfirmPanel
      {...methods}
      {...shown}
      ask={t(group.custom ? 'paysheet.ask.own' : `paysheet.ask.${group.key}`, { name: group.label })}
      tick={tick}
      ticked={payment.ticked}
      onTick={(isThere) => onKey({ kind: 'tick', isThere })}
    />
  );
}

/**
 * The tight and sideways styles stand after their base in the arrays and replace only what they
 * name. `close` reaches 12 beyond its row, so of the 24 beside `tender` 12 remain, and of 16 on a
 * phone 4.
 */
const styles = StyleSheet.create({
  methods: { width: METHODS_WIDTH, paddingHorizontal: 12, paddingTop: 12 },
  sidewaysMethods: { width: SIDEWAYS_METHODS_WIDTH },
  title: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  tender: { flex: 1, paddingHorizontal: 24, paddingBottom: 20 },
  sidewaysTender: { paddingHorizontal: 16, paddingBottom: 12 },
  bar: { height: 68, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  sidewaysBar: { height: 56 },
  whole: { flexShrink: 0 },
  row: { flexShrink: 1, flexDirection: 'row', alignItems: 'center' },
  splitBill: {
    minWidth: 44,
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
  },
  off: { opacity: 0.4 },
  close: { marginRight: -12 },
  fill: { flexShrink: 1, flexGrow: 1 },
  panel: { flexGrow: 1 },
  foot: { paddingTop: 12 },
  phone: { flex: 1 },
  phoneTop: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: 16,
    paddingTop: 14,
    paddingBottom: 10,
  },
  // Whether all is paid at once can be chosen however low the phone is.
  choice: { minHeight: 54 },
  phonePanel: { flexGrow: 1, gap: 10, paddingHorizontal: 16, paddingTop: 10 },
  tightTop: { paddingTop: 8, paddingBottom: 4 },
  tightPanel: { gap: 6, paddingTop: 6 },
  tightFoot: { paddingTop: 8, paddingBottom: 8 },
  phoneFoot: { paddingHorizontal: 16, paddingTop: 12, paddingBottom: 16 },
});
