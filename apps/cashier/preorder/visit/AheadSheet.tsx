/*
 * Lets the cashier enter who orders, for which day, and how much is paid now, before the payment
 * itself. The sheet keeps no copy of these: each field and key writes to `ahead` in the cart or to
 * the mark of a line, and the figures shown come from the visit. Only what belongs to the screen
 * is local state, such as which day is being picked. Going on is possible once there is a name and
 * the deposit reaches the minimum; the deposit is then fixed in the cart and `onDone` is called.
 */
import { preorderForfeitCapStands } from '@meradin/domain/preorder/cancelFee';
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { type RefObject, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useTitipanSettings } from '../../api/titipan/useTitipanSettings';
import { orderAhead } from '../../cart/addItem';
import type { OrderedAhead } from '../../cart/cart';
import { changeCart, useCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { IconButton } from '../../kit/controls/IconButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { TextField } from '../../kit/form/TextField';
import { I } from '../../kit/icons/I';
import { LargeSheet } from '../../kit/modal/LargeSheet';
import { AmountPad } from '../../kit/pad/AmountPad';
import { applyMoneyKey } from '../../kit/pad/applyMoneyKey';
import { PadEntrySheet } from '../../kit/pad/PadEntrySheet';
import { PadScrollView } from '../../kit/pad/PadScrollView';
import { useIsSideways } from '../../kit/phone/useIsSideways';
import { useLargeSheetSize } from '../../kit/sheet/useLargeSheetSize';
import { Rupiah } from '../../kit/text/Rupiah';
import { SubText, Text } from '../../kit/text/Text';
import type { TextInputHandle } from '../../kit/text/TextInput';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { DaySheet } from '../cart/DaySheet';
import { DepositEntry } from './DepositEntry';
import { OrderedCard } from './OrderedCard';
import { termsText, withoutDeposit } from './termsText';
import { type OrderedPart, useVisit, type Visit } from './visitOf';
import { whoOrders } from './whoOrders';

/** Two columns, each as wide as its fields need. */
const BESIDE_FROM = 760;
/** A phone number has no room beside a name. */
const STACKED_BELOW = 480;

/** Before the payment: who has ordered something for another day, and how much of it is paid now. */
export function AheadSheet({ onDone, onClose }: { onDone: () => void; onClose: () => void }) {
  // Without a visit nothing is drawn. The rest lives in a component of its own, so that its state
  // begins when there is a visit and its hooks never run without one.
  const visit = useVisit();
  const settings = useTitipanSettings(useTillOutlet()?.id);
  return visit && <OpenSheet visit={visit} settings={settings} onDone={onDone} onClose={onClose} />;
}

/**
 * The order of the spreads matters: what is already in the cart wins over the null, and the new
 * part over both. Whoever types a name first thus gets a deposit of null, which means that nobody
 * has named an amount yet.
 */
const change = (part: Partial<OrderedAhead>) =>
  changeCart((cart) => ({ ...cart, ahead: { deposit: null, ...cart.ahead, ...part } }));

/**
 * Clearing `proposedFor` is what makes an amount the customer's own. With null there is no such
 * amount, and the outlet's proposal holds again.
 */
const say = (deposit: number | null) => change({ deposit, proposedFor: undefined });

function OpenSheet(props: {
  visit: Visit;
  settings: TitipanSettings | null;
  onDone: () => void;
  onClose: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { visit, settings, onDone, onClose } = props;
  const { ahead, figures, sale } = visit;
  const cart = useCart((now) => now);
  const { name, phone } = whoOrders(cart);
  const { width } = useLargeSheetSize();
  const isSideways = useIsSideways();
  // Both the part whose day is being picked and the sign that the day sheet is open; undefined
  // closes it.
  const [day, pickDay] = useState<OrderedPart>();
  const [isTyping, setTyping] = useState(false);
  // The first key begins a new amount.
  const [isFresh, setFresh] = useState(true);
  const nameInput = useRef<TextInputHandle>(null);

  // A phone on its side is as wide, but has no room for keys below all that.
  const isBeside = width >= BESIDE_FROM && !isSideways;
  const { deposit, depositOf, isBelowMinimum, parts } = figures;
  // With a single line on deposit its share would be the whole deposit, so shares are shown on the
  // cards only from two lines on.
  const isShared = ahead.filter(({ mark }) => mark.payTiming === 'deposit').length > 1;
  // Only an explicit false locks the deposit. While the settings are not there yet, or don't
  // mention it, the cashier may change it.
  const isLocked = settings?.cashier_may_change_dp === false;
  const { deposit: said = null, proposedFor } = cart.ahead ?? {};
  // A proposal is either not in the cart at all, or was put there by `goOn` together with the sum
  // it was made for. An amount without that sum was typed or chosen.
  const isProposed = said === null || proposedFor !== undefined;
  // For amounts that are set in one go. The next key on the pad then starts a new amount; the
  // pad's own keys call `say` instead, as they build on the last one.
  const setDeposit = (amount: number | null) => {
    setFresh(true);
    say(amount);
  };
  // Only one thing is asked for at a time, the name first. The label and the press of the main
  // button both follow this.
  const missing = name.trim() === '' ? 'name' : isBelowMinimum ? 'minimum' : null;
  // Checks by itself what is missing, since it is also called by Enter on the pad. A missing name
  // gets the cursor, and a deposit below the minimum leaves everything as it is.
  const goOn = () => {
    if (missing === 'name') nameInput.current?.focus();
    else if (!missing) {
      // What the customer has heard stands, whatever the outlet proposes from now on.
      change({ deposit, proposedFor: isProposed || depositOf === 0 ? depositOf : undefined });
      // The cart is written first, so whatever follows finds the deposit in it. A proposal of
      // 50.000 on 100.000 is stored with `proposedFor` 100.000; when the sheet is opened again it
      // still counts as a proposal, and not as something the customer asked for.
      onDone();
    }
  };

  const who = <WhoFields name={name} phone={phone} nameInput={nameInput} />;
  // `parts` has the shares in the same order as `ahead`, so both are read by the same index.
  const cards = ahead.map((part, at) => (
    <OrderedCard
      key={part.lineId}
      part={part}
      share={isShared && part.mark.payTiming === 'deposit' ? parts[at] : undefined}
      onDay={() => pickDay(part)}
      onPay={(payTiming) => {
        // The new way of paying changes what a deposit can be taken of, so a mere proposal is
        // dropped and made anew. An amount the customer has named is said again unchanged.
        orderAhead(part.lineId, { ...part.mark, payTiming });
        // What the outlet proposes for what is paid in part now, unless the customer has agreed on something.
        setDeposit(isProposed ? null : said);
      }}
    />
  ));
  const terms = <Terms visit={visit} settings={settings} isDelivered={cart.orderType === 'delivery'} />;
  const entry = (
    <DepositEntry
      figures={figures}
      isLocked={isLocked}
      hasKeys={isBeside}
      onType={() => setTyping(true)}
      onChoose={setDeposit}
    />
  );
  // `taken` is undefined when there is no sale beside the orders, and its row is then left out.
  const sums = <Sums taken={sale?.bill} rest={figures.rest} />;
  // The label names what is missing, and the sum appears only when nothing is and there is
  // something to pay now. With nothing to pay, the button just places the order.
  const main = (
    <PrimaryCta
      testID="preorder-go-on"
      label={t(
        missing === 'name'
          ? 'preorderVisit.nameFirst'
          : missing === 'minimum'
            ? 'preorderVisit.more'
            : figures.paidNow > 0
              ? 'preorderVisit.goOn'
              : 'preorderVisit.order',
      )}
      {...(!missing && figures.paidNow > 0 && { amount: figures.paidNow })}
      inactive={missing !== null}
      onPress={goOn}
    />
  );
  const close = <IconButton icon={I.X} label={t('common.close')} onPress={onClose} style={styles.close} />;
  const title = (
    <Text role="heading" style={styles.title}>
      {t('preorderVisit.title')}
    </Text>
  );
  // When no line is paid by deposit there is nothing to divide, so both the entry and the pad
  // disappear.
  const hasDeposit = depositOf > 0;
  return (
    <LargeSheet label={t('preorderVisit.title')} onClose={onClose}>
      {isBeside ? (
        <View style={styles.columns}>
          <View style={[styles.left, { backgroundColor: theme.frameBg }]}>
            <View style={styles.head}>{title}</View>
            <ScrollView contentContainerStyle={styles.cards}>
              {who}
              {cards}
            </ScrollView>
            {terms}
          </View>
          <View style={styles.right}>
            <View style={[styles.head, styles.end]}>{close}</View>
            {hasDeposit && (
              <PadScrollView style={styles.pad} contentContainerStyle={styles.typed}>
                {entry}
                {!isLocked && (
                  <AmountPad
                    keyHeight={64}
                    onKey={(key) => {
                      // A deposit of 0 is passed as no text, so that digits don't follow a nought.
                      // With 50.000 on show and a fresh pad, the key 7 begins at 7; the next key
                      // then adds to it.
                      const typed = applyMoneyKey(String(deposit || ''), key, isFresh);
                      setFresh(false);
                      // Never more than the sum the deposit is taken of: if that is 90.000, typing
                      // 95.000 leaves 90.000. The cart is updated with each key, so the shares and
                      // the rest follow while typing.
                      say(Math.min(depositOf, Number(typed)));
                    }}
                    restore={() => {
                      // Uses the amount and the freshness of the render this function was made in,
                      // so both go back together. With the amount alone, the next key could add to
                      // a number it should replace.
                      setFresh(isFresh);
                      say(deposit);
                    }}
                    onEnter={goOn}
                  />
                )}
              </PadScrollView>
            )}
            <View style={styles.space} />
            {sums}
            {main}
          </View>
        </View>
      ) : (
        <View style={[styles.one, { backgroundColor: theme.frameBg }]}>
          <View style={[styles.row, styles.head]}>
            {title}
            {close}
          </View>
          <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.cards}>
            {who}
            {cards}
            {hasDeposit && <View style={[styles.card, { backgroundColor: theme.surface }]}>{entry}</View>}
            {terms}
          </ScrollView>
          <View style={[styles.foot, { backgroundColor: theme.surface }]}>
            {sums}
            {main}
          </View>
        </View>
      )}
      {day && (
        <DaySheet
          title={day.title}
          mark={day.mark}
          onSave={(mark) => {
            // The mark from the day sheet replaces the one of the line, and the sheet closes only
            // after that.
            orderAhead(day.lineId, mark);
            pickDay(undefined);
          }}
          onClose={() => pickDay(undefined)}
        />
      )}
      {isTyping && (
        <PadEntrySheet
          open
          zeroOk
          title={t('preorderVisit.deposit')}
          max={depositOf}
          initial={String(deposit)}
          replaceOnType
          namesSum
          primaryLabel={t('pad.next')}
          onClose={() => setTyping(false)}
          onSubmit={(text) => {
            // The amount is complete here, so `setDeposit` is right: if the keys beside the cards
            // appear later, their first press starts anew.
            setDeposit(Number(text));
            setTyping(false);
          }}
        />
      )}
    </LargeSheet>
  );
}

/**
 * The fields show what the cart says and write each change back to it, so a name that is there
 * already is shown and can be changed. The cursor starts in the name only when there is none,
 * which spares a phone its keyboard otherwise.
 */
function WhoFields(props: { name: string; phone: string; nameInput: RefObject<TextInputHandle | null> }) {
  const { name, phone, nameInput } = props;
  const t = useT();
  // Measured on the sheet and not the screen, as the fields have only the sheet's width to share.
  const isStacked = useLargeSheetSize().width < STACKED_BELOW;
  return (
    <View style={[styles.who, isStacked && styles.stacked]}>
      <View style={!isStacked && styles.name}>
        <TextField
          onTray
          inputRef={nameInput}
          autoFocus={name === ''}
          purpose="personName"
          maxLength={100}
          value={name}
          onChangeText={(text) => change({ name: text })}
          placeholder={t('preorderVisit.name')}
          accessibilityLabel={t('preorderVisit.name')}
          testID="preorder-name"
        />
      </View>
      <View style={!isStacked && styles.phone}>
        <TextField
          onTray
          keyboardType="phone-pad"
          maxLength={20}
          value={phone}
          onChangeText={(text) => change({ phone: text })}
          placeholder={t('preorderVisit.phone')}
          accessibilityLabel={t('preorderVisit.phone')}
        />
      </View>
    </View>
  );
}

/** What the customer agrees to by ordering. */
function Terms(props: { visit: Visit; settings: TitipanSettings | null; isDelivered: boolean }) {
  // The text depends on the deposit as it stands: the conditions for a deposit are left out when
  // there is none to which they could apply.
  const { visit, settings, isDelivered } = props;
  const t = useT();
  const { parts } = visit.figures;
  // One order for which they hold is enough. Each bill is tested with its own share of the
  // deposit, by the shared index of `ahead` and `parts`.
  const hasTerms = visit.ahead.some(({ bill }, at) => preorderForfeitCapStands(parts[at]!, bill));
  return (
    <SubText testID="preorder-data-terms" style={styles.terms}>
      {[
        termsText(settings && (hasTerms ? settings : withoutDeposit(settings)), t),
        isDelivered && t('preorderVisit.fetched'),
      ]
        .filter(Boolean)
        .join(' ')}
    </SubText>
  );
}

/** What is paid now beside the deposit, and what is left for the day of the pickup. */
function Sums({ taken, rest }: { taken: number | undefined; rest: number }) {
  // A sale of 0 still gets its row; only undefined leaves it out. The rest is always shown, even
  // at 0, so that the customer sees that nothing is left to pay.
  const t = useT();
  return (
    <View>
      {[
        ...(taken === undefined ? [] : [{ label: t('preorderVisit.taken'), amount: taken }]),
        { label: t('preorderVisit.rest'), amount: rest },
      ].map(({ label, amount }) => (
        <View key={label} style={[styles.row, styles.sum]}>
          <SubText style={styles.label}>{label}</SubText>
          <Rupiah amount={amount} style={styles.amount} />
        </View>
      ))}
    </View>
  );
}

/**
 * Some values belong together: the foot's margin of -16 takes back the side padding of `one`, so
 * its background reaches the edges. The pad may shrink and scroll but not grow, while `space`
 * takes what is left over and keeps the sums and the button at the bottom.
 */
const styles = StyleSheet.create({
  columns: { flex: 1, flexDirection: 'row' },
  left: { width: '52.5%', paddingHorizontal: 16 },
  right: { flex: 1, minWidth: 0, gap: 8, paddingHorizontal: 24, paddingBottom: 20 },
  one: { flex: 1, paddingHorizontal: 16 },
  head: { height: 60, flexDirection: 'row', alignItems: 'center' },
  end: { justifyContent: 'flex-end' },
  title: { flex: 1, paddingLeft: 4, fontSize: 18, lineHeight: 24, fontWeight: '700' },
  close: { marginRight: -10 },
  cards: { gap: 8, paddingBottom: 16 },
  who: { flexDirection: 'row', gap: 8, marginBottom: 8 },
  stacked: { flexDirection: 'column' },
  name: { flex: 5, minWidth: 0 },
  phone: { flex: 3, minWidth: 0 },
  card: { gap: 8, padding: 12, borderRadius: 16 },
  terms: { paddingHorizontal: 4, paddingBottom: 20, fontSize: 13, lineHeight: 18 },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  pad: { flexGrow: 0, flexShrink: 1 },
  typed: { gap: 8 },
  space: { flexGrow: 1 },
  sum: { height: 24 },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '500' },
  amount: { fontSize: 14, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'] },
  foot: { gap: 8, marginHorizontal: -16, padding: 16 },
});
