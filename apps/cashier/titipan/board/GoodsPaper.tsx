/*
 * Lays out one order in three parts: a bar with the way back and the menu, a middle that scrolls,
 * and a foot with sums, total and main button that stays in sight. It keeps no state: what it
 * shows comes in as props, and each press or changed count goes out through a callback, so the
 * caller must pass new props for anything to change. Parts that aren't given are left out, which
 * lets the same paper serve orders at different stages. BoardFrame supplies the way back to
 * whoever builds the paper.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { CountStepper } from '../../kit/controls/CountStepper';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta, type PrimaryCtaProps } from '../../kit/controls/PrimaryCta';
import { fmtNum } from '../../kit/format/money';
import { I, type IconComponent } from '../../kit/icons/I';
import { KeyboardScrollView } from '../../kit/keyboard/KeyboardScrollView';
import { Press } from '../../kit/Press';
import { Rupiah } from '../../kit/text/Rupiah';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/**
 * One row of the order. The quantity arrives as finished text because its unit varies, the amount
 * as a number that is formatted here. The key must be unique among the lines of one paper.
 */
export interface PaperLine {
  key: string;
  /** "4,2 kg", or how many. */
  quantity: string;
  name: string;
  sub?: string;
  /**
   * Shown without the currency sign, which appears only in the foot.
   */
  amount: number;
}

/**
 * Only number, customer, lines and sums are required, and the last two may be empty. The order of
 * the fields is roughly the order on the paper, from top to bottom.
 */
export interface GoodsPaperProps {
  /** What lies behind it: leads back there. */
  back?: { label: string; count?: number; onPress: () => void };
  /**
   * Without it the bar has no menu button. Without a way back an empty View takes the left place,
   * since the bar spreads its children apart and a lone menu button would otherwise move to the
   * left.
   */
  onMenu?: () => void;
  no: string;
  /**
   * The tone colours both the dot and the text. The text may run to two lines and shrinks before
   * the order number does.
   */
  state?: { text: string; tone: 'green' | 'rose' | 'gold' | 'steel' };
  /**
   * When it can be edited and is empty, the word for the phone number stands in, so there is still
   * something to press. Without onWho it is shown as it comes, even if empty.
   */
  who: string;
  /** Puts their name and number right. */
  onWho?: (() => void) | undefined;
  /** By what a vehicle is found in the yard. */
  vehicle?: { plate: string; about: string } | undefined;
  /** What has to be taken from the shelf, to be read from afar. */
  take?:
    | {
        /**
         * A large plain figure, or the value of a stepper when onCount is given. The stepper
         * starts at 1, so none at all can't be chosen there. The new count goes to onCount alone;
         * the figure follows once the caller passes it back in.
         */
        count: number;
        word: string;
        detail?: string | undefined;
        /** Some of them stay here: how many leave can be changed. */
        onCount?: ((count: number) => void) | undefined;
        /**
         * Upper end for the stepper; it has no effect without onCount.
         */
        max?: number;
      }
    | undefined;
  /**
   * The label is also the React key, so two acts on one paper must not share a label. An empty
   * list draws no row, and so leaves no gap.
   */
  acts?: readonly { icon: IconComponent; label: string; onPress: () => void; disabled?: boolean }[];
  /** Below the acts: something that is being decided. */
  choice?: ReactNode;
  /**
   * Each text is its own key: the same note given twice would clash, so repeated remarks have to
   * be merged beforehand.
   */
  notes?: readonly string[];
  /**
   * Drawn in the given order, each with a rule above it. The first gets 8 of extra space to part
   * it from what stands before.
   */
  lines: readonly PaperLine[];
  /**
   * Keyed by label, so labels must differ. Nothing is added up here: sums of 20.000 and 5.000
   * don't make a total of 25.000 unless the caller passes that as well.
   */
  sums: readonly { label: string; amount: number }[];
  /**
   * Printed as given, in the largest type of the foot. The currency sign is nested in the same
   * Text, smaller, so sign and figure stay together on one line.
   */
  total?: { label: string; amount: number } | undefined;
  /**
   * Spread after the default testID, so one among these props would replace it. Without it the
   * foot ends with the sums or the total.
   */
  main?: PrimaryCtaProps | undefined;
}

/** One order to be fetched, from its number to the one button that settles it. */
export function GoodsPaper(props: GoodsPaperProps) {
  const t = useT();
  const theme = useThemeOnly();
  const { back, take, state, total } = props;
  // One entry for each tone that a state can have; a new tone in the props needs its colour here
  // too. Steel has no tone set of its own and takes the theme's secondary text colour.
  const tones = {
    green: theme.tonesGreen.fg,
    rose: theme.tonesRose.fg,
    gold: theme.tonesGold.fg,
    steel: theme.textSub,
  };
  // The paper fills its parent, so that parent must have a bounded height for the middle to scroll
  // and the foot to stay put. BoardFrame's sheet gives it 0.86 of the window: in one 800 high, the
  // paper gets 688, and the middle has what bar and foot leave over.
  return (
    <View style={styles.paper}>
      <View style={styles.top}>
        {back ? (
          <Press onPress={back.onPress} label={back.label} reach={8} testID="goods-back" style={styles.back}>
            <I.ChevronL size={18} color={theme.textSub} />
            <SubText style={styles.backLabel}>{back.label}</SubText>
            {back.count !== undefined && <Text style={styles.backCount}>{back.count}</Text>}
          </Press>
        ) : (
          <View />
        )}
        {props.onMenu && (
          <Press
            label={t('titipanBoard.more')}
            onPress={props.onMenu}
            testID="goods-menu"
            style={styles.menu}
          >
            <I.More color={theme.textSub} />
          </Press>
        )}
      </View>
      <KeyboardScrollView style={styles.scroll} contentContainerStyle={styles.body}>
        <View style={styles.head}>
          <Text role="heading" style={styles.no}>
            {props.no}
          </Text>
          {state && (
            <View style={styles.state}>
              <View style={[styles.dot, { backgroundColor: tones[state.tone] }]} />
              <Text numberOfLines={2} style={[styles.stateText, { color: tones[state.tone] }]}>
                {state.text}
              </Text>
            </View>
          )}
        </View>
        {props.onWho ? (
          <Press label={t('titipanWho.title')} onPress={props.onWho} reach={8} style={styles.whoRow}>
            <SubText style={styles.who}>{props.who || t('titipanForm.phone')}</SubText>
            <I.Pencil size={16} color={theme.textSub} />
          </Press>
        ) : (
          <SubText style={styles.who}>{props.who}</SubText>
        )}
        {props.vehicle && (
          <View style={styles.take}>
            <Text style={styles.count}>{props.vehicle.plate}</Text>
            <Text style={styles.word}>{props.vehicle.about}</Text>
          </View>
        )}
        {take && (
          <View style={[styles.take, take.onCount && styles.stepped]}>
            {take.onCount ? (
              <CountStepper count={take.count} min={1} max={take.max} onChange={take.onCount} tall />
            ) : (
              <Text style={styles.count}>{take.count}</Text>
            )}
            <Text style={styles.word}>{take.word}</Text>
            {take.detail && (
              <SubText numberOfLines={2} style={styles.detail}>
                {take.detail}
              </SubText>
            )}
          </View>
        )}
        {props.acts && props.acts.length > 0 && (
          <View style={styles.acts}>
            {props.acts.map(({ label, ...act }) => (
              <GhostButton key={label} {...act} style={styles.act}>
                {label}
              </GhostButton>
            ))}
          </View>
        )}
        {props.choice}
        {props.notes?.map((note) => (
          <Text
            key={note}
            style={[styles.remark, { backgroundColor: theme.tonesGold.bg, color: theme.tonesGold.fg }]}
          >
            {note}
          </Text>
        ))}
        {props.lines.map((line, at) => (
          <View
            key={line.key}
            style={[styles.line, { borderColor: theme.rowRule }, at === 0 && styles.first]}
          >
            <Text style={styles.quantity}>{line.quantity}</Text>
            <View style={styles.texts}>
              <Text style={styles.name}>{line.name}</Text>
              {line.sub && <SubText style={styles.sub}>{line.sub}</SubText>}
            </View>
            <Text style={styles.amount}>{fmtNum(line.amount)}</Text>
          </View>
        ))}
      </KeyboardScrollView>
      <View style={[styles.foot, { borderColor: theme.rowRule }]}>
        {props.sums.map(({ label, amount }) => (
          <View key={label} style={styles.sum}>
            <SubText style={styles.sumLabel}>{label}</SubText>
            <Rupiah amount={amount} style={styles.sumAmount} />
          </View>
        ))}
        {total && (
          <View style={styles.sum}>
            <Text style={styles.totalLabel}>{total.label}</Text>
            <Text numberOfLines={1} style={styles.total}>
              <SubText style={styles.symbol}>{'Rp '}</SubText>
              {fmtNum(total.amount)}
            </Text>
          </View>
        )}
        {props.main && <PrimaryCta testID="goods-main" {...props.main} />}
      </View>
    </View>
  );
}

/**
 * Where a text stands beside a figure, the text gives way: names have minWidth 0 and wrap instead
 * of pushing the amount out, and the total never shrinks while its label may. Figures use tabular
 * digits, so amounts line up from row to row and a count doesn't jitter as it changes. The fixed
 * 56 for the quantity lets the names below each other begin on one edge.
 */
const styles = StyleSheet.create({
  paper: { flex: 1, paddingHorizontal: 16, paddingBottom: 12 },
  top: { minHeight: 44, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  back: { flexDirection: 'row', alignItems: 'center', gap: 6, minHeight: 44 },
  backLabel: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  backCount: { fontSize: 14, lineHeight: 20, fontWeight: '700' },
  menu: { width: 44, height: 44, alignItems: 'flex-end', justifyContent: 'center' },
  // With the keyboard open, sums and button would leave it nothing.
  scroll: { flex: 1, minHeight: 120 },
  body: { paddingBottom: 12 },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  // What it is doing may take two lines, its number never.
  no: { flexShrink: 0, fontSize: 24, lineHeight: 30, fontWeight: '700', fontVariant: ['tabular-nums'] },
  state: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 6 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  stateText: { flexShrink: 1, fontSize: 13, lineHeight: 17, fontWeight: '600' },
  who: { fontSize: 14, lineHeight: 20 },
  whoRow: { flexDirection: 'row', alignItems: 'center', alignSelf: 'flex-start', gap: 6 },
  take: { flexDirection: 'row', alignItems: 'baseline', gap: 8, marginTop: 12 },
  // On a baseline, Android lets the stepper hang below its row, under the buttons.
  stepped: { alignItems: 'center' },
  count: { fontSize: 44, lineHeight: 50, fontWeight: '700', fontVariant: ['tabular-nums'] },
  word: { flexShrink: 1, fontSize: 20, lineHeight: 26, fontWeight: '600' },
  detail: { flex: 1, fontSize: 14, lineHeight: 19, textAlign: 'right' },
  acts: { flexDirection: 'row', gap: 8, marginTop: 8, marginBottom: 4 },
  // By their words: the longer one needs more room than the other.
  act: { flexGrow: 1, flexShrink: 1 },
  remark: {
    marginTop: 8,
    paddingVertical: 8,
    paddingHorizontal: 12,
    borderRadius: 12,
    fontSize: 14,
    lineHeight: 19,
  },
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    minHeight: 56,
    paddingVertical: 8,
    borderTopWidth: 1,
  },
  first: { marginTop: 8 },
  quantity: { width: 56, fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  sub: { fontSize: 13, lineHeight: 17 },
  amount: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  foot: { gap: 4, paddingTop: 8, borderTopWidth: 1 },
  sum: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  sumLabel: { flexShrink: 1, fontSize: 14, lineHeight: 20 },
  sumAmount: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  totalLabel: { flexShrink: 1, fontSize: 16, lineHeight: 20, fontWeight: '700' },
  total: { flexShrink: 0, fontSize: 32, lineHeight: 40, fontWeight: '700', fontVariant: ['tabular-nums'] },
  symbol: { fontSize: 20, fontWeight: '500' },
});
