/*
 * Draws one question of the setup, as PhonePage where useIsPhone says so and as TabletPage
 * otherwise. Both scroll the step names, title, lead and questions, and keep the foot outside the
 * scrolled part so that it stays in reach. The back button and the drawn arrow both lead to
 * `onBack`. A change of `page` is what starts a new page: it mounts the scroll view afresh, and
 * Foot takes no taps for a moment.
 */
import { type ReactNode, type Ref, useEffect, useEffectEvent, useState } from 'react';
import { type ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useT } from '../../../i18n/I18nProvider';
import { I } from '../../../kit/icons/I';
import { KeyboardFrame } from '../../../kit/keyboard/KeyboardFrame';
import { KeyboardScrollView } from '../../../kit/keyboard/KeyboardScrollView';
import { useKeyboardTop } from '../../../kit/keyboard/useKeyboardTop';
import { LangSwitcher } from '../../../kit/LanguageSwitcher';
import { Press } from '../../../kit/Press';
import { useIsPhone } from '../../../kit/phone/useIsPhone';
import { SubText, Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { onBackButton } from '../../../platform/backButton';
import { BrandMark } from '../BrandMark';
import { StepNames } from './StepNames';

/** From here on the receipt stands beside the questions. */
const TWO_PANES_FROM = 960;

export interface SetupFrameProps {
  /** The names of all steps; `step` is the current one, from 1. */
  steps: readonly string[];
  step: number;
  /** To a step that was there before. */
  onStep?: (step: number) => void;
  /**
   * Handed on to StepNames, where steps below it stay closed although they are done. Left out, it
   * counts as 1.
   */
  firstStep?: number;
  title: string;
  lead?: string;
  /**
   * Without it there is no arrow and no handler for the back button, and a phone shows the brand
   * mark in the arrow's place.
   */
  onBack?: () => void;
  /** A way aside, in the corner. */
  corner?: ReactNode;
  /** What the answers lead to, beside them or, as one line, below. */
  aside?: ReactNode;
  /**
   * Stands above the foot on a phone and on a tablet with one pane. With two panes it isn't drawn,
   * as the aside is there instead.
   */
  summary?: string;
  /** The button that goes on, with what stands above it. */
  foot: ReactNode;
  /** A new page begins at its top. */
  page: string;
  /**
   * Given to a scroll view that is keyed by `page`, so a handle kept from the page before points
   * to one that is gone.
   */
  scroll?: Ref<ScrollView>;
  children: ReactNode;
}

/** One question of the setup: white paper on a phone, beside the receipt on a tablet. */
export function SetupFrame(props: SetupFrameProps) {
  const { onBack } = props;
  // Reads the newest `onBack` at each call, so the effect below needn't register again when the
  // parent passes a new function. It returns true even if `onBack` has gone by then.
  const goBack = useEffectEvent(() => {
    onBack?.();
    return true;
  });
  // A boolean, since only the presence of a way back matters to the effect. With `onBack` itself
  // in the list, a function made anew on each render would drop and register the handler each
  // time.
  const mayGoBack = Boolean(onBack);
  useEffect(() => (mayGoBack ? onBackButton(() => goBack()) : undefined), [mayGoBack]);
  return useIsPhone() ? <PhonePage {...props} /> : <TabletPage {...props} />;
}

/** How high the system's bar is. The keyboard covers it. */
function useBarBelow(): number {
  const insets = useSafeAreaInsets();
  // With a bottom inset of 34 the phone's foot gets 12 + 34 = 46 of padding, and only 12 once the
  // keyboard's top is known. Otherwise an empty strip as high as the bar would stand above the
  // keys.
  return useKeyboardTop() === null ? insets.bottom : 0;
}

/**
 * What is taken out here is drawn here; the rest goes on whole to StepNames and Foot, which pick
 * what they need. `aside` has no place on a phone, so `summary` has to speak for it.
 */
function PhonePage({ onBack, corner, summary, ...props }: SetupFrameProps) {
  const theme = useThemeOnly();
  const insets = useSafeAreaInsets();
  const bar = useBarBelow();
  return (
    <KeyboardFrame style={{ backgroundColor: theme.surface, paddingTop: insets.top }}>
      <View style={styles.phoneBar}>
        {onBack ? <BackButton onPress={onBack} /> : <BrandMark size={36} />}
        <View style={styles.corner}>{corner}</View>
        <LangSwitcher compact />
      </View>
      <KeyboardScrollView
        key={props.page}
        ref={props.scroll}
        contentContainerStyle={styles.phonePage}
        showsVerticalScrollIndicator={false}
      >
        <StepNames {...props} isShort />
        <Text role="heading" aria-live="polite" style={[styles.title, styles.phoneTitle]}>
          {props.title}
        </Text>
        {props.lead && <SubText style={styles.lead}>{props.lead}</SubText>}
        <View style={styles.questions}>{props.children}</View>
      </KeyboardScrollView>
      <View
        style={[
          styles.phoneFoot,
          { borderColor: theme.rowRule, backgroundColor: theme.surface, paddingBottom: 12 + bar },
        ]}
      >
        {summary ? <Summary text={summary} /> : null}
        <Foot {...props} />
      </View>
    </KeyboardFrame>
  );
}

/**
 * The foot stands in one of two places: under the questions, or in the second pane below the
 * aside. When the window crosses the limit it moves to another parent, so it mounts anew and loses
 * the state inside it.
 */
function TabletPage({ onBack, corner, aside, summary, ...props }: SetupFrameProps) {
  const theme = useThemeOnly();
  const insets = useSafeAreaInsets();
  const bar = useBarBelow();
  // Takes both width and content: 960 with an aside gives two panes, 959 gives one, and without an
  // aside there is one at any width.
  const hasPanes = useWindowDimensions().width >= TWO_PANES_FROM && Boolean(aside);
  return (
    <KeyboardFrame style={{ backgroundColor: theme.frameBg, paddingTop: insets.top }}>
      <View style={styles.bar}>
        <BrandMark size={44} />
        <Text style={styles.brand}>Meradin</Text>
        {corner}
        <LangSwitcher compact onTray />
      </View>
      <View
        style={[
          styles.card,
          { backgroundColor: theme.surface, boxShadow: theme.dark ? undefined : CARD_SHADOW },
          { marginBottom: Math.max(24, bar) },
        ]}
      >
        <View style={styles.fill}>
          <KeyboardScrollView
            key={props.page}
            ref={props.scroll}
            contentContainerStyle={styles.page}
            showsVerticalScrollIndicator={false}
          >
            <View style={styles.top}>
              {onBack && <BackButton onPress={onBack} />}
              <StepNames {...props} />
            </View>
            <Text role="heading" aria-live="polite" style={styles.title}>
              {props.title}
            </Text>
            {props.lead && <SubText style={styles.lead}>{props.lead}</SubText>}
            <View style={styles.questions}>{props.children}</View>
          </KeyboardScrollView>
          {!hasPanes && (
            <View style={[styles.foot, { borderColor: theme.rowRule }]}>
              {summary ? <Summary text={summary} /> : null}
              <Foot {...props} />
            </View>
          )}
        </View>
        {hasPanes && (
          <View style={[styles.aside, { backgroundColor: theme.chip, borderColor: theme.rowRule }]}>
            <View style={styles.fill}>{aside}</View>
            <Foot {...props} />
          </View>
        )}
      </View>
    </KeyboardFrame>
  );
}

/** The second tap of a double tap was meant for the page before, and answers nothing here. */
function Foot({ page, foot }: Pick<SetupFrameProps, 'page' | 'foot'>) {
  // The page whose foot may be tapped. It starts as the first page, so that one answers at once;
  // after a change it lags behind by DOUBLE_TAP_MS.
  const [settled, setSettled] = useState(page);
  useEffect(() => {
    // If the page changes again before this fires, the cleanup drops the timer, so a page that was
    // skipped can't become the settled one.
    const timer = setTimeout(() => setSettled(page), DOUBLE_TAP_MS);
    return () => clearTimeout(timer);
  }, [page]);
  // Compared while drawing and not set by the effect: the foot is still in the very render that
  // brings the new page, so no tap slips in between.
  return <View style={settled !== page && styles.still}>{foot}</View>;
}

function Summary({ text }: { text: string }) {
  return (
    <SubText numberOfLines={1} style={styles.summary}>
      {text}
    </SubText>
  );
}

/**
 * The icon is 22 wide in a field of 44, which leaves (44 - 22) / 2 = 11 on each side. The left
 * margin of -11 takes that back, so the arrow lines up with the text below it while the field
 * stays large.
 */
function BackButton({ onPress }: { onPress: () => void }) {
  const t = useT();
  return (
    <Press label={t('common.back')} onPress={onPress} style={styles.back}>
      <I.ArrowL size={22} />
    </Press>
  );
}

/**
 * Read by Foot above, which is fine because that happens when it is drawn, after the whole module
 * has run. A longer time catches slower double taps but makes quick people wait.
 */
const DOUBLE_TAP_MS = 400;
const CARD_SHADOW = '0 1px 2px rgba(15,23,42,0.05), 0 12px 40px rgba(15,23,42,0.07)';

/**
 * `card` clips what is in it, so the aside's own background follows the round corners.
 */
const styles = StyleSheet.create({
  fill: { flex: 1, minWidth: 0 },
  still: { pointerEvents: 'none' },
  phoneBar: { height: 52, flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 16 },
  corner: { flex: 1, minWidth: 0, alignItems: 'flex-end' },
  phonePage: { flexGrow: 1, paddingTop: 4, paddingHorizontal: 16, paddingBottom: 20 },
  phoneTitle: { fontSize: 26, lineHeight: 32, marginTop: 10 },
  phoneFoot: { borderTopWidth: 1, paddingTop: 10, paddingHorizontal: 16, gap: 8 },
  bar: { height: 76, flexDirection: 'row', alignItems: 'center', gap: 14, paddingHorizontal: 32 },
  brand: { flex: 1, fontSize: 16, lineHeight: 20, fontWeight: '700' },
  card: {
    flex: 1,
    flexDirection: 'row',
    width: '100%',
    maxWidth: 1216,
    alignSelf: 'center',
    borderRadius: 24,
    overflow: 'hidden',
  },
  page: { flexGrow: 1, paddingVertical: 20, paddingHorizontal: 36 },
  top: { flexDirection: 'row', alignItems: 'center', gap: 4, minHeight: 44, marginBottom: 8 },
  back: { width: 44, height: 44, marginLeft: -11, alignItems: 'center', justifyContent: 'center' },
  title: {
    fontFamily: 'PlusJakartaSans_800ExtraBold',
    fontWeight: '800',
    fontSize: 32,
    lineHeight: 40,
    letterSpacing: -0.32,
  },
  lead: { marginTop: 4, fontSize: 15, lineHeight: 21, fontWeight: '500' },
  questions: { marginTop: 20, gap: 20 },
  foot: { borderTopWidth: 1, paddingVertical: 16, paddingHorizontal: 36, gap: 8 },
  aside: { width: 388, borderLeftWidth: 1, padding: 28, paddingTop: 0, gap: 16 },
  summary: { fontSize: 13, lineHeight: 18, fontWeight: '600', textAlign: 'center' },
});
