/*
 * Splits what is left of a bill evenly among the guests who still have to pay, and offers the
 * first share for payment. The number of people is not held here: `usePeople` reads it, the count
 * buttons and the stepper write it through `setPeople`, and the shares are derived from it on each
 * render. The button at the foot then either hands one share to `onPay` or leaves the rest of the
 * bill to `onPayRest`.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { CountStepper } from '../../kit/controls/CountStepper';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { fmtIDR } from '../../kit/format/money';
import { Press } from '../../kit/Press';
import { AmountText } from '../../kit/pad/AmountText';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { evenShares, isShareOfOne, setPeople, sharesSummary, usePeople } from './evenShares';

/**
 * Counts with a button of their own. The stepper reaches the others, from 1 up to `MOST_PEOPLE`.
 */
const USUAL = [2, 3, 4, 5, 6, 7, 8];
/** As many as stand in one row with the stepper. */
const USUAL_ON_PHONE = 3;
const MOST_PEOPLE = 100;

/** Everybody pays the same. */
export function EvenSplit(props: {
  orderId: string;
  due: number;
  /** Has come by code, and is taken off what is due. */
  arrived: number;
  /**
   * Those who have paid are already taken off this number by the caller.
   */
  guests: number;
  /**
   * Counts from 1, so `payNo - 1` below is how many have paid before this guest.
   */
  payNo: number;
  isPhone: boolean;
  roundingStep: number;
  /** They have paid too much together: it goes back to them. */
  back: number;
  /** `isThere`: this guest has paid it by code, and it only has to be booked. */
  onPay: (share: number, peopleLeft: number, isThere: boolean) => void;
  /**
   * Takes no amount: the owner works out for itself what is left of the bill.
   */
  onPayRest: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { orderId, due, arrived, payNo, roundingStep } = props;
  // The same order id and paid count go to `setPeople` below; the reader and both writers have to
  // agree on them.
  const people = usePeople(orderId, props.guests, payNo - 1);
  const isThere = isShareOfOne(arrived, due, people, roundingStep);
  // `due` no longer holds the money that came by code. When that money is this guest's share it is
  // added back before splitting, or the shares would come out too small: with 60,000 due, 30,000
  // arrived and 3 people, 90,000 is split, and each share is the 30,000 that is already there.
  const shares = evenShares(isThere ? due + arrived : due, people, roundingStep);
  const [share = due] = shares;
  // Nobody follows when nothing is due or at most one share remains. The press then goes to
  // `onPayRest` and no single share is booked.
  const isLast = due === 0 || shares.length <= 1;
  const next = isLast ? 'split.page.payRestClose' : 'split.page.pay';
  // Used only when nothing is due. The amount on the button is then what goes back to the guests,
  // and a `back` of 0 becomes undefined, so that no zero is passed.
  const settled = props.back > 0 ? 'paysheet.handBackCta' : 'paysheet.closePaid';
  return (
    <View style={styles.page}>
      <View style={styles.top}>
        <SubText style={styles.ask}>{t(payNo > 1 ? 'split.even.askLeft' : 'split.even.ask')}</SubText>
        <View role="radiogroup" style={styles.people}>
          {USUAL.slice(0, props.isPhone ? USUAL_ON_PHONE : undefined).map((count) => {
            // No button is marked for 1 or for 9 and more, nor for 5 and more on a phone; the
            // stepper still shows the count.
            const isChosen = count === people;
            return (
              <Press
                key={count}
                role="radio"
                checked={isChosen}
                label={t('split.page.cutPeopleTpl', { n: count })}
                onPress={() => setPeople(orderId, count, payNo - 1)}
                style={[styles.count, { backgroundColor: isChosen ? theme.chosen : theme.chip }]}
              >
                <Text style={[styles.number, isChosen && { color: theme.onChosen }]}>{count}</Text>
              </Press>
            );
          })}
          <CountStepper
            count={people}
            min={1}
            max={MOST_PEOPLE}
            onChange={(count) => setPeople(orderId, count, payNo - 1)}
            tall
          />
        </View>
      </View>
      <ScrollView style={styles.fill} showsVerticalScrollIndicator={false}>
        <View style={[styles.card, { backgroundColor: theme.frameBg }]}>
          <Text style={styles.guest}>{t('split.guestTpl', { n: payNo })}</Text>
          <AmountText size={56}>{fmtIDR(share)}</AmountText>
          <MutedText style={styles.plan}>{sharesSummary(shares, fmtIDR)}</MutedText>
        </View>
        {shares.slice(1).map((next, at) => (
          <View
            // biome-ignore lint/suspicious/noArrayIndexKey: guests are their place in the row.
            key={at}
            style={[styles.next, { borderColor: theme.rowRule }]}
          >
            <Text style={styles.nextGuest}>{t('split.guestTpl', { n: payNo + at + 1 })}</Text>
            <SubText style={styles.nextShare}>{fmtIDR(next)}</SubText>
          </View>
        ))}
      </ScrollView>
      <PrimaryCta
        label={t(due === 0 ? settled : next)}
        amount={due === 0 ? props.back || undefined : share}
        onPress={() => (isLast ? props.onPayRest() : props.onPay(share, people - 1, isThere))}
      />
    </View>
  );
}

/**
 * `next` has the same 28 at its sides as the padding of `card`, so the guests who follow line up
 * with the text in the card.
 */
const styles = StyleSheet.create({
  page: { flex: 1, gap: 16 },
  top: { gap: 10 },
  ask: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
  people: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  count: { width: 52, height: 52, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
  number: { fontSize: 18, lineHeight: 24, fontWeight: '700' },
  fill: { flex: 1 },
  card: { paddingVertical: 24, paddingHorizontal: 28, borderRadius: 22 },
  guest: { fontSize: 18, lineHeight: 24, fontWeight: '600' },
  plan: { fontSize: 14, lineHeight: 20, fontWeight: '500', fontVariant: ['tabular-nums'] },
  next: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    marginHorizontal: 28,
    borderBottomWidth: 1,
  },
  nextGuest: { fontSize: 16, lineHeight: 22, fontWeight: '500' },
  nextShare: { fontSize: 16, lineHeight: 22, fontWeight: '600', fontVariant: ['tabular-nums'] },
});
